using Frameward.App.Tests.Levels;

namespace Frameward.App.Tests.Records;

/// <summary>The record and the sync log that a battle has left, and the proof that another run of it went the same way.</summary>
/// <remarks>It works on the game that it is called in: the test's own, or that of a client inside <c>Do</c> and <c>Ask</c>.</remarks>
public sealed record Recording(string RecordPath, string LogPath)
{
    /// <summary>The files of the battle that runs or ran last.</summary>
    public static Recording Latest => new(RecordData.m_RecordFileName!, RecordData.m_LogFileName!);

    private static BaseBattle? Battle => BattleMain.Instance.Battle;

    /// <summary>From now on battles leave both files, also those that the scripts enter.</summary>
    public static void Enable()
    {
        Preferences.Set("SyncWriteRecord", 1);
        Preferences.Set("WriteSyncLog", 1);
        FrameSyncMgr.IsWriteLog = true;
    }

    /// <summary>Lets the hero play a set-up to its end.</summary>
    /// <param name="duringBattle">What the player does once the battle has begun.</param>
    public static Recording RecordBattle(SoloTestGame solo, string token, Action? duringBattle = null)
    {
        Enable();
        solo.EnterBattle(token);
        duringBattle?.Invoke();
        solo.FinishBattle();
        return Latest;
    }

    /// <summary>Asks for a replay and waits until it runs. False when the entry has failed.</summary>
    public static bool StartReplay(Action requestReplay)
    {
        BattleManager.Instance.Dispose();
        requestReplay();
        RunUntil(() => BattleManager.Instance.m_BattleEntrance == null || Battle?.IsBattleStart() == true);
        return Battle != null;
    }

    /// <summary>Runs frames that each hold several steps, and never a whole number of them.</summary>
    public static void RunUntil(Func<bool> condition)
    {
        for (int frame = 0; !condition(); frame++)
        {
            Assert.True(frame < 20_000, "It never came to that");
            MainLoop.RunFrame(0.1);
        }
    }

    /// <summary>Fails at the first step in which two sync logs differ; their headers do not count. Answers how many steps agree.</summary>
    /// <param name="mayOtherBeLonger">The other log may be the longer one.</param>
    public static int AssertSameSteps(string logPath, string otherPath, bool mayOtherBeLonger = false)
    {
        Assert.NotEqual(logPath, otherPath);
        using var other = File.ReadLines(otherPath).Skip(1).GetEnumerator();
        int steps = 0;
        foreach (string line in File.ReadLines(logPath).Skip(1))
        {
            steps++;
            Assert.True(other.MoveNext(), $"The other run ends before step {steps}");
            if (line == other.Current)
                continue;
            int from = Math.Max(0, line.AsSpan().CommonPrefixLength(other.Current) - 200);
            Assert.Fail($"Step {steps} differs:\n{string.Concat(line.Skip(from).Take(300))}\n{string.Concat(other.Current.Skip(from).Take(300))}");
        }
        Assert.True(mayOtherBeLonger || !other.MoveNext(), $"The other run goes on after step {steps}");
        Assert.NotEqual(0, steps);
        return steps;
    }

    /// <summary>Replays the record to the end of its battle, and compares every step. Answers how many there were.</summary>
    public int AssertReplayMatches()
    {
        FrameSyncMgr.RecordPlayType = RecordPlayType.ClientRecord;
        Assert.True(StartReplay(() => BattleManager.Instance.PlayBattleRecord(Path.GetFileName(RecordPath))), "The record is refused");
        int steps = File.ReadLines(LogPath).Count();
        RunUntil(() => Battle!.GetBattleFlow() == BATTLE_FLOW_TYPE.Finish || FrameSyncMgr.Instance.GetCurRunFrame > steps);
        return AssertSameSteps(LogPath, Latest.LogPath);
    }
}
