/*
 * Plays battles one after another in the same process and checks that earlier ones neither change
 * a later result nor stay in memory. For the result, PlayCausewayAndRecordStates records the same
 * battle before and after a series of others, and the two records must be equal. For memory,
 * PlayBattleAndGiveUp returns only weak references, and Manager.Dispose must run before the
 * garbage collection because the last battle would otherwise still be held.
 */
using System.Runtime.CompilerServices;
using Netprotocol;
using static Frameward.App.Tests.Levels.SoloTestGame;

namespace Frameward.App.Tests.Levels;

/// <summary>Tests that battles in the same process do not affect each other.</summary>
public sealed class ConsecutiveBattleTests : IDisposable
{
    private static readonly string[] SetupNames = ["Causeway", "Lesson", "Undercroft"];

    private readonly SoloTestGame _game = new();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void BattleResultIsUnaffectedByPreviousBattles()
    {
        var first = PlayCausewayAndRecordStates();
        foreach (string setup in SetupNames[1..])
        {
            _game.EnterBattle(setup);
            _game.FinishBattle();
        }
        // These battles are abandoned halfway, each in a different state: with a visible scene
        // layer, in a dialogue, during a countdown and in a pause. Anything left over from them
        // would show in the second recording.
        EnterBattleAndRunUntil("Undercroft", () => Scene.SenceLayerVisibleActive);
        EnterBattleAndRunUntil("Lesson", () => Flow == BATTLE_FLOW_TYPE.Talking);
        EnterBattleAndRunUntil("Undercroft", () => BTimerManager.Instance.CountDountWaitTime > 0);
        EnterBattleAndRunUntil("Lesson", () => Flow == BATTLE_FLOW_TYPE.Pause);
        Assert.Equal(first, PlayCausewayAndRecordStates());
        Assert.Empty(Errors);
    }

    [Fact]
    public void GivingUpReleasesBattleObjects()
    {
        foreach (string setup in SetupNames)
        {
            var references = PlayBattleAndGiveUp(setup, 300);
            // Dispose, two more frames and then the collection, in this order, so that the manager
            // and the frame loop have let go of the battle before it is measured.
            Manager.Dispose();
            _game.RunFrames(2);
            GC.Collect();
            // The target of a collected object is null and is dropped by OfType, so the list holds
            // just the survivors and a failure names them.
            Assert.Empty(references.Select(reference => reference.Target).OfType<object>());
        }
        Assert.Empty(Errors);
    }

    // Takes almost a minute, so this test only runs as part of .ci/run.
    [Fact(Explicit = true)]
    public void RepeatedBattlesDoNotLeakMemory()
    {
        // The first 30 battles, ten of each setup, fill caches that are kept on purpose, so they
        // do not count as growth.
        long baseline = PlayBattlesAndMeasureMemory(30);
        // Allows 200,000 bytes for 200 battles, about 1,000 per battle. Shrinking by any amount is
        // accepted.
        Assert.InRange(PlayBattlesAndMeasureMemory(200) - baseline, long.MinValue, 200_000);
        Assert.Empty(Errors);
    }

    private long PlayBattlesAndMeasureMemory(int battles)
    {
        for (int i = 0; i < battles; i++)
            PlayBattleAndGiveUp(SetupNames[i % SetupNames.Length], 200);
        Manager.Dispose();
        return GC.GetTotalMemory(forceFullCollection: true);
    }

    /// <summary>Plays a battle, gives up, and returns weak references to the battle's main objects.</summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    private List<WeakReference> PlayBattleAndGiveUp(string setup, int frames)
    {
        _game.EnterBattle(setup);
        _game.RunFrames(frames);
        // These strong references exist only inside this method. It must not be inlined, or they
        // could stay alive in the caller's frame and the objects would not be collected.
        object[] objects = [BattleMain.Instance.Battle!, BattleMain.Instance.LevelData!, Scene, .. Scene.GetAllHeros(), .. Scene.GetAllMonster()];
        Manager.FlowGiveUp();
        var report = _game.FinishBattle();
        Assert.Equal((FinishType.GiveUp, 0), (report.FinishType, report.ScoreType));
        Assert.Contains("GiveUpBattle", _game.LuaBridgeCalls);
        return [.. objects.Select(reference => new WeakReference(reference))];
    }

    private void EnterBattleAndRunUntil(string setup, Func<bool> condition)
    {
        _game.EnterBattle(setup);
        _game.RunUntil(condition);
    }

    /// <summary>Plays a battle and returns snapshots of its state, followed by the final checksum.</summary>
    private List<string> PlayCausewayAndRecordStates()
    {
        var states = new List<string>();
        _game.EnterBattle("Causeway:Veteran");
        // Adds an entry in every frame but a snapshot only in every 50th. The empty entries keep
        // the length of the list equal to the number of frames, so a battle of different length is
        // noticed too.
        _game.OnFrame = () => states.Add(FrameSyncMgr.Instance.GetCurRunFrame % 50 == 0 ? Scene.TakeSnapshotAsText(0) : "");
        _game.RunUntil(Manager.IsSendFinishBattle);
        _game.OnFrame = null;
        Assert.Equal(FinishType.Win, _game.FinishBattle().FinishType);
        // The checksum at the end covers the frames after the last snapshot. IsType also fails if
        // there is none.
        return [.. states, Assert.IsType<string>(FrameSyncMgr.Instance.LastChecksum)];
    }
}
