using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Flow.Entrances;
using Frameward.Game.Battle.FrameSync.Commands;
using Frameward.Game.Battle.Players;
using Frameward.Game.Battle.Records;
using Frameward.Game.Battle.Session;
using Netprotocol;

namespace Frameward.Game.Battle.FrameSync;

/// <summary>Runs the battle in logic frames of 32 ms and executes each command in its frame.</summary>
/// <remarks>Depending on the mode, commands come from the local player, the server or a replay.</remarks>
public sealed partial class FrameSyncMgr : Singleton<FrameSyncMgr>
{
    public const int LogicFrameMs = 32;

    /// <summary>Whether to calculate checksums and send them to the server.</summary>
    public static bool IsCheckSync;

    /// <summary>Whether to write the sync log.</summary>
    public static bool IsWriteLog;

    /// <summary>Whether to write a replay file. Updated at the start of each battle.</summary>
    public static bool IsWriteRecord;

    /// <summary>The type of the replay that is played.</summary>
    public static RecordPlayType RecordPlayType;

    private const int m_MaxNetFrameNumPerLogic = 100;

    private readonly Queue<FrameSyncCmd> m_FrameQueue = new();
    private readonly List<FrameSyncRspNet> m_NetRecordFrames = [];
    private readonly FrameHistory m_ServerFramsList = new();
    private readonly FrameSyncProfiler m_NetProfiler = new();

    private FRAMESYNC_MODE m_SyncMode = FRAMESYNC_MODE.LocalFrameSync;
    private FRAMESYNC_STATE m_FrameSyncState;
    private uint m_CurRunFrame;
    private uint m_ServerFrame;
    private uint m_FrameStartTime;
    private bool m_IsFrameUpdating;
    private int m_LocalFrameUpdateTime;
    private float m_LerpValue;
    private float m_LerpDen;
    private float m_LerpNum;
    private bool m_IsNetRecording;
    private bool m_IsWatchBattleFrame;
    private WatchBattleEntrance? m_WatchBattleEntrance;
    private FrameSyncRspNet? _unsavedLocalFrame;
    private bool _isReplayEndReported;

    /// <summary>The battle that is updated by frame sync, or null if there is none.</summary>
    public IBattleLogic? m_BattleLogic;

    public FRAMESYNC_MODE SyncMode => m_SyncMode;
    public FRAMESYNC_STATE State => m_FrameSyncState;
    public uint ServerFrame => m_ServerFrame;
    public uint GetCurRunFrame => m_CurRunFrame;
    public uint GetRunFrame => m_CurRunFrame;
    public bool IsFrameUpdating => m_IsFrameUpdating;
    public float LerpFactor => m_LerpValue;
    public uint NetRecordMaxFrameId { get; set; }
    public bool WatchBattle => m_IsWatchBattleFrame;
    public List<FrameSyncRspNet> GetNetRecordFrames => m_NetRecordFrames;

    /// <summary>Returns a copy of this battle's recorded frames, for feedback reports. Recording stops once the maximum report size is reached.</summary>
    public List<FrameSyncRspNet> GetServerFrameList => m_ServerFramsList.ToList();

    /// <summary>Limits how many buffs and scripts can be added to units by commands. All players share one budget, and the server has its own.</summary>
    internal CommandBudget CommandBudget { get; private set; } = new();

    /// <summary>The last frame to simulate when verifying a replay. Later frames could change the result.</summary>
    public uint LastFrameToSimulate { get; set; } = uint.MaxValue;

    /// <summary>Whether the battle is paused. Checked before every logic step, because a step can pause the battle.</summary>
    internal static bool IsPaused => BattleMain.Instance.Battle?.GetBattleFlow() == BATTLE_FLOW_TYPE.Pause;

    public void Init(FRAMESYNC_MODE mode, NET_RECORD_MODE netRecordMode)
    {
        m_SyncMode = mode;
        m_FrameSyncState = FRAMESYNC_STATE.OnStart;
        IsWriteRecord = ShouldRecordReplay();
        m_FrameQueue.Clear();
        m_NetRecordFrames.Clear();
        m_ServerFramsList.Clear();
        CommandBudget = new();
        m_IsNetRecording = netRecordMode != NET_RECORD_MODE.None;
    }

    /// <summary>Switches to spectator mode. Called before the battle is loaded, and therefore before Init.</summary>
    public void InitWatchBattle()
    {
        m_IsWatchBattleFrame = true;
        m_SyncMode = FRAMESYNC_MODE.ServerFrameSync;
        m_WatchBattleEntrance = BattleManager.Instance.m_BattleEntrance as WatchBattleEntrance;
    }

