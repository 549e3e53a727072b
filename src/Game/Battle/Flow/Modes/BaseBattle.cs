using Frameward.Game.Battle.Ai;
using Frameward.Game.Battle.FrameSync;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Levels;
using Frameward.Game.Battle.Players;
using Frameward.Game.Battle.Records;
using Frameward.Game.Battle.Scene;
using Frameward.Game.Battle.Statistics;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.View;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Levels;
using Frameward.Game.LevelFiles;
using Frameward.Game.Shell.InputCommands;
using Frameward.Game.Shell.LuaHost;
using Frameward.Game.Shell.Pools;

namespace Frameward.Game.Battle.Flow.Modes;

/// <summary>The base class for all battle modes. Manages the level and the state of the battle, and controls the update order within a logic step.</summary>
public partial class BaseBattle : IBattleLogic
{
    private const int PvpCountdownMs = 4000;

    protected FRAMESYNC_MODE m_SyncMode;
    protected bool m_IsBattleStart;
    protected bool m_IsBattleTimeOver;

    /// <summary>The battle time in ms at which the current time limit began to count down.</summary>
    protected int m_BattlePastTime;
    private bool m_isFinishBattleBlackScreen;

    public BATTLE_TYPE m_BattleType;
    public LevelConfig? m_LevelConfig;
    public BattleLevel? m_BattleLevel;
    public BattleStatistics? m_BattleStatistics;

    /// <summary>Whether the server has told the client to end the battle. The client sends this value back when it reports the result.</summary>
    public bool IsServerNoticeEnd;

    /// <summary>Whether the server has received the player's problem report for this battle.</summary>
    public bool IsFeedback;

    public bool IsBattleTimeOver => m_IsBattleTimeOver;
    /// <summary>Whether the fade-in at the start of the battle is at least one third complete.</summary>
    public bool IsFinishBattleBlackScreen => m_isFinishBattleBlackScreen;

    /// <summary>True from initialisation until frame sync has been started.</summary>
    public bool IsLoading { get; private set; }

    public bool IsBattleStart() => m_IsBattleStart;
    public int GetBattlePastTime() => BTimerManager.Instance.BTime - m_BattlePastTime;

    /// <summary>Returns the remaining time in ms, or null if the level has no time limit.</summary>
    public virtual int? GetRemainingTimeMs() => m_LevelConfig is { showTime: not 0 } && GetLevelData() is { } level
        ? level.LevelLimitTime - BattleManager.Instance.GetDeathPenaltyMs() - GetBattlePastTime() : null;

    public FRAMESYNC_MODE GetSyncMode() => m_SyncMode;
    public BATTLE_TYPE GetBattleType() => m_BattleType;
    public LevelConfig? GetLevelConfig() => m_LevelConfig;
    public BATTLE_LEVEL_TYPE GetLevelType() => (BATTLE_LEVEL_TYPE?)m_LevelConfig?.levelType ?? BATTLE_LEVEL_TYPE.Mainline;
    public BattleLevel? GetBattleLevel() => m_BattleLevel;
    public BattleScene? GetBattleScene() => m_BattleLevel?.GetCurScene();
    public LevelData? GetLevelData() => m_BattleLevel?.GetLevelData();
    public BattleStatistics? GetStatistics() => m_BattleStatistics;

    public void Init(BATTLE_TYPE bType, FRAMESYNC_MODE bMode, LevelConfig? levelConfig)
    {
        GameLog.LogFormat("Init battle type: {0}, mode: {1}, levelId: {2}", bType, bMode, levelConfig?.id);
        (m_BattleType, m_SyncMode, m_LevelConfig) = (bType, bMode, levelConfig);
        m_Flow = BATTLE_FLOW_TYPE.None;
        IsLoading = true;
        BattleHashDefine.ClearBattleHash();
        BTimerManager.Instance.Init();
        BTimerManager.Instance.BTime = 0;
        // Cancel any countdown left over from the previous battle. If it expired now, it would start the new battle too early.
        BTimerManager.Instance.CountDountWaitTime = 0;
        BattleRandom.SetSeed(ClientPlayer.RandomSeed);
        ApplicationHost.Instance?.GetLua()?.ReenableFailedFunctions();
        OnInit();
        BattleManager.Instance.ReadAudioPreferences();
    }

    /// <summary>Starts frame sync. Also starts the battle if no server provides the frames.</summary>
    public virtual void PrepareStart()
    {
        GameLog.Log("Battle: Start fight...");
        IsLoading = false;
        if (BattleManager.Instance.GetActiveHeroOfLocalTeam() is { } hero)
            BattleView.SetActor(hero, true);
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
        StartBattleView();
        if (BattleManager.Instance.IsDirectGiveUp)
        {
            GameLuaBridge.HideView(BattleManager.BattleViewName);
            BattleManager.Instance.GiveUp();
            BattleView.Ornament.Hide();
            return;
        }
        StartBattleTransition();
        BattleHelper.StartBattleFpsCheck();
    }

    /// <summary>Called once per engine frame.</summary>
    public void Update(int delta)
    {
        if (m_IsBattleStart && m_Flow != BATTLE_FLOW_TYPE.Pause)
        {
            BattleHelper.UpdateFrame();
            FrameSyncMgr.Instance.UpdateFrame(delta);
        }
        ApplyLocalBattleResult();
    }

