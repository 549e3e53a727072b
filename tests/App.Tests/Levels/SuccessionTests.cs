/*
 * Plays several battles on one Solo and checks that earlier ones neither change a later one nor
 * stay in memory. The first test compares a recorded Causeway battle with a second recording made
 * after other levels were finished or left midway. The other two give battles up and then look for
 * objects that survive or for a growing heap. A battle is begun with Enter and stepped with Frames
 * or Until; Finish closes it, except where a test abandons it on purpose.
 */
using System.Runtime.CompilerServices;
using Netprotocol;
using static Frameward.App.Tests.Levels.Solo;

namespace Frameward.App.Tests.Levels;

/// <summary>Battle after battle in one process: none leaves anything to the next.</summary>
public sealed class SuccessionTests : IDisposable
{
    private static readonly string[] Setups = ["Causeway", "Lesson", "Undercroft"];

    private readonly Solo _solo = new();

    public void Dispose() => _solo.Dispose();

    [Fact]
    public void TheCausewayGoesTheSameAfterOtherLevelsWerePlayedOrAbandoned()
    {
        var first = PlayCauseway();
        foreach (string setup in Setups[1..])
        {
            _solo.Enter(setup);
            _solo.Finish();
        }
        // Each battle is left at a different moment without Finish, so the next Enter has to cope
        // with whatever was under way.
        Abandon("Undercroft", () => Scene.SenceLayerVisibleActive);
        Abandon("Lesson", () => Flow == BATTLE_FLOW_TYPE.Talking);
        Abandon("Undercroft", () => BTimerManager.Instance.CountDountWaitTime > 0);
        Abandon("Lesson", () => Flow == BATTLE_FLOW_TYPE.Pause);
        Assert.Equal(first, PlayCauseway());
        Assert.Empty(Errors);
    }

    [Fact]
    public void ABattleThatIsGivenUpIsReportedSoAndNothingOfItStaysAlive()
    {
        foreach (string setup in Setups)
        {
            var remains = GiveUp(setup, 300);
            Manager.Dispose();
            _solo.Frames(2);
            GC.Collect();
            // Target is null once an object has been collected and OfType drops nulls, so only
            // survivors are left to be shown.
            Assert.Empty(remains.Select(thing => thing.Target).OfType<object>());
        }
        Assert.Empty(Errors);
    }

    // It takes most of a minute, so only .ci/run asks for it.
    [Fact(Explicit = true)]
    public void TwoHundredBattlesLeaveNoGrowthOfMemory()
    {
        // The first 30 battles fill caches that are meant to stay. The 200 after them may add at
        // most 200,000 bytes, and shrinking passes too.
        long warm = MemoryAfter(30);
        Assert.InRange(MemoryAfter(200) - warm, long.MinValue, 200_000);
        Assert.Empty(Errors);
    }

    private long MemoryAfter(int battles)
    {
        for (int i = 0; i < battles; i++)
            GiveUp(Setups[i % Setups.Length], 200);
        Manager.Dispose();
        return GC.GetTotalMemory(forceFullCollection: true);
    }

    /// <summary>
    /// Kept out of line so that the strong references in its locals are gone when it returns.
    /// Inlined, they could keep the objects alive during the caller's collection.
    /// </summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    private List<WeakReference> GiveUp(string setup, int frames)
    {
        _solo.Enter(setup);
        _solo.Frames(frames);
        object[] things = [BattleMain.Instance.Battle!, BattleMain.Instance.LevelData!, Scene, .. Scene.GetAllHeros(), .. Scene.GetAllMonster()];
        Manager.FlowGiveUp();
        var report = _solo.Finish();
        Assert.Equal((FinishType.GiveUp, 0), (report.FinishType, report.ScoreType));
        Assert.Contains("GiveUpBattle", _solo.Told);
        return [.. things.Select(thing => new WeakReference(thing))];
    }

    private void Abandon(string setup, Func<bool> moment)
    {
        _solo.Enter(setup);
        _solo.Until(moment);
    }

    /// <summary>Snapshots on the way, and the last checksum.</summary>
    private List<string> PlayCauseway()
    {
        var states = new List<string>();
        _solo.Enter("Causeway:Veteran");
        // Frames without a snapshot still add an empty string, so a battle of a different length
        // makes the lists unequal.
        _solo.Watch = () => states.Add(FrameSyncMgr.Instance.GetCurRunFrame % 50 == 0 ? Scene.GetSnapshotText(0) : "");
        _solo.Until(Manager.IsSendFinishBattle);
        _solo.Watch = null;
        Assert.Equal(FinishType.Win, _solo.Finish().FinishType);
        return [.. states, Assert.IsType<string>(FrameSyncMgr.Instance.FinishChecksum)];
    }
}
