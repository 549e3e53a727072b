using Frameward.Game.Battle.FrameSync;
using Frameward.Game.Battle.Players;
using Frameward.Game.Battle.Records;
using Frameward.Game.Battle.Session;
using Frameward.Game.Battle.View;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Levels;
using Frameward.Game.Shell.LuaHost;
using Netprotocol;

namespace Frameward.Game.Battle.Flow.Modes;

// Handles pauses, dialogues and the end of the battle.
public partial class BaseBattle
{
    private BATTLE_FLOW_TYPE m_Flow;
    private BATTLE_FLOW_TYPE _flowAfterPause;
    private bool _isPauseRequested;
    private FinishBattleRspNet? _localFinishResponse;

    public bool IsPause { get; private set; }

    /// <summary>Whether the server has paused the battle for all players. In this case, only the server can resume it.</summary>
    public bool IsPausedByServer { get; internal set; }

    /// <summary>The ids of the level's open dialogues, oldest first. The battle resumes when the list is empty.</summary>
    public List<int> OpenDialogIds { get; } = [];

    /// <summary>The response to the request to finish the battle, cached until it is applied.</summary>
    public FinishBattleRspNet? FinishBattleRspCache { get; private set; }

    /// <summary>
    /// The result of the battle, or null until it is decided. The first result stays. It is set in the same logic step on all clients and in replays. For
    /// spectators, it stays null if the players lose because they were not revived in time. Always null in the battle editor.
    /// </summary>
    /// <remarks>In PvP, each client has the result of its own player. After a lost Dragon Conference battle, the outcome is also <c>Win</c>.</remarks>
    public BATTLE_FINISHTYPE? Outcome { get; private set; }

    /// <summary>Whether the level is won, although it has not ended the battle yet, for example because it still shows a dialogue.</summary>
    internal bool IsLevelWon { get; set; }

    /// <summary>Whether the result of the battle can no longer change.</summary>
    internal bool IsDecided => Outcome != null || IsLevelWon;

    /// <summary>Whether heroes can lose HP now. They lose none during a dialogue, between the rounds of a battle, and once the battle is decided.</summary>
    /// <remarks>Only considers the dialogues of the level, because <see cref="BattleManager.SetTalk"/> changes the flow on a single client.</remarks>
    internal bool CanHeroesLoseHp => OpenDialogIds.Count == 0 && !IsBetweenRounds && !IsDecided;

    /// <summary>Whether heroes can cast skills. False during countdowns, room changes, dialogues and pauses.</summary>
    public bool IsFightRunning => m_Flow == BATTLE_FLOW_TYPE.Battle && !IsCountingDown;

    /// <summary>Whether a dialogue or the change of heroes in a team battle interrupts the fight. Monsters and heroes in auto-battle do not act.</summary>
    internal bool IsFightInterrupted => m_Flow == BATTLE_FLOW_TYPE.Talking || IsLockHeroHP;

    /// <summary>Whether the HP of the heroes is locked, so that they cannot be healed either. Only true between the rounds of a team battle.</summary>
    public virtual bool IsLockHeroHP => false;

    /// <summary>
    /// Whether a countdown to the next fight is running. In modes with rounds, also whether the round is over. If a level starts a countdown while enemies are
    /// left, the fight goes on.
    /// </summary>
    protected virtual bool IsBetweenRounds => IsCountingDown && GetBattleScene()?.AreAllEnemiesDefeated() != false;

    public BATTLE_FLOW_TYPE GetBattleFlow() => m_Flow;

    /// <summary>
    /// Decides the outcome of the battle, unless it is already decided. A level that is won can no longer be lost. Returns the result to report to the server.
    /// Giving up does not decide the battle, because the other clients do not know about it.
    /// </summary>
    internal BATTLE_FINISHTYPE DecideOutcome(BATTLE_FINISHTYPE result)
    {
        if (result == BATTLE_FINISHTYPE.GiveUp)
            return Outcome ?? result;
        Outcome ??= IsLevelWon ? BATTLE_FINISHTYPE.Win : result;
        if (Outcome == BATTLE_FINISHTYPE.Win)
            m_BattleStatistics?.WinBattle();
        return Outcome.Value;
    }

    /// <summary>
    /// Changes the state of the battle. Has no effect after the end of the battle. During a pause, all changes except <c>Finish</c> are deferred. The fight
    /// cannot resume while a dialogue is open or a countdown is running.
    /// </summary>
    public void SetBattleFlow(BATTLE_FLOW_TYPE flow)
    {
        if (flow == BATTLE_FLOW_TYPE.Battle && OpenDialogIds.Count > 0)
            flow = BATTLE_FLOW_TYPE.Talking;
        else if (flow == BATTLE_FLOW_TYPE.Battle && IsCountingDown)
            flow = BATTLE_FLOW_TYPE.Transition;
        if (m_Flow == BATTLE_FLOW_TYPE.Finish)
            return;
        if (IsPause && flow != BATTLE_FLOW_TYPE.Finish)
            _flowAfterPause = flow;
        else
            m_Flow = flow;
    }

