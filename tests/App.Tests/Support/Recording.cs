using Frameward.App.Tests.Levels;

namespace Frameward.App.Tests.Records;

/// <summary>The recording and the sync log of a battle.</summary>
/// <remarks>Tests with several clients must call the static members through <c>Client.Run</c> or <c>Client.Get</c>.</remarks>
public sealed record Recording(string RecordPath, string LogPath)
{
    /// <summary>The files of the current battle, or of the last battle if none is running.</summary>
    public static Recording Latest => new(RecordData.m_RecordFileName!, RecordData.m_LogFileName!);

    private static BaseBattle? Battle => BattleMain.Instance.Battle;

    /// <summary>Enables recording and the sync log for all later battles.</summary>
    public static void Enable()
    {
        Preferences.Set("SyncWriteRecord", 1);
        Preferences.Set("WriteSyncLog", 1);
        FrameSyncMgr.IsWriteLog = true;
    }

    /// <summary>Plays a battle automatically and returns its recording.</summary>
    /// <param name="duringBattle">Called after the battle has started.</param>
    public static Recording RecordBattle(SoloTestGame solo, string token, Action? duringBattle = null)
    {
        Enable();
        solo.EnterBattle(token);
        duringBattle?.Invoke();
        solo.FinishBattle();
        return Latest;
    }

    /// <summary>Starts a replay and waits until it is running. Returns false if it could not be started.</summary>
    public static bool StartReplay(Action requestReplay)
    {
        BattleManager.Instance.Dispose();
        requestReplay();
        RunUntil(() => BattleManager.Instance.m_BattleEntrance == null || Battle?.IsBattleStart() == true);
        return Battle != null;
    }

    /// <summary>Runs 100 ms frames, each with several logic steps, until the condition is met.</summary>
    public static void RunUntil(Func<bool> condition)
    {
        for (int frame = 0; !condition(); frame++)
        {
            Assert.True(frame < 20_000, "The condition was not met in time");
            MainLoop.RunFrame(0.1);
        }
    }

    /// <summary>Compares two sync logs and fails at the first difference. Returns the number of steps.</summary>
    /// <param name="mayOtherBeLonger">Whether the second log may contain additional steps at the end.</param>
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
        Assert.True(mayOtherBeLonger || !other.MoveNext(), $"The other run continues after step {steps}");
        Assert.NotEqual(0, steps);
        return steps;
    }

    /// <summary>Replays the recording and checks that every step matches. Returns the number of steps.</summary>
    public int AssertReplayMatches()
    {
        FrameSyncMgr.RecordPlayType = RecordPlayType.ClientRecord;
        Assert.True(StartReplay(() => BattleManager.Instance.PlayBattleRecord(Path.GetFileName(RecordPath))), "The record could not be played");
        int steps = File.ReadLines(LogPath).Count();
        RunUntil(() => Battle!.GetBattleFlow() == BATTLE_FLOW_TYPE.Finish || FrameSyncMgr.Instance.GetCurRunFrame > steps);
        return AssertSameSteps(LogPath, Latest.LogPath);
    }
}