    public void SetBattleLogic(IBattleLogic logic) => m_BattleLogic = logic;

    public void StartFrameSync()
    {
        m_FrameSyncState = FRAMESYNC_STATE.OnUpdate;
        m_IsFrameUpdating = true;
        m_LocalFrameUpdateTime = 0;
        FrameSyncDefine.DiscardFractionalMs();
        m_CurRunFrame = 0;
        m_ServerFrame = 0;
        m_FrameStartTime = _connectedAtMs = FrameSyncDefine.GetRealtimeSincStartup();
        m_LerpDen = LogicFrameMs;
        m_NetBufferFrameLength = Math.Min(m_DefaultNetBufferFrameLength, m_MaxNetBufferFrameLength);
        m_FrameDelayList.Clear();

        RecordData.SetLogAndRecordEnable(IsWriteLog, IsRecordEnable());
        RecordData.StartWrite();
        if (m_SyncMode == FRAMESYNC_MODE.ServerFrameSync)
        {
            if (m_IsWatchBattleFrame)
                m_WatchBattleEntrance?.StartBattle(true);
            else
                NetLogicBattle.Instance.C2S_StartFrameDungeon();
        }
        GameLog.LogFormat("FrameSync: start frame sync update. syncMode: {0}. startTime: {1} serverFrame: {2}", m_SyncMode, m_FrameStartTime, m_ServerFrame);
    }

    /// <summary>Updates the battle. Called once per engine frame. Runs zero or more logic frames.</summary>
    public void UpdateFrame(int delta)
    {
        RecordUpdateStartTime();
        switch (m_SyncMode)
        {
            case FRAMESYNC_MODE.LocalTest or FRAMESYNC_MODE.LocalFrameSync:
                RunLocalFrames(delta);
                break;
            case FRAMESYNC_MODE.ServerFrameSync:
                UpdateFromServerFrames(delta);
                break;
            case FRAMESYNC_MODE.RecordFrameSync or FRAMESYNC_MODE.VerifyFrameSync:
                UpdateRecordFrame(delta);
                break;
        }
    }

    /// <summary>Sends a command from the local player. Does nothing in modes that do not accept commands.</summary>
    public void SendFrameCommand(FrameSyncCmd cmd)
    {
        if (!CanAcceptCommands)
            return;
        cmd.SentAtMs = cmd.GetSendTime();
        if (m_SyncMode == FRAMESYNC_MODE.ServerFrameSync)
        {
            NetLogicBattle.Instance.C2S_ReqFrameSync(cmd);
            return;
        }
        cmd.SetSeat(GetLocalSeat());
        m_FrameQueue.Enqueue(cmd);
    }

    /// <summary>Receives a frame from the battle server.</summary>
    public void PushNetFrameCommand(FrameSyncRspNet frame)
    {
        if (m_SyncMode != FRAMESYNC_MODE.ServerFrameSync)
            return;
        if (m_IsWatchBattleFrame)
            m_WatchBattleEntrance?.ReciveFrame(frame);
        else
            ReceiveFrameData(frame);
    }

    /// <summary>Receives a frame from a replay.</summary>
    public void PlayRecordFrameCmd(FrameSyncRspNet frame)
    {
        if (m_SyncMode is FRAMESYNC_MODE.RecordFrameSync or FRAMESYNC_MODE.VerifyFrameSync)
            ReceiveFrameData(frame);
    }

