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

// What interrupts the fight and what ends it: pauses, dialogues and the verdict.
public partial class BaseBattle
{
    private BATTLE_FLOW_TYPE m_Flow;
    private BATTLE_FLOW_TYPE _flowAfterPause;
    private bool _isPauseRequested;
    private FinishBattleRspNet? _localFinishResponse;

    public bool IsPause { get; private set; }

    /// <summary>The dialogues that phases have opened and nobody has ended, the oldest first. The fight goes on after the last.</summary>
    public List<int> OpenDialogIds { get; } = [];

    /// <summary>The server's verdict while it waits to be applied.</summary>
    public FinishBattleRspNet? FinishBattleRspCache { get; private set; }

    public BATTLE_FLOW_TYPE GetBattleFlow() => m_Flow;

    /// <summary>A finished battle stays finished, only a resume or the finish ends a pause, and nobody fights while a dialogue is open.</summary>
    public void SetBattleFlow(BATTLE_FLOW_TYPE flow)
    {
        if (flow == BATTLE_FLOW_TYPE.Battle && OpenDialogIds.Count > 0)
            flow = BATTLE_FLOW_TYPE.Talking;
        if (m_Flow == BATTLE_FLOW_TYPE.Finish)
            return;
        if (IsPause && flow != BATTLE_FLOW_TYPE.Finish)
            _flowAfterPause = flow;
        else
            m_Flow = flow;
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
        _isPauseRequested = false;
        if (m_Flow == BATTLE_FLOW_TYPE.Pause)
            m_Flow = _flowAfterPause;
        if (IsPause)
            SetPaused(false);
    }

    /// <summary>A pause that the level asks for. It waits for the end of the step, which must go as it does in a replay without pauses.</summary>
    public void PauseAfterStep() => _isPauseRequested =
        m_SyncMode is not (FRAMESYNC_MODE.RecordFrameSync or FRAMESYNC_MODE.VerifyFrameSync)
        && !ClientPlayer.IsPlayRecord && !BattleManager.Instance.IsWatchBattleEntrace();

    void IBattleLogic.UpdateLogic(int delta)
    {
        UpdateLogic(delta);
        if (!_isPauseRequested)
            return;
        _isPauseRequested = false;
        PauseBattle();
    }

    /// <summary>A verdict waits for the end of the slow motion.</summary>
    public void UpdateLateGraphic(int delta)
    {
        if (FinishBattleRspCache != null && !BattleManager.Instance.IsBattlePlayBubblettime())
            BattleManager.Instance.DoReceiveFinishBattle();
    }

    /// <exception cref="InvalidOperationException">Another verdict still waits; that one stays.</exception>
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

    public void ShowBattleResult() => BattleView.Ornament.ShowBattleResultView();

    /// <summary>Without a server the battle judges itself. The verdict comes between two steps, as a server's would.</summary>
    internal void FinishLocally(BATTLE_FINISHTYPE result)
    {
        ClientPlayer.IsSendFinishBattle = true;
        BattleView.Ornament.HideCombo();
        var request = new FinishBattleReqNet { FinishType = (FinishType)result };
        NetLogicBattle.AddScore(request, m_BattleStatistics);
        _localFinishResponse = new FinishBattleRspNet
        {
            LevelId = m_LevelConfig?.id ?? 0,
            FinishType = request.FinishType,
            ScoreType = request.ScoreType,
            RankConditions = { request.RankConditions },
        };
    }

    protected virtual void OnBattleFinish() { }

    private void ApplyLocalFinishResponse()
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
