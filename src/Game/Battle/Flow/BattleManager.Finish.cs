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

// The end of a battle: the finish request and the server's response.
public partial class BattleManager
{
    private const string AllDeadTimerName = "AllPlayerDeadCountdown";
    private const int DropFlightMs = 1700;

    /// <summary>
    /// The time in seconds in which the command for a paid rebirth has to arrive. The client that sends it can lag by up to three seconds. All paid rebirths
    /// together extend the countdown by at most this time.
    /// </summary>
    private const int MinSecondsForPendingRebirth = 5;

    /// <summary>The player gave up before the battle started. The battle ends as soon as it starts.</summary>
    public bool IsDirectGiveUp;

    /// <summary>The remaining seconds of the countdown after all players have died, or null if it is not running.</summary>
    private int? _allDeadRemainingSeconds;

    /// <summary>The time in seconds by which paid rebirths can still extend the current countdown.</summary>
    private int _allDeadExtensionLeft;

    /// <summary>All players have died, and none was revived before the countdown ended.</summary>
    internal bool IsPartyDefeated { get; private set; }

    /// <summary>Returns whether this client has requested the end of the battle.</summary>
    public bool IsSendFinishBattle() => ClientPlayer.IsSendFinishBattle;

    /// <summary>Requests the end of the battle as a win.</summary>
    public void ReqWinBattle() => ReqFinishBattle(BATTLE_FINISHTYPE.Win);

    /// <summary>Requests the end of the battle as a defeat.</summary>
    public void AllDeadLoseFight() => ReqFinishBattle(BATTLE_FINISHTYPE.Failure);

    /// <summary>Requests the end of the battle. Every request of this client goes through this method, and only the first one counts.</summary>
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
        GameLuaBridge.HideView(ReviveViewName); // a player may have won while dead
        if (HasServer)
            NetLogicBattle.Instance.C2S_FinishBattle(battleResult);
        else
            battle.FinishLocally(battleResult);
    }

    /// <summary>Ends an endless battle as a defeat. The player still receives half of the reward.</summary>
    public void SendFailure()
    {
        if (Battle is not EndlessBattle endless)
            return;
        CurScene?.ShowGreedDrop(endless.GetCurGreedWindingId(true));
        ReqFinishBattle(BATTLE_FINISHTYPE.Failure);
    }

    /// <summary>Leaves the battle or the replay.</summary>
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

    /// <summary>Gives up the battle, or does so at the start if the battle is still loading. After a timeout, the player leaves without a result.</summary>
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

    /// <summary>Starts the countdown in which a player of the dead team can be revived.</summary>
    internal void StartAllDeadCountdown()
    {
        if (_allDeadRemainingSeconds != null)
            return;
        (_allDeadRemainingSeconds, _allDeadExtensionLeft) = (GlobalConfig.rebirthTime, MinSecondsForPendingRebirth);
        BTimerManager.Instance.AddLogicTimerRepeat(AllDeadTimerName, new FFactor(1000, 1), UpdateAllDeadCountdown);
        GameLuaBridge.TeamAllDeadCountdown(GlobalConfig.rebirthTime);
    }

    /// <summary>Extends the countdown so that the command for a paid rebirth can still arrive. All clients do this in the same logic step.</summary>
    /// <remarks>The total extension is limited, because a manipulated client could otherwise pay repeatedly without reviving anyone.</remarks>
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
        // The server may stop sending frames after the result. Logic timers stop then, so this has to be a real timer.
        BTimerManager.Instance.AddRealTimer("LastDropsFly", DropFlightMs, StartDropFlight);
        GameLuaBridge.DoFinishBattle();
    }

    /// <summary>Returns the heroes on the field in a 3v3 battle, and otherwise the heroes of all players.</summary>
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

    /// <summary>Stops recording and counting, so that events after the finish request do not change the result, the records or the statistics.</summary>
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
