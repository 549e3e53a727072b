using Frameward.Game.Battle.Flow.Modes;
using Frameward.Game.Battle.FrameSync;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Records;
using Frameward.Game.Battle.Session;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Battle.View;
using Frameward.Game.Shell.InputCommands;
using Frameward.Game.Shell.LuaHost;
using Netprotocol;

namespace Frameward.Game.Battle.Flow;

// How a battle ends: the request, and the verdict that answers it.
public partial class BattleManager
{
    private const string AllDeadTimerName = "AllPlayerDeadCountdown";
    private const int DropFlightMs = 1700;

    /// <summary>
    /// Seconds in which the command for a paid rebirth has to arrive; its player's client may lag by three.
    /// Paid rebirths extend a count-down by no more than this in total.
    /// </summary>
    private const int MinSecondsForPendingRebirth = 5;

    /// <summary>The player has given up a battle that has not started yet; it ends as soon as it does.</summary>
    public bool IsDirectGiveUp;

    /// <summary>Null while no count-down runs.</summary>
    private int? _allDeadRemainingSeconds;

    /// <summary>Seconds by which paid rebirths may still extend the running count-down.</summary>
    private int _allDeadExtensionLeft;

    /// <summary>All have fallen, and nobody has come back in time.</summary>
    internal bool IsPartyDefeated { get; private set; }

    /// <summary>Whether this client has asked for the end of the battle.</summary>
    public bool IsSendFinishBattle() => ClientPlayer.IsSendFinishBattle;

    /// <summary>Asks for the end of the battle as a win.</summary>
    public void ReqWinBattle() => ReqFinishBattle(BATTLE_FINISHTYPE.Win);

    /// <summary>Asks for the end of the battle as a defeat.</summary>
    public void AllDeadLoseFight() => ReqFinishBattle(BATTLE_FINISHTYPE.Failure);

    /// <summary>The one road by which this client ends a battle. The first request counts.</summary>
    public void ReqFinishBattle(BATTLE_FINISHTYPE battleResult)
    {
        if (ClientPlayer.IsSendFinishBattle || GameUtil.BATTLE_EDITOR || IsWatchBattleEntrace() || Battle is not { } battle)
            return;
        if (battle.GetBattleFlow() == BATTLE_FLOW_TYPE.Finish)
            return;
        StopCountingResults(battle, battleResult);
        if (ClientPlayer.IsPlayRecord)
        {
            battle.SetBattleFlow(BATTLE_FLOW_TYPE.Finish);
            return;
        }
        BTimerManager.Instance.AddLogicTimer("FinishBattleFlyDrops", FFactor.one * DropFlightMs, StartDropFlight);
        GameLog.LogFormat("Client Finish Battle, Battle Cost Time: {0}", battle.GetStatistics()?.GetBattleTime());
        InputManager.Instance.Active = false;
        GameLuaBridge.HideView(ReviveViewName); // a fallen hero may have won
        if (HasServer)
            NetLogicBattle.Instance.C2S_FinishBattle(battleResult);
        else
            battle.FinishLocally(battleResult);
    }

    /// <summary>Loses an endless battle, which still pays half of its reward.</summary>
    public void SendFailure()
    {
        if (Battle is not EndlessBattle endless)
            return;
        CurScene?.ShowGreedDrop(endless.GetCurGreedWindingId(true));
        ReqFinishBattle(BATTLE_FINISHTYPE.Failure);
    }

    /// <summary>The player leaves the battle, or the record that it is watching.</summary>
    public void GiveUp()
    {
        if (ClientPlayer.IsPlayRecord)
            GameLuaBridge.GiveUpBattle();
        else
            ReqFinishBattle(BATTLE_FINISHTYPE.GiveUp);
        IsDirectGiveUp = false;
        if (ClientPlayer.IsSendFinishBattle && Battle is { FinishBattleRspCache: null } battle && battle.GetBattleFlow() != BATTLE_FLOW_TYPE.Finish)
            StartGiveUpTimeout();
    }

    /// <summary>Gives up now or, while the battle still loads, when it starts. If that takes too long, the battle is left without a result.</summary>
    public void FlowGiveUp()
    {
        if (Battle?.IsBattleStart() != true)
        {
            IsDirectGiveUp = true;
            StartGiveUpTimeout();
            return;
        }
        BattleView.Ornament.Hide();
        GiveUp();
    }