    public void ReceiveFrameData(FrameSyncRspNet frame)
    {
        uint now = FrameSyncDefine.GetRealtimeSincStartup();
        if (IsRecordEnable())
            RecordData.WriteRecordMessage(frame);
        if (frame.Id <= m_ServerFrame)
        {
            GameLog.LogErrorFormat("FrameSync: net frame loss error. curServerFrame: {0}. recevieNetFrame: {1}", m_ServerFrame, frame.Id);
            return;
        }
        if (m_SyncMode == FRAMESYNC_MODE.ServerFrameSync && frame.Id != m_ServerFrame + 1)
            GameLog.LogErrorFormat("FrameSync: net frame skip error. curServerFrame: {0}. recevieNetFrame: {1}", m_ServerFrame, frame.Id);
        m_ServerFrame = frame.Id;
        RecordFrameArrival(now);
        m_ServerFramsList.Add(frame);

        // Whether the local player takes part in an online battle.
        bool isOnlinePlayer = m_SyncMode == FRAMESYNC_MODE.ServerFrameSync && !m_IsWatchBattleFrame;
        int localSeat = BattlePlayerManager.Instance.GetMainPlayerSeat();
        if (frame.Package.Count > BattleLimits.MaxCommandsPerFrame)
            GameLog.LogError($"FrameSync: frame {frame.Id} has {frame.Package.Count} commands, only the first {BattleLimits.MaxCommandsPerFrame} are executed");
        foreach (var package in frame.Package.Take(BattleLimits.MaxCommandsPerFrame))
        {
            var command = FrameSyncDispatcher.Instance.CreateFrameSyncCmd(frame.Id, package);
            if (command == null)
                continue;
            if (isOnlinePlayer && command.GetSeat() == localSeat)
            {
                command.SentAtMs = package.SendTime;
                NetLogicBattle.Instance.OnCommandConfirmed(command);
                if (package.SendTime >= _connectedAtMs)
                    m_NetProfiler.AddDelay(FrameSyncDefine.GetRealtimeSincStartup() - package.SendTime);
            }
            // Pause or resume as soon as the command arrives. A paused battle does not process its queue, so a queued resume command would never run.
            if (command is BattlePauseFrame pause && isOnlinePlayer)
                pause.PauseOrResumeBattle();
            m_FrameQueue.Enqueue(command);
        }
    }

    public void OnFinishBattle()
    {
        FinishRequestedAtFrame ??= m_CurRunFrame;
        SaveLocalFrame(); // the battle may have been ended by a command of this frame, such as one that closes the last dialogue
        if (!m_IsNetRecording)
            return;
        m_IsNetRecording = false;
        NetRecordMaxFrameId = m_CurRunFrame;
    }

    public uint GetNetDelay() => m_NetProfiler.AvgDelay;

    public bool IsRecordEnable() => IsWriteRecord && m_SyncMode != FRAMESYNC_MODE.RecordFrameSync && !m_IsWatchBattleFrame;

    /// <summary>Calculates the checksum of the latest logic frame, if sync checking or the sync log is enabled.</summary>
    public void CheckWriteSyncLog()
    {
        if (m_BattleLogic == null || !IsCheckSync && !IsWriteLog)
            return;
        var scene = BattleMain.Instance.BattleScene;
        if (scene == null)
            return;
        string checkSum = scene.GenChecksumDetails(m_CurRunFrame, IsWriteLog);
        if (FinishRequestedAtFrame == null || FinishRequestedAtFrame == m_CurRunFrame)
            LastChecksum = checkSum;
        if (IsCheckSync && m_SyncMode != FRAMESYNC_MODE.LocalFrameSync)
            SendFrameCommand(new CheckSumFrame { FrameIndex = m_CurRunFrame, CheckSum = checkSum });
    }

    public void Dispose()
    {
        if (IsWriteLog || IsRecordEnable())
        {
            RecordData.DisableLog();
            RecordData.EndWrite();
        }
        m_ServerFramsList.Clear();
        m_BattleLogic = null;
        m_IsWatchBattleFrame = false;
        m_Instance = null;
    }

    private void RunLocalFrames(int delta)
    {
        m_LocalFrameUpdateTime += delta;
        while (m_LocalFrameUpdateTime >= LogicFrameMs && !IsPaused)
        {
            m_LocalFrameUpdateTime -= LogicFrameMs;
            SendLocalInput();
            m_CurRunFrame++;
            ExecuteLocalCommands();
            RunLogicStep();
        }
        UpdateDisplay(delta, (float)m_LocalFrameUpdateTime / LogicFrameMs);
    }

    private void UpdateFromServerFrames(int delta)
    {
        if (!m_IsFrameUpdating || m_FrameSyncState is not (FRAMESYNC_STATE.OnUpdate or FRAMESYNC_STATE.OnReconnect))
            return;
        m_LerpNum += delta;
        m_LocalFrameUpdateTime += delta;
        while (m_LocalFrameUpdateTime >= LogicFrameMs && !IsPaused)
        {
            m_LocalFrameUpdateTime -= LogicFrameMs;
            SendLocalInput();
            RunServerFrames();
        }
        UpdateDisplay(delta, Math.Clamp(m_LerpNum / m_LerpDen, 0f, 1f));
    }

