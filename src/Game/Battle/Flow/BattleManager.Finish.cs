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

// Handles the end of a battle: sends the finish request and applies the server's response.
public partial class BattleManager
{
    private const string PartyWipeTimerName = "AllPlayerDeadCountdown";
    private const int DropCollectionDelayMs = 1700;

    /// <summary>The maximum total time that revive coins can add to the countdown after a party wipe.</summary>
    private const int MaxCountdownExtensionSeconds = 5;

    /// <summary>Whether the player gave up during loading. See FlowGiveUp.</summary>
    public bool IsDirectGiveUp;

    /// <summary>The remaining seconds of the countdown after a party wipe, or null if it is not running.</summary>
    private int? _partyWipeCountdownSeconds;

    /// <summary>The number of seconds that paid revivals can still add to the current countdown.</summary>
    private int _remainingCountdownExtensionSeconds;

    /// <summary>Whether all players have died and nobody was revived before the countdown ended.</summary>
    internal bool IsPartyDefeated { get; private set; }

    /// <summary>Returns whether this client has requested the end of the battle.</summary>
    public bool IsSendFinishBattle() => ClientPlayer.IsSendFinishBattle;

    /// <summary>Requests to end the battle in victory.</summary>
    public void ReqWinBattle() => ReqFinishBattle(BATTLE_FINISHTYPE.Win);

    /// <summary>Requests to end the battle in defeat.</summary>
    public void AllDeadLoseFight() => ReqFinishBattle(BATTLE_FINISHTYPE.Failure);

    /// <summary>
    /// Decides the outcome of the battle and requests its end. If the outcome is already decided, reports that outcome instead of the given result. Only the
    /// first request is sent.
    /// </summary>
    public void ReqFinishBattle(BATTLE_FINISHTYPE battleResult)
    {
        if (GameUtil.BATTLE_EDITOR || Battle is not { } battle || battle.GetBattleFlow() == BATTLE_FLOW_TYPE.Finish)
            return;
        battleResult = battle.DecideOutcome(battleResult);
        if (ClientPlayer.IsSendFinishBattle || IsWatchBattleEntrace())
            return;
        FinalizeRecordingAndStatistics(battle, battleResult);
        if (ClientPlayer.IsPlayRecord)
        {
            battle.SetBattleFlow(BATTLE_FLOW_TYPE.Finish);
            return;
        }
        if (battleResult == BATTLE_FINISHTYPE.GiveUp && battle is EndlessBattle endless)
            CurScene?.ShowGreedDrop(endless.GetCurGreedWindingId(true)); // the same reward as in a defeat
        BTimerManager.Instance.AddLogicTimer("FinishBattleFlyDrops", FFactor.one * DropCollectionDelayMs, CollectRemainingDrops);
        GameLog.LogFormat("Client Finish Battle, Battle Cost Time: {0}", battle.GetStatistics()?.GetBattleTime());
        InputManager.Instance.Active = false;
        GameLuaBridge.HideView(ReviveViewName); // a player may have won while dead
        if (IsServerBattleOrReplay)
            NetLogicBattle.Instance.C2S_FinishBattle(battleResult);
        else
            battle.FinishLocally(battleResult);
    }

    /// <summary>
    /// Ends an endless battle in defeat. Only half of the greed points that the players have collected count towards the reward. Does nothing if the outcome is
    /// already decided.
    /// </summary>
    public void SendFailure()
    {
        if (Battle is not EndlessBattle { Outcome: null } endless)
            return;
        GameLuaBridge.HideView(EndlessBattle.ConfirmNextStepsViewName); // it opens even if the last hero is already dying
        CurScene?.ShowGreedDrop(endless.GetCurGreedWindingId(true));
        ReqFinishBattle(BATTLE_FINISHTYPE.Failure);
    }

    /// <summary>Collects all drops that are still in the room. Scripts call this before they show the result.</summary>
    public static void CollectRemainingDrops() => CurScene?.AllDropFly();

    /// <summary>Leaves the battle or the replay.</summary>
    public void GiveUp()
    {
        if (ClientPlayer.IsPlayRecord)
            GameLuaBridge.GiveUpBattle();
        else
            ReqFinishBattle(BATTLE_FINISHTYPE.GiveUp);
        IsDirectGiveUp = false;
        if (ClientPlayer.IsSendFinishBattle && Battle is { FinishBattleRspCache: null } battle && battle.GetBattleFlow() != BATTLE_FLOW_TYPE.Finish)
            StartForfeitTimeout();
    }

