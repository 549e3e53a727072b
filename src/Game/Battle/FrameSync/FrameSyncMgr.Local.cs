using System.Diagnostics;
using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Flow.Modes;

namespace Frameward.Game.Battle.FrameSync;

// Parts of frame sync that depend on the local clock and the player's preferences.
public sealed partial class FrameSyncMgr
{
    private const int MaxCommandDelayMs = 1000;

    private long _updateStartTimestamp;

    /// <summary>The send time of the local player's last executed command. All commands that the player sent earlier have also been executed.</summary>
    private uint _lastExecutedCommandSendTimeMs;

    /// <summary>The time of the last connect or reconnect. Commands sent before this time are excluded from the latency statistics.</summary>
    private uint _connectedAtMs;

    /// <summary>
    /// The maximum time in ms that an update may spend on logic steps. The remaining steps run in the next engine frame, so that rendering continues. Applies
    /// only to multiplayer battles and verification.
    /// </summary>
    public int MaxLogicMsPerUpdate { get; set; } = 30;

    /// <summary>The logic step in which this client requested the end of the battle, or null.</summary>
    public uint? FinishRequestedAtFrame { get; private set; }

    /// <summary>The checksum of the latest step. Not updated after <see cref="FinishRequestedAtFrame"/>. Null if checksums are disabled.</summary>
    public string? LastChecksum { get; private set; }

    /// <summary>Whether commands from the local player are accepted. Always false in replays and for spectators.</summary>
    internal bool CanAcceptCommands => m_BattleLogic != null && m_SyncMode switch
    {
        FRAMESYNC_MODE.ServerFrameSync => m_FrameSyncState == FRAMESYNC_STATE.OnUpdate && !m_IsWatchBattleFrame,
        _ => m_SyncMode == FRAMESYNC_MODE.LocalFrameSync,
    };

    /// <summary>Returns whether a command sent by this client has already been executed.</summary>
    internal bool HasExecuted(FrameSyncCmd command) =>
        m_SyncMode == FRAMESYNC_MODE.LocalFrameSync ? !m_FrameQueue.Contains(command) : command.SentAtMs <= _lastExecutedCommandSendTimeMs;

    /// <summary>The expected time in ms until a command that is sent now has been executed. In single-player battles, the next logic step executes it.</summary>
    internal int CommandDelayMs { get; private set; }

    internal void OnReconnected() => _connectedAtMs = FrameSyncDefine.GetRealtimeSincStartup();

    /// <summary>
    /// Returns a latency estimate from 16 to 1000 ms, for display only: half the average time between received frames. Returns a random value if the battle is
    /// not online.
    /// </summary>
    public int GetDisplayDelay()
    {
        const int minDelayMs = 16, maxDelayMs = 2000;
        if (m_SyncMode != FRAMESYNC_MODE.ServerFrameSync)
            return Math.Max(minDelayMs, NonDeterministicRandom.Int(16, 45) / 2);
        int count = Math.Min(m_FrameDelayList.Count, 10);
        if (count == 0)
            return minDelayMs;
        long sum = FrameSyncDefine.GetRealtimeSincStartup() - m_ReceiveFrameTime;
        for (int i = 1; i <= count; i++)
            sum += m_FrameDelayList[^i];
        return Math.Max(minDelayMs, (int)Math.Min(sum / (count + 1), maxDelayMs) / 2);
    }

    private static void SendLocalInput() => BattleMain.Instance.BattleScene?.MainActor?.SendSkillPresses();

    private void RecordExecution(FrameSyncCmd command)
    {
        if (command.SentAtMs == 0)
            return; // the command was sent by another player
        _lastExecutedCommandSendTimeMs = Math.Max(_lastExecutedCommandSendTimeMs, command.SentAtMs);
        // Decrease the estimate slowly. A press that arrives late leaves a gap between two attacks, but one that arrives early is buffered.
        int delay = (int)(FrameSyncDefine.GetRealtimeSincStartup() - command.SentAtMs);
        CommandDelayMs = Math.Clamp(Math.Max(delay, CommandDelayMs - CommandDelayMs / 16), LogicFrameMs, MaxCommandDelayMs);
    }

    private void RecordUpdateStartTime() => _updateStartTimestamp = Stopwatch.GetTimestamp();

    private bool IsUpdateTimeLimitExceeded => Stopwatch.GetElapsedTime(_updateStartTimestamp).TotalMilliseconds > MaxLogicMsPerUpdate;

    private static bool ShouldRecordReplay() => Preferences.GetInt("SyncWriteRecord") == 1
        || EditorBattle.AlwaysRecord && BattleMain.Instance.Battle is EditorBattle;
}