    // Runs the next frame, or several frames if more are queued than the jitter buffer should hold. During the victory slow motion, the server sends frames at the
    // normal speed, so the frames wait in the queue until the slow motion has ended.
    private void RunServerFrames()
    {
        for (int run = 0; run < m_MaxNetFrameNumPerLogic && m_CurRunFrame < m_ServerFrame && !IsUpdateTimeLimitExceeded;)
        {
            run++;
            m_CurRunFrame++;
            ExecuteDueCommands();
            RunLogicStep();
            m_LerpDen = LogicFrameMs;
            m_LerpNum = m_LocalFrameUpdateTime;
            if (m_ServerFrame - m_CurRunFrame <= m_NetBufferFrameLength || IsPaused || !WatchBattle && BattleManager.Instance.IsBattlePlayBubblettime())
                return;
        }
    }

    /// <summary>
    /// Advances the replay by the given time in ms. As in a battle, the logic steps continue after the end, until the scripts remove the battle. Otherwise, heroes
    /// would freeze in the air.
    /// </summary>
    public void UpdateRecordFrame(int delta)
    {
        if (!m_IsFrameUpdating)
            return;
        m_LocalFrameUpdateTime += delta;
        while (m_LocalFrameUpdateTime >= LogicFrameMs && m_CurRunFrame < LastFrameToSimulate
            && !(m_SyncMode == FRAMESYNC_MODE.VerifyFrameSync && IsUpdateTimeLimitExceeded))
        {
            if (!_isReplayEndReported && IsReplayOver())
            {
                _isReplayEndReported = true;
                BattleManager.Instance.EndReplay();
                return;
            }
            m_LocalFrameUpdateTime -= LogicFrameMs;
            m_CurRunFrame++;
            ExecuteDueCommands();
            RunLogicStep();
        }
        UpdateDisplay(delta, (float)m_LocalFrameUpdateTime / LogicFrameMs);
    }

    // After a victory, the replay continues until the slow motion has ended.
    private static bool IsReplayOver() => !BattleManager.Instance.IsBattlePlayBubblettime()
        && BattleMain.Instance.Battle?.GetBattleFlow() == BATTLE_FLOW_TYPE.Finish
        && (BattleManager.Instance.IsPvpRecord() || BattleManager.Instance.IsClientRecordMode());

    private void RunLogicStep()
    {
        if (m_BattleLogic == null)
            return;
        CommandBudget.Refill();
        m_BattleLogic.UpdateLogic(LogicFrameMs);
        CheckWriteSyncLog();
    }

    private void UpdateDisplay(int delta, float lerpValue)
    {
        m_LerpValue = lerpValue;
        m_BattleLogic?.UpdateGraphic(delta, lerpValue);
        m_BattleLogic?.UpdateLateGraphic(delta);
    }

    // Executes and records the queued commands, including commands that are queued during execution.
    private void ExecuteLocalCommands()
    {
        if (m_FrameQueue.Count == 0)
            return;
        var frame = _unsavedLocalFrame = new FrameSyncRspNet { Id = m_CurRunFrame };
        while (frame.Package.Count < BattleLimits.MaxCommandsPerFrame && m_FrameQueue.TryDequeue(out var command))
        {
            var package = command.ToPackage((uint)command.GetSeat(), 0);
            if (!FrameSyncDispatcher.CheckPayloadSize(package))
                continue;
            frame.Package.Add(package);
            command.SetFrame(m_CurRunFrame);
            Fire(command);
        }
        SaveLocalFrame();
    }

    private void SaveLocalFrame()
    {
        if (_unsavedLocalFrame is not { } frame)
            return;
        _unsavedLocalFrame = null;
        if (IsRecordEnable())
            RecordData.WriteRecordMessage(frame);
        if (m_IsNetRecording)
            m_NetRecordFrames.Add(frame);
        m_ServerFramsList.Add(frame);
    }

    private void ExecuteDueCommands()
    {
        while (m_FrameQueue.TryPeek(out var command) && command.GetFrameId() <= m_CurRunFrame)
        {
            RecordExecution(command);
            Fire(m_FrameQueue.Dequeue());
        }
    }

    // Executes a command and logs exceptions, so that the rest of the step still runs. An invalid command fails in the same way on every client.
    private static void Fire(FrameSyncCmd command)
    {
        try
        {
            command.FireCommand();
        }
        catch (Exception e)
        {
            Log.Exception(e, $"FrameSync: {command} of seat {command.GetSeat()} in frame {command.GetFrameId()}");
        }
    }

    private static int GetLocalSeat() =>
        BattleManager.Instance.Is3v3Level() || BattleManager.Instance.IsTavrenPVPLevel()
            ? BattlePlayerManager.Instance.GetMainPlayerSeat()
            : BattleMain.Instance.BattleScene?.MainActor?.GetSeat() ?? 0;
}