    /// <summary>Forfeits the battle. A battle that is still loading ends as soon as it starts, or after 3 seconds at the latest.</summary>
    public void FlowGiveUp()
    {
        if (Battle?.IsBattleStart() != true)
        {
            IsDirectGiveUp = true;
            StartForfeitTimeout();
            return;
        }
        BattleView.Ornament.Hide();
        GiveUp();
    }

    /// <summary>Starts the countdown after a party wipe. The battle is lost unless a player is revived in time.</summary>
    internal void StartAllDeadCountdown()
    {
        if (_partyWipeCountdownSeconds != null)
            return;
        (_partyWipeCountdownSeconds, _remainingCountdownExtensionSeconds) = (GlobalConfig.rebirthTime, MaxCountdownExtensionSeconds);
        BTimerManager.Instance.AddLogicTimerRepeat(PartyWipeTimerName, new FFactor(1000, 1), UpdatePartyWipeCountdown);
        GameLuaBridge.TeamAllDeadCountdown(GlobalConfig.rebirthTime);
    }

    /// <summary>Extends the countdown after a party wipe, so that the command for a paid revival can still arrive.</summary>
    /// <remarks>The total extension is limited to prevent cheating.</remarks>
    internal void ExtendPartyWipeCountdown()
    {
        if (_partyWipeCountdownSeconds is not { } secondsLeft)
            return;
        int extension = Math.Clamp(MaxCountdownExtensionSeconds - secondsLeft, 0, _remainingCountdownExtensionSeconds);
        _partyWipeCountdownSeconds += extension;
        _remainingCountdownExtensionSeconds -= extension;
    }

    internal void CloseAllDeadCountdown()
    {
        if (_partyWipeCountdownSeconds == null)
            return;
        StopPartyWipeTimer();
        GameLuaBridge.TeamAllDeadCountdown(0);
    }

    /// <summary>Stops the heroes, as at the end of a battle, and reports the end of the replay to the scripts.</summary>
    internal void EndReplay()
    {
        StopHeroes();
        GameLuaBridge.GiveUpBattle();
    }

    internal void StopHeroes()
    {
        foreach (var hero in GetActiveHeroes())
            if (hero != null && hero.IsAlive())
                StopHero(hero);
    }

    internal void SetReceiveFinishBattleCache(FinishBattleRspNet finishData)
    {
        _forfeitResponseDeadlineMs = null;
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
        StopHeroes();
        // Use a real-time timer here. Logic timers stop if the server sends no more frames after the result.
        BTimerManager.Instance.AddRealTimer("LastDropsFly", DropCollectionDelayMs, CollectRemainingDrops);
        GameLuaBridge.DoFinishBattle();
    }

    /// <summary>Returns the heroes of all players. In a 3v3 battle, returns only the heroes on the field.</summary>
    private List<BattleHero?> GetActiveHeroes() => Is3v3Level() ? [.. CurScene?.GetAllHeros() ?? []]
        : PlayerManager.GetAllPlayers().ConvertAll(player => player.Hero);

    private static void StopHero(BattleHero hero)
    {
        hero.StopMove();
        if (!ClientPlayer.IsPvp)
            return;
        hero.SkillController.ForceBreak(); // even if IsInSkillAction is still false, because the skill has only just started
        BattleView.Camera.ClearSkillActionBlackScreen(true);
    }

    /// <summary>Stops recording and collecting statistics, so that later events cannot change the result.</summary>
    private void FinalizeRecordingAndStatistics(BaseBattle battle, BATTLE_FINISHTYPE result)
    {
        if (IsDragonConferenceLevel())
            (battle as PVEBattle)?.SetQinglongFinish(result);

        bool wasRecording = BattleHelper.GetBattleWriteRecordEnable();
        FrameSyncMgr.Instance.OnFinishBattle();
        RecordData.DisableLog();
        if (result == BATTLE_FINISHTYPE.Failure && wasRecording)
            RecordData.WriteDefeatFolderRecord();

        CloseAllDeadCountdown();
        battle.GetStatistics()?.SetBattleFinish();
    }

    private void UpdatePartyWipeCountdown()
    {
        if (--_partyWipeCountdownSeconds is not <= 0)
            return;
        StopPartyWipeTimer();
        IsPartyDefeated = true;
        Battle?.LoseBattle();
    }

    private void StopPartyWipeTimer()
    {
        _partyWipeCountdownSeconds = null;
        BTimerManager.Instance.Destroy(PartyWipeTimerName);
    }
}
