using Frameward.Game.Battle.FrameSync;
using Frameward.Game.Config;
using Frameward.Game.Shell.LuaHost;
using Netprotocol;

namespace Frameward.Game.Battle.Flow.Entrances;

/// <summary>Spectates a running battle.</summary>
/// <remarks>Fast-forwards through the frames played so far, and then follows the battle live.</remarks>
public sealed partial class WatchBattleEntrance : BattleEntrance
{
    private readonly int m_Type;
    private readonly Queue<FrameSyncRspNet> m_ListRecivieFrame = [];
    private readonly FrameSyncRspNet emptyFrame = new();

    private FrameSyncRspNet? nextFrame;
    private uint totalFrame;
    private int totalTime;

    // The ids of the last queued frame, the last frame before the spectator joined, and the last frame of the battle (0 if it is not known yet).
    private uint m_QueueFrameId, m_EnterFrameId, m_MaxFrame;

    private bool _hasEnteredRoom, m_IsLoadingFinish, m_IsBattleStart, m_ServerBattleEnd;
    private bool m_IsInBattleFrameChasing;
    private int m_LoadingFrameChasingMax, m_LoadingFrameChasingSpeed, m_InBattleFrameChasingMax, m_InBattleFrameChasingSpeed;
    private int m_WatchNum;

    /// <param name="type">The <c>ObType</c> of the join request. Only the game server interprets it.</param>
    public WatchBattleEntrance(int type = 0) => (m_IsWatchBattle, m_Type) = (true, type);

    /// <summary>
    /// Whether the end of the battle has been reported to the scripts. The logic steps continue until the scripts remove the battle. Otherwise, heroes would
    /// freeze in the air.
    /// </summary>
    private bool _isEndReported;

    /// <summary>Whether the client is fast-forwarding through missed frames behind the loading screen.</summary>
    public bool m_IsLoadingFrameChasing;

    /// <summary>How many frames playback is behind the newest received frame. Wraps around to a huge number if playback is ahead of that frame.</summary>
    private uint FramesBehind => unchecked(m_QueueFrameId - totalFrame);

    private bool IsAtEnd => m_MaxFrame != 0 && totalFrame >= m_MaxFrame;

    /// <summary>
    /// Queues the frames that the spectator missed before joining or reconnecting. If the server has sent a different battle after a reconnect, stops watching.
    /// </summary>
    public void SetData(IEnumerable<FrameSyncRspNet> frameList, BattleInfo? battleInfo, uint enterFrameId)
    {
        if (_hasEnteredRoom && !IsWatchedBattle(battleInfo))
        {
            BattleManager.Instance.ExitWatchBattle();
            return;
        }
        m_ListRecivieFrame.Clear();
        foreach (var frame in frameList)
            if (frame.Id > totalFrame)
                EnqueueFrame(frame);
        m_EnterFrameId = enterFrameId;
        if (!_hasEnteredRoom)
            Load(battleInfo);
        else if (m_IsLoadingFinish && m_IsBattleStart)
            SetNextFrame();
        else
            StartBattle(false);
    }

    /// <summary>Receives a live frame.</summary>
    public void ReciveFrame(FrameSyncRspNet data)
    {
        if (data.Id <= m_EnterFrameId)
            return;
        EnqueueFrame(data);
        if (m_IsBattleStart || !data.Package.Any(static package => package.Id == FRAMESYNC_CMD_ID.BattleStart))
            return;
        m_IsBattleStart = true;
        StartBattle(false);
    }

    /// <summary>Starts the battle once it has been loaded and the first frames have arrived.</summary>
    public void StartBattle(bool isLoadingFinish)
    {
        m_IsLoadingFinish |= isLoadingFinish;
        m_IsBattleStart |= m_ListRecivieFrame.Count > 0;
        if (!m_IsLoadingFinish || !m_IsBattleStart)
            return;
        var constants = DataManager.GetContainer<BattleGlobalsConfig>().Global;
        (m_LoadingFrameChasingMax, m_LoadingFrameChasingSpeed) = (constants.LoadingFrameChasingMax, Math.Max(constants.LoadingFrameChasingSpeed, 1));
        (m_InBattleFrameChasingMax, m_InBattleFrameChasingSpeed) = (constants.InBattleFrameChasingMax, Math.Max(constants.InBattleFrameChasingSpeed, 1));
        SetNextFrame();
        StartLoadingFrameChasing();
        BattleMain.Instance.Battle?.StartBattle();
        GameLuaBridge.UpdateWatchNum(m_WatchNum);
    }

    /// <summary>
    /// Updates the number of spectators and the id of the last frame (0 = unknown). If the battle has ended and its last frame is unknown, the spectator leaves
    /// immediately.
    /// </summary>
    public void UpdateWatchInfo(int watchNum, uint endFrameId, bool battleEnd)
    {
        (m_WatchNum, m_ServerBattleEnd) = (watchNum, battleEnd);
        GameLuaBridge.UpdateWatchNum(watchNum);
        if (endFrameId != 0)
            m_MaxFrame = endFrameId;
        else if (battleEnd)
            BattleManager.Instance.ExitWatchBattle();
    }