    /// <summary>Stops all heroes until the countdown ends. Call this after the countdown has started.</summary>
    internal void HoldHeroesForCountdown()
    {
        if (!IsCountingDown)
            return;
        SetBattleFlow(BATTLE_FLOW_TYPE.Battle); // becomes a transition
        foreach (var hero in GetBattleScene()?.GetAllHeros().FindAll(static hero => hero.IsAlive()) ?? [])
        {
            hero.StopMove();
            hero.ClearMoveSpeed();
            hero.SkillController.ForceBreak();
        }
    }

    public void PauseBattle()
    {
        if (IsPause || m_Flow == BATTLE_FLOW_TYPE.Finish)
            return;
        (_flowAfterPause, m_Flow) = (m_Flow, BATTLE_FLOW_TYPE.Pause);
        SetPaused(true);
    }

    public void ResumeBattle()
    {
        _isPauseRequested = IsPausedByServer = false;
        if (m_Flow == BATTLE_FLOW_TYPE.Pause)
            m_Flow = _flowAfterPause;
        if (IsPause)
            SetPaused(false);
    }

    /// <summary>
    /// Pauses the battle after the current logic step. Pausing within a step would lead to different results in replays, which ignore pauses. Has no effect in
    /// battles with several players, because the server continues to send frames. The client would run all of them at once after the pause.
    /// </summary>
    public void PauseAfterStep() => _isPauseRequested =
        m_SyncMode is FRAMESYNC_MODE.LocalFrameSync or FRAMESYNC_MODE.LocalTest && !ClientPlayer.IsPlayRecord;

    void IBattleLogic.UpdateLogic(int delta)
    {
        UpdateLogic(delta);
        if (!_isPauseRequested)
            return;
        _isPauseRequested = false;
        PauseBattle();
    }

    public void UpdateLateGraphic(int delta)
    {
        if (FinishBattleRspCache != null && !BattleManager.Instance.IsBattlePlayBubblettime())
            BattleManager.Instance.DoReceiveFinishBattle();
    }

    /// <exception cref="InvalidOperationException">A previous response has not been applied yet.</exception>
    public void SetReceiveFinishBattleCache(FinishBattleRspNet rsp)
    {
        if (FinishBattleRspCache != null)
            throw new InvalidOperationException("last finish battle cache not clear");
        FinishBattleRspCache = rsp;
    }

    public void FinishHandleFinishBattle() => FinishBattleRspCache = null;

    public void FinishBattle(FinishBattleRspNet rsp)
    {
        SetBattleFlow(BATTLE_FLOW_TYPE.Finish);
        ResumeBattle();
        BattlePlayerManager.Instance.SetCurBattleFinishData(rsp);
        if (rsp.FinishType is FinishType.Win or FinishType.Failure)
        {
            GameLuaBridge.EndBattleViewTicking();
            BattleView.Ornament.Hide();
            if (DataManager.GetContainer<LevelsConfig>().GetData(rsp.LevelId)?.levelType == (int)BATTLE_LEVEL_TYPE.Guide)
                GameLuaBridge.GiveUpBattle();
        }
        else if (rsp.FinishType == FinishType.GiveUp)
        {
            GameLuaBridge.GiveUpBattle();
        }
        OnBattleFinish();
    }

    /// <summary>Unused. Hides the battle overlay.</summary>
    public void ShowBattleResult() => BattleView.Ornament.ShowBattleResultView();

    /// <summary>Finishes the battle without a server. The result is applied at the end of <see cref="Update"/>.</summary>
    internal void FinishLocally(BATTLE_FINISHTYPE result)
    {
        ClientPlayer.IsSendFinishBattle = true;
        BattleView.Ornament.HideCombo();
        var request = new FinishBattleReqNet { FinishType = (FinishType)result };
        NetLogicBattle.AddStatistics(request, m_BattleStatistics);
        _localFinishResponse = new FinishBattleRspNet
        {
            LevelId = m_LevelConfig?.id ?? 0,
            FinishType = request.FinishType,
            ScoreType = request.ScoreType,
            RankConditions = { request.RankConditions },
        };
    }

    /// <summary>Whether a countdown before a fight is running. The heroes cannot act until it ends.</summary>
    protected internal virtual bool IsCountingDown => BTimerManager.Instance.CountDountWaitTime > 0;

    protected virtual void OnBattleFinish() { }

    private void ApplyLocalBattleResult()
    {
        if (_localFinishResponse is not { } response)
            return;
        _localFinishResponse = null;
        NetLogicBattle.Instance.S2C_FinishBattle(response);
    }

    private void SetPaused(bool pause)
    {
        IsPause = pause;
        BattleManager.SetTimeScale(pause ? 0 : ClientPlayer.IsPlayRecord ? RecordData.RecordPlaySpeed : 1);
        GameLuaBridge.SetBattlePause(pause);
    }
}
