namespace Frameward.Game.Battle.Flow.Modes;

/// <summary>One battle from its start to its disposal: its level, its flow and the order of its logic step.</summary>
public partial class BaseBattle : IBattleLogic
{
    protected FRAMESYNC_MODE m_SyncMode;
    protected bool m_IsBattleStart;
    protected bool m_IsBattleTimeOver;

    /// <summary>What the battle clock showed when the time limit began to count.</summary>
    protected int m_BattlePastTime;
    private BATTLE_FLOW_TYPE m_Flow;

    public BATTLE_TYPE m_BattleType;
    public LevelConfig? m_LevelConfig;
    public BattleLevel? m_BattleLevel;
    public BattleStatistics? m_BattleStatistics;
    public bool IsPause;

    /// <summary>The server has ended this battle; the finish request says so.</summary>
    public bool IsServerNoticeEnd;

    /// <summary>The server has taken the player's report about this battle.</summary>
    public bool IsFeedback;

    public bool IsBattleTimeOver => m_IsBattleTimeOver;

    public int GetBattlePastTime() => BTimerManager.Instance.BTime - m_BattlePastTime;
    public BATTLE_FLOW_TYPE GetBattleFlow() => m_Flow;
    public void SetBattleFlow(BATTLE_FLOW_TYPE flow) => m_Flow = flow;
    public BattleScene? GetBattleScene() => m_BattleLevel?.GetCurScene();

    public void Init(BATTLE_TYPE bType, FRAMESYNC_MODE bMode, LevelConfig? levelConfig)
    {
        GameLog.LogFormat("Init battle type: {0}, mode: {1}, levelId: {2}", bType, bMode, levelConfig?.id);
        (m_BattleType, m_SyncMode, m_LevelConfig) = (bType, bMode, levelConfig);
        m_Flow = BATTLE_FLOW_TYPE.None;
        BTimerManager.Instance.Init();
        BTimerManager.Instance.BTime = 0;
        // A battle that was left during its count-down would end this one's wait, on this client alone.
        BTimerManager.Instance.CountDountWaitTime = 0;
        BattleRandom.SetSeed(ClientPlayer.RandomSeed);
        OnInit();
    }

    protected virtual void OnInit() { }

    /// <summary>Hands the battle to frame sync; without a server it starts at once.</summary>
    public virtual void PrepareStart()
    {
        GameLog.Log("Battle: Start fight...");
        BattleView.SetActor(GetBattleScene()?.MainActor, true);
        BattleManager.Instance.PrepareStart();
        var frameSync = FrameSyncMgr.Instance;
        frameSync.SetBattleLogic(this);
        frameSync.Init(m_SyncMode, ClientPlayer.NetRecordMode);
        frameSync.StartFrameSync();
        if (m_SyncMode != FRAMESYNC_MODE.ServerFrameSync)
            StartBattle();
    }

    public virtual void StartBattle()
    {
        if (m_IsBattleStart)
            return;
        m_IsBattleStart = true;
        m_IsBattleTimeOver = false;
        m_BattlePastTime = BTimerManager.Instance.BTime;
        FrameSyncMgr.Instance.m_ReceiveFrameTime = FrameSyncDefine.GetRealtimeSincStartup();
        if (!ClientPlayer.IsPlayRecord)
            InputManager.Instance.Active = true;
        m_Flow = BATTLE_FLOW_TYPE.Battle;
        BattleHelper.StartBattleFpsCheck();
    }

    /// <summary>One frame of the program.</summary>
    public void Update(int delta)
    {
        if (!m_IsBattleStart || m_Flow == BATTLE_FLOW_TYPE.Pause)
            return;
        BattleHelper.UpdateFrame();
        FrameSyncMgr.Instance.UpdateFrame(delta);
    }

    /// <summary>One logic step: timers first, so that what they set off is seen by the level in the same step.</summary>
    public virtual void UpdateLogic(int delta)
    {
        BTimerManager.Instance.LogicUpdate(delta);
        if (!m_IsBattleTimeOver && CheckTimeOver())
        {
            m_IsBattleTimeOver = true;
            OnBattleTimeOver();
        }
        m_BattleLevel?.UpdateLogic(delta);
    }

    public virtual void UpdateGraphic(int delta, float lerpValue)
    {
        BTimerManager.Instance.GraphicUpdate(delta);
        m_BattleLevel?.UpdateGraphic(delta, lerpValue);
        BattleView.Ornament.UpdateGraphic(delta);
        BattleView.Camera.LateUpdate(delta);
    }

    public void UpdateLateGraphic(int delta) { }

    public void PauseBattle() => SetPause(true);
    public void ResumeBattle() => SetPause(false);

    public virtual void FinishCountDownWaitTime() => m_Flow = BATTLE_FLOW_TYPE.Battle;

    /// <summary>A player's hero has finished dying.</summary>
    public void PlayerDead(BattleHero hero)
    {
        var (uid, entityId) = (hero.GetUid(), hero.EntityIndex);
        if (!ClientPlayer.IsPvp)
            GameLuaBridge.SendLuaLogicEvent("Battle_HeroDead", hero.GetRoleId());
        OnPlayerDead(hero);
        LogicEventDispatcher.Instance.SendLogicEvent(LOGICEVENT_TYPE.HeroDead, uid, entityId);
    }

    public void PlayerRebirth(BattleHero hero)
    {
        LogicEventDispatcher.Instance.SendLogicEvent(LOGICEVENT_TYPE.HeroRebirth, hero.GetUid());
        GameLuaBridge.SendLuaLogicEvent("Battle_HeroRebirth", hero.GetRoleId());
        OnPlayerRebirth(hero);
    }

    public void PlayerLeave(BattleHero hero) { }
    public void PlayerLeaveCameraChangeTarget(BattleHero hero) { }

    public virtual void Dispose()
    {
        GameLog.Log("BaseBattle Dispose");
        FrameSyncMgr.Instance.Dispose();
        FrameSyncDispatcher.Instance.Dispose();
        m_LevelConfig = null;
        m_BattleLevel?.Dispose();
        m_BattleLevel = null;
        BattlePlayerManager.Instance.Dispose();
        AgentBlackboard.Instance.Dispose();
        m_BattleStatistics = null;
        BattleView.Forget(null);
        PoolManager.Clear();
        BindOffsets.Clear();
    }

    protected virtual void OnBattleTimeOver() { }
    protected virtual void OnPlayerDead(BattleHero hero) { } // UNBUILT
    protected virtual void OnPlayerRebirth(BattleHero hero) { }

    private bool CheckTimeOver()
    {
        if (m_LevelConfig is not { showTime: not 0 } config || m_BattleLevel?.GetLevelData() is not { } level)
            return false;
        int limit = level.LevelLimitTime;
        if ((BATTLE_LEVEL_TYPE)config.levelType == BATTLE_LEVEL_TYPE.INSTANCE_88)
            limit -= DataManager.GetContainer<BattleGlobalsConfig>().Global.anniversaryTime001 * BattleManager.Instance.GetAllDeadCount();
        return GetBattlePastTime() >= limit;
    }

    private void SetPause(bool pause)
    {
        IsPause = pause;
        m_Flow = pause ? BATTLE_FLOW_TYPE.Pause : BATTLE_FLOW_TYPE.Battle;
        BattleManager.SetTimeScale(pause ? 0 : 1);
    }
}