    /// <summary>Gives a fallen party some seconds to revive somebody.</summary>
    internal void StartAllDeadCountdown()
    {
        if (_allDeadRemainingSeconds != null)
            return;
        (_allDeadRemainingSeconds, _allDeadExtensionLeft) = (GlobalConfig.rebirthTime, MinSecondsForPendingRebirth);
        BTimerManager.Instance.AddLogicTimerRepeat(AllDeadTimerName, new FFactor(1000, 1), UpdateAllDeadCountdown);
        GameLuaBridge.TeamAllDeadCountdown(GlobalConfig.rebirthTime);
    }

    /// <summary>Extends the count-down so that the command for a rebirth that was just paid can arrive. All clients do this in the same step.</summary>
    /// <remarks>The extension is limited in total, because a manipulated client can pay again and again without reviving anybody.</remarks>
    internal void ExtendAllDeadCountdown()
    {
        if (_allDeadRemainingSeconds is not { } secondsLeft)
            return;
        int extension = Math.Clamp(MinSecondsForPendingRebirth - secondsLeft, 0, _allDeadExtensionLeft);
        _allDeadRemainingSeconds += extension;
        _allDeadExtensionLeft -= extension;
    }

    internal void CloseAllDeadCountdown()
    {
        if (_allDeadRemainingSeconds == null)
            return;
        StopAllDeadTimer();
        GameLuaBridge.TeamAllDeadCountdown(0);
    }

    internal void SetReceiveFinishBattleCache(FinishBattleRspNet finishData)
    {
        _giveUpDeadlineMs = null;
        Battle?.SetReceiveFinishBattleCache(finishData);
    }

    internal void DoReceiveFinishBattle()
    {
        if (Battle is not { } battle)
            return;
        if (battle.FinishBattleRspCache is not { } response)
        {
            GameLog.LogWarning("last finish battle cache not set");
            return;
        }
        OnReceiveFinishBattle(response);
        battle.FinishHandleFinishBattle();
    }

    internal void OnReceiveFinishBattle(FinishBattleRspNet finishData)
    {
        if (Battle is not { } battle)
            return;
        GameLog.Log("OnReceiveFinishBattle");
        GameLog.LogFormat("Battle Past Time: {0}", battle.GetBattlePastTime());
        battle.FinishBattle(finishData);
        foreach (var hero in GetFightingHeroes())
            if (hero != null && hero.IsAlive())
                StopFighting(hero);
        // A server may send no more frames once it has judged, and its battle then stands still.
        BTimerManager.Instance.AddRealTimer("LastDropsFly", DropFlightMs, StartDropFlight);
        GameLuaBridge.DoFinishBattle();
    }

    /// <summary>Three against three, the heroes on the field; else those of all players, in the roster's order.</summary>
    private List<BattleHero?> GetFightingHeroes() => Is3v3Level() ? [.. CurScene?.GetAllHeros() ?? []]
        : PlayerManager.GetAllPlayers().ConvertAll(player => player.Hero);

    private static void StartDropFlight() => CurScene?.AllDropFly();

    private static void StopFighting(BattleHero hero)
    {
        hero.StopMove();
        if (!ClientPlayer.IsPvp || !hero.SkillController.IsInSkillAction())
            return;
        hero.SkillController.ForceBreak();
        BattleView.Camera.ClearSkillActionBlackScreen(true);
    }

    /// <summary>What happens after the request counts for nothing: not in the mode, the records or the statistics.</summary>
    private void StopCountingResults(BaseBattle battle, BATTLE_FINISHTYPE result)
    {
        if (IsDragonConferenceLevel())
            (battle as PVEBattle)?.SetQinglongFinish();
        if (IsEndlessLevel())
            (battle as EndlessBattle)?.SetEndlessFinish();
        if (result == BATTLE_FINISHTYPE.Win)
            battle.GetStatistics()?.WinBattle();

        bool wasRecording = BattleHelper.GetBattleWriteRecordEnable();
        FrameSyncMgr.Instance.OnFinishBattle();
        RecordData.DisableLog();
        if (result == BATTLE_FINISHTYPE.Failure && wasRecording)
            RecordData.WriteDefeatFolderRecord();

        CloseAllDeadCountdown();
        battle.GetStatistics()?.SetBattleFinish();
    }

    private void UpdateAllDeadCountdown()
    {
        if (--_allDeadRemainingSeconds is not <= 0)
            return;
        StopAllDeadTimer();
        IsPartyDefeated = true;
        ReqFinishBattle(BATTLE_FINISHTYPE.Failure);
    }

    private void StopAllDeadTimer()
    {
        _allDeadRemainingSeconds = null;
        BTimerManager.Instance.Destroy(AllDeadTimerName);
    }
}