    /// <summary>Runs a logic step. Updates the timers before the level, so that the level can react to expired timers in the same step.</summary>
    public virtual void UpdateLogic(int delta)
    {
        BTimerManager.Instance.LogicUpdate(delta);
        if (!m_IsBattleTimeOver && IsTimeLimitActive && CheckTimeOver())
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

    /// <summary>Called when a countdown has ended and the fight starts.</summary>
    public virtual void FinishCountDownWaitTime()
    {
        SetBattleFlow(BATTLE_FLOW_TYPE.Battle);
        GameLuaBridge.HidePvpWait();
        if (ClientPlayer.IsPvp)
            foreach (var hero in GetBattleScene()?.GetAllHeros() ?? [])
                hero.PvpEnterSkillCd();
        GameLuaBridge.CheckAutoFightPresKey();
        EnableBotAi();
    }

    /// <summary>Called before the level starts a countdown.</summary>
    public virtual void ActionCountDownTimeToDo() { }

    /// <summary>Unused. Acts as if the time limit had expired.</summary>
    public void BattleTimeOver() => OnBattleTimeOver();

    public virtual void Dispose()
    {
        GameLog.Log("BaseBattle Dispose");
        FrameSyncMgr.Instance.Dispose();
        FrameSyncDispatcher.Instance.Dispose();
        m_CollectedJsonList.Clear();
        m_LevelConfig = null;
        m_BattleLevel?.Dispose();
        m_BattleLevel = null;
        BattlePlayerManager.Instance.Dispose();
        // Dispose the shared AI data after the units, because their agents use it.
        AgentBlackboard.Instance.Dispose();
        m_BattleStatistics?.Dispose();
        m_BattleStatistics = null;
        FinishBattleRspCache = _localFinishResponse = null;
        BattleView.ClearFollowedActor(null);
        PoolManager.Clear();
        AttachmentPointOffsets.Clear();
    }

    /// <summary>Whether the battle ends when its time runs out.</summary>
    protected virtual bool IsTimeLimitActive => !IsDecided;

    /// <summary>Initialises mode-specific state before the level and the players are created.</summary>
    protected virtual void OnInit() { }

    /// <summary>Enables the AI of all bot heroes. Called when the fight starts.</summary>
    protected virtual void EnableBotAi()
    {
        foreach (var hero in GetBattleScene()?.GetAllHeros() ?? [])
            if (hero.PlayerData is { IsRobot: true })
                hero.SetAiEnable(true);
    }

    protected virtual void OnBattleTimeOver() { }

    protected virtual void OnFinishBattleBlackScreen()
    {
        m_isFinishBattleBlackScreen = true;
        if (ClientPlayer.IsPvp)
            StartPvpCountdown();
        else
            SetBattleFlow(BATTLE_FLOW_TYPE.Battle);
        // If the fight starts with a countdown, the bot AI is enabled when the countdown ends.
        if (!ClientPlayer.IsPvp && GetBattleScene()?.Room.SceneData.StartsWithCountdown == false)
            EnableBotAi();
        GetBattleScene()?.CheckActionCondition(LevelScenePhaseConditionType.FinishSceneTransform);
        GameLuaBridge.SendLuaLogicEvent(ViewEvents.FinishBattleBlackScreen, true);
        GameLuaBridge.SendGuideEvent("StartBattle", m_LevelConfig?.id.ToString());
        if (!ClientPlayer.IsPvp)
            GameLuaBridge.CheckAutoFightPresKey();
        foreach (var hero in GetBattleScene()?.GetAllHeros() ?? [])
            hero.EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.BattleFinishBlackScreen);
        m_BattleLevel?.UploadCurrentRoomInfoAndBossHPPer(true);
    }

    protected static void StartPvpCountdown()
    {
        BTimerManager.Instance.CountDountWaitTime = PvpCountdownMs;
        GameLuaBridge.ShowPvpWait(PvpCountdownMs);
        BattleView.Ornament.CheckPvpTag();
    }

    private static void StartBattleView()
    {
        if (!BattleManager.Instance.IsWatchBattleEntrace())
            GameLuaBridge.SetLoadFinished();
        GameLuaBridge.BattleViewStartTick();
        if (!ClientPlayer.IsPlayRecord)
        {
            InputManager.Instance.Active = true;
            return;
        }
        if (BattleHelper.IsPlayRecordHideUI)
            BattleHelper.CustomActive(UIRoot.Instance, false);
        BattleManager.SetTimeScale(RecordData.RecordPlaySpeed);
    }

    /// <summary>Fades in from black. The fight or its countdown starts one third of the way through the fade.</summary>
    private void StartBattleTransition()
    {
        SetBattleFlow(BATTLE_FLOW_TYPE.Transition);
        int blackMs = DataManager.GetContainer<BattleGlobalsConfig>().Global.battleEnterBlackTime;
        if (!BattleHelper.IsSpectatorCatchingUpWhileLoading())
            BattleView.Camera.PlayBlackScreenTransition(blackMs);
        BTimerManager.Instance.AddLogicTimer("FinishBattleBlackScreen", new FFactor(blackMs, 3), OnFinishBattleBlackScreen);
    }

    private bool CheckTimeOver() => GetRemainingTimeMs() <= 0;
}
