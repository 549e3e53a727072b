using System.Runtime.CompilerServices;
using Netprotocol;
using static Frameward.App.Tests.Levels.SoloTestGame;

namespace Frameward.App.Tests.Levels;

/// <summary>Tests that battles in the same process do not affect each other.</summary>
public sealed class ConsecutiveBattleTests : IDisposable
{
    private static readonly string[] SetupNames = ["Causeway", "Lesson", "Undercroft"];

    private readonly SoloTestGame _solo = new();

    public void Dispose() => _solo.Dispose();

    [Fact]
    public void BattleResultIsUnaffectedByPreviousBattles()
    {
        var first = PlayCauseway();
        foreach (string setup in SetupNames[1..])
        {
            _solo.EnterBattle(setup);
            _solo.FinishBattle();
        }
        EnterUntil("Undercroft", () => Scene.SenceLayerVisibleActive);
        EnterUntil("Lesson", () => Flow == BATTLE_FLOW_TYPE.Talking);
        EnterUntil("Undercroft", () => BTimerManager.Instance.CountDountWaitTime > 0);
        EnterUntil("Lesson", () => Flow == BATTLE_FLOW_TYPE.Pause);
        Assert.Equal(first, PlayCauseway());
        Assert.Empty(Errors);
    }

    [Fact]
    public void GivenUpBattleIsReportedAndReleasesItsObjects()
    {
        foreach (string setup in SetupNames)
        {
            var references = PlayAndGiveUp(setup, 300);
            Manager.Dispose();
            _solo.RunFrames(2);
            GC.Collect();
            Assert.Empty(references.Select(reference => reference.Target).OfType<object>());
        }
        Assert.Empty(Errors);
    }

    // Takes almost a minute, so it is run only by .ci/run.
    [Fact(Explicit = true)]
    public void RepeatedBattlesDoNotLeakMemory()
    {
        long baseline = MeasureMemoryAfterBattles(30);
        Assert.InRange(MeasureMemoryAfterBattles(200) - baseline, long.MinValue, 200_000);
        Assert.Empty(Errors);
    }

    private long MeasureMemoryAfterBattles(int battles)
    {
        for (int i = 0; i < battles; i++)
            PlayAndGiveUp(SetupNames[i % SetupNames.Length], 200);
        Manager.Dispose();
        return GC.GetTotalMemory(forceFullCollection: true);
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    private List<WeakReference> PlayAndGiveUp(string setup, int frames)
    {
        _solo.EnterBattle(setup);
        _solo.RunFrames(frames);
        object[] objects = [BattleMain.Instance.Battle!, BattleMain.Instance.LevelData!, Scene, .. Scene.GetAllHeros(), .. Scene.GetAllMonster()];
        Manager.FlowGiveUp();
        var report = _solo.FinishBattle();
        Assert.Equal((FinishType.GiveUp, 0), (report.FinishType, report.ScoreType));
        Assert.Contains("GiveUpBattle", _solo.BridgeCalls);
        return [.. objects.Select(reference => new WeakReference(reference))];
    }

    private void EnterUntil(string setup, Func<bool> condition)
    {
        _solo.EnterBattle(setup);
        _solo.RunUntil(condition);
    }

    /// <summary>Plays a battle and returns snapshots of its state, followed by the final checksum.</summary>
    private List<string> PlayCauseway()
    {
        var states = new List<string>();
        _solo.EnterBattle("Causeway:Veteran");
        _solo.OnFrame = () => states.Add(FrameSyncMgr.Instance.GetCurRunFrame % 50 == 0 ? Scene.GetSnapshotText(0) : "");
        _solo.RunUntil(Manager.IsSendFinishBattle);
        _solo.OnFrame = null;
        Assert.Equal(FinishType.Win, _solo.FinishBattle().FinishType);
        return [.. states, Assert.IsType<string>(FrameSyncMgr.Instance.FinishChecksum)];
    }
}
