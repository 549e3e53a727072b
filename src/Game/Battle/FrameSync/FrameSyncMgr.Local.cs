using System.Diagnostics;
using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Flow.Modes;

namespace Frameward.Game.Battle.FrameSync;

// What frame sync tells and asks of this client alone.
public sealed partial class FrameSyncMgr
{
    private long _workStartTimestamp;

    /// <summary>When the last own command was sent that a server has returned. The link keeps their order.</summary>
    private uint _lastFiredSentAtMs;

    /// <summary>
    /// What was sent before has waited for a lost link, and tells nothing of the delay. Nor does what the server says in the player's seat: it has no time.
    /// </summary>
    private uint _connectedAtMs;

    /// <summary>
    /// Milliseconds. What is left then waits for the next frame of the program: so whoever catches up can still draw, and a verifier look at its time.
    /// </summary>
    public int MaxWorkMsPerUpdate { get; set; } = 30;

    /// <summary>The step in or after which this client asked for the end of the battle.</summary>
    public uint? FinishFrame { get; private set; }

    /// <summary>The checksum of that step, and until then of the newest. Null when none are taken.</summary>
    public string? FinishChecksum { get; private set; }

    /// <summary>Not in a replay, nor while somebody else's battle is watched.</summary>
    internal bool AcceptsCommands => m_BattleLogic != null && m_SyncMode switch
    {
        FRAMESYNC_MODE.ServerFrameSync => m_FrameSyncState == FRAMESYNC_STATE.OnUpdate && !m_IsWatchBattleFrame,
        _ => m_SyncMode == FRAMESYNC_MODE.LocalFrameSync,
    };

    /// <summary>Whether a command of this client, once sent, is no longer on its way.</summary>
    internal bool HasFired(FrameSyncCmd command) =>
        m_SyncMode == FRAMESYNC_MODE.LocalFrameSync ? !m_FrameQueue.Contains(command) : command.SentAtMs <= _lastFiredSentAtMs;

    internal void OnReconnected() => _connectedAtMs = FrameSyncDefine.GetRealtimeSincStartup();

    /// <summary>The delay that the battle view shows, in milliseconds.</summary>
    public int GetDisplayDelay()
    {
        const int minDelayMs = 16, maxDelayMs = 2000;
        if (m_SyncMode != FRAMESYNC_MODE.ServerFrameSync)
            return Math.Max(minDelayMs, RandomSource.Int(16, 45) / 2);
        int count = Math.Min(m_FrameDelayList.Count, 10);
        if (count == 0)
            return minDelayMs;
        long sum = FrameSyncDefine.GetRealtimeSincStartup() - m_ReceiveFrameTime;
        for (int i = 1; i <= count; i++)
            sum += m_FrameDelayList[^i];
        return Math.Max(minDelayMs, (int)Math.Min(sum / (count + 1), maxDelayMs) / 2);
    }

    private void StartWorkTimer() => _workStartTimestamp = Stopwatch.GetTimestamp();

    private bool IsWorkTimeExceeded => Stopwatch.GetElapsedTime(_workStartTimestamp).TotalMilliseconds > MaxWorkMsPerUpdate;

    private static bool ShouldWriteRecord() => Preferences.GetInt("SyncWriteRecord") == 1
        || EditorBattle.IsRecordingEnabled && BattleMain.Instance.Battle is EditorBattle;
}