    public override void Update(int delta)
    {
        UpdateHeartbeatAndTimeouts();
        if (m_MaxFrame == 0 && m_ServerBattleEnd)
        {
            BattleManager.Instance.ExitWatchBattle();
            return;
        }
        if (!m_IsBattleStart || !FrameSyncMgr.Instance.IsFrameUpdating)
            return;
        // The server sends no more frames once all players have reported the result, which is at the start of the victory slow motion. Show it to the end.
        bool isShowingVictory = BattleManager.Instance.IsBattlePlayBubblettime();
        if (IsAtEnd && !isShowingVictory && !_isEndReported)
        {
            _isEndReported = true;
            BattleMain.Instance.Battle?.SetBattleFlow(BATTLE_FLOW_TYPE.Finish);
            BattleManager.Instance.StopHeroes();
            BattleManager.Instance.ExitWatchBattle();
            return;
        }
        if (!_isEndReported)
            UpdateCatchUpSpeed();
        bool canContinueAfterEnd = isShowingVictory || _isEndReported;
        for (totalTime += delta; totalTime >= FrameSyncMgr.LogicFrameMs && (!IsAtEnd || canContinueAfterEnd); totalTime -= FrameSyncMgr.LogicFrameMs)
        {
            if (totalFrame < m_EnterFrameId || IsAtEnd)
                PlayMissedFrame();
            else
                PlayLiveFrame();
        }
    }

    protected override void OnCreateBattle() => BattleMain.Instance.CreateBattle(ClientPlayer.LevelConfigId, ClientPlayer.GameSyncMode);

    // A spectator can request the newest battle instead of a certain one, and another battle may have started since. The messages do not contain the battle's uid.
    private static bool IsWatchedBattle(BattleInfo? info) =>
        info?.LevelInfo is { } level && (level.LevelId, level.RandomSeed) == (ClientPlayer.LevelConfigId, ClientPlayer.RandomSeed);

    private void Load(BattleInfo? info)
    {
        if (!IsValidBattleInfo(info))
        {
            GameLog.LogError("ScObEnterRoom is invalid: it has no levelInfo or players");
            EnterBattleFailed();
            return;
        }
        _hasEnteredRoom = true;
        InitPlaybackSession(info, info.PlayerList[0].RoleBaseInfo.RoleId, FRAMESYNC_MODE.ServerFrameSync);
        StartLoading();
    }

    private void EnqueueFrame(FrameSyncRspNet frame)
    {
        m_ListRecivieFrame.Enqueue(frame);
        m_QueueFrameId = frame.Id;
    }

    private void SetNextFrame() => m_ListRecivieFrame.TryDequeue(out nextFrame);

    private void StartLoadingFrameChasing()
    {
        m_IsLoadingFrameChasing = FramesBehind > m_LoadingFrameChasingMax;
        if (m_IsLoadingFrameChasing)
            BattleManager.SetTimeScale(m_LoadingFrameChasingSpeed);
        else
            StartInBattleFrameChasing();
    }

    private void StartInBattleFrameChasing()
    {
        GameLuaBridge.SetLoadFinished();
        m_IsInBattleFrameChasing = FramesBehind > m_InBattleFrameChasingMax;
        BattleManager.SetTimeScale(m_IsInBattleFrameChasing ? m_InBattleFrameChasingSpeed : 1);
    }

    // Speeds up playback while the spectator is behind. Sets the speed every frame, because the victory slow motion also changes it.
    private void UpdateCatchUpSpeed()
    {
        if (m_IsLoadingFrameChasing)
        {
            StartLoadingFrameChasing();
        }
        else if (m_IsInBattleFrameChasing || FramesBehind > m_InBattleFrameChasingMax && !BattleManager.Instance.IsBattlePlayBubblettime())
        {
            m_IsInBattleFrameChasing = FramesBehind > m_InBattleFrameChasingMax;
            BattleManager.SetTimeScale(m_IsInBattleFrameChasing ? m_InBattleFrameChasingSpeed : 1);
        }
    }

    // Plays the next missed frame, or an empty frame after the end of the battle. The server omits frames without commands, so this method creates them.
    private void PlayMissedFrame()
    {
        emptyFrame.Id = ++totalFrame;
        if (nextFrame?.Id <= totalFrame)
            SubmitNextFrame();
        else
            FrameSyncMgr.Instance.ReceiveFrameData(emptyFrame);
    }

    private void PlayLiveFrame()
    {
        if (nextFrame == null)
            SetNextFrame();
        if (nextFrame == null)
            return;
        if (unchecked(nextFrame.Id - totalFrame) > 1)
            GameLog.LogWarning("<color=red>WatchBattle FrameData Jump Frame!!!!!</color>");
        totalFrame = nextFrame.Id;
        SubmitNextFrame();
    }

    private void SubmitNextFrame()
    {
        FrameSyncMgr.Instance.ReceiveFrameData(nextFrame!);
        SetNextFrame();
    }
}
