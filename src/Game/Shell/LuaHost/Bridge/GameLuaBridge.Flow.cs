namespace Frameward.Game.Shell.LuaHost;

// Loading, the course of a battle and its links, and the scenes outside battles.
public static partial class GameLuaBridge
{
    /// <summary>A battle begins to load.</summary>
    public static void EnterGameBattle() => Notify("EnterGameBattle");

    /// <summary>How far a player has loaded, from 0 to 100.</summary>
    public static void GameBattleSetLoadProgress(ulong roleId, int progress) =>
        Notify("UpdateFigherLoadingProgress", EventArg.FromNumberAsText(roleId), progress);

    /// <summary>How far this client has loaded, from 0 to 100.</summary>
    public static void SetLoadProgress(int progress) => Notify("SetLoadProgress", progress);

    /// <summary>The battle is loaded.</summary>
    public static void SetLoadFinished() => Notify("SetLoadFinished");

    /// <summary>A good moment to free memory.</summary>
    public static void CollectAllGC() => Notify("CollectAllGC");

    /// <summary>A good moment for the scripts to let go of what they no longer need.</summary>
    public static void LuaGc() => Notify("LuaGc");

    /// <summary>A room is entered.</summary>
    public static void EnterBattleScene(int levelConfigId, int sceneConfigId) => Notify("EnterBattleScene", levelConfigId, sceneConfigId);

    /// <summary>The fight begins.</summary>
    public static void BattleViewStartTick() => Notify("BattleViewStartTick");

    /// <summary>The fight stands still for a dialogue, or goes on.</summary>
    public static void BattleViewPauseTick(bool isPause) => Notify("PauseBattleViewTicking", isPause);

    /// <summary>The fight is over.</summary>
    public static void EndBattleViewTicking() => Notify("EndBattleViewTicking");

    /// <summary>The battle is judged: show its result.</summary>
    public static void DoFinishBattle() => Notify("DoFinishBattle");

    /// <summary>The battle is left without a result.</summary>
    public static void GiveUpBattle() => Notify("GiveUpBattle");

    /// <summary>Raises the logic event PauseBattle or ResumeBattle.</summary>
    public static void SetBattlePause(bool isPause) => SendLuaLogicEvent(isPause ? ViewEvents.PauseBattle : ViewEvents.ResumeBattle);

    /// <summary>Lets the black curtain come up to endAlpha, from 0 to 1, within so many seconds.</summary>
    public static void BattleStartTransitions(float duration, int endAlpha) => Notify("BattleStartTransitions", duration, endAlpha);

    /// <summary>Takes the black curtain on to endAlpha, from 0 to 1, within so many seconds.</summary>
    public static void BattleTransitions(float duration, int endAlpha) => Notify("BattleTransitions", duration, endAlpha);

    /// <summary>Takes the black curtain away.</summary>
    public static void BattleEndTransitions() => Notify("BattleEndTransitions");

    /// <summary>Takes the view of the fog away.</summary>
    public static void HideBattleFogView() => Notify("BattleFogViewSetHide");

    /// <summary>Shows the battle's view or hides it, while the level shows something else.</summary>
    public static void BattleViewPhaseActionShow(bool isShow) => Notify("BattleViewPhaseActionShow", isShow);

    /// <summary>The HP of all players must be shown anew.</summary>
    public static void NoticeBattleViewHpReset() => Notify("BattleViewResetHp");

    /// <summary>All players are dead, and the battle is lost in so many seconds; 0 ends that.</summary>
    public static void TeamAllDeadCountdown(int seconds) => Notify("TeamAllDeadCountdown", seconds);

    /// <summary>The fight begins in so many ms.</summary>
    public static void ShowPvpWait(int time) => Notify("ShowPvpWait", time - 1);

    /// <summary>The wait before the fight is over.</summary>
    public static void HidePvpWait() => Notify("HidePvpWait");

    /// <summary>The fight has begun: the hero may begin to fight by itself, if the player has chosen so.</summary>
    public static void CheckAutoFightPresKey() => Notify("CheckAutoFightKey");

    /// <summary>The server has taken the player's opinion of the battle.</summary>
    public static void BattleFeedbackSuccess() => Notify("BattleFeedbackSuccess");

    /// <summary>The server does not let the player back into the battle.</summary>
    public static void BattleTcpReconnectError(int errCode) => Notify("BattleTcpReconnectError", errCode);

    /// <summary>The battle's server has not answered for so many ms. BattleManager.ReconnectBattleTcp tries once more to get the link back.</summary>
    public static void BattleTcpReconnectTimeout(int lostMs) => Notify("BattleTcpReconnectTimeout", lostMs);

    /// <summary>The same for the link to a watched battle.</summary>
    public static void WatchBattleTcpReconnectTimeout(int lostMs) => Notify("WatchBattleTcpReconnectTimeout", lostMs);

    /// <summary>A message has gone to the server: its number.</summary>
    public static void CheckBattleBlock_C2S(int msg) => Notify("CheckBattle_C2S", msg);

    /// <summary>A message has come from the server: its number.</summary>
    public static void CheckBattleBlock_S2C(int msg) => Notify("CheckBattle_S2C", msg);

    /// <summary>A battle cannot begin or go on. The content is a language key, or "enterBattleFailed".</summary>
    public static void ShowErrorPop(string? content) => Notify("ShowErrorPop", content);

    /// <summary>How many watch this battle.</summary>
    public static void UpdateWatchNum(int watchNum) => Notify("UpdateWatchNum", watchNum);

    /// <summary>The names of all players of the record that begins to play.</summary>
    public static void SetRecordPlayers(params ReadOnlySpan<EventArg> players) => Notify("SetRecordPlayers", players);

    /// <summary>The account was left or changed: show the login.</summary>
    public static void BackToLogin() => Notify("BackToLogin");

    /// <summary>The battle editor begins to play its record.</summary>
    public static void EnterGameJump() => Notify("EnterGameJump");

    /// <summary>The player no longer watches a battle.</summary>
    public static void EnterGameCity() => Notify("EnterGameCity");

    /// <summary>Nothing calls it.</summary>
    public static void GameBattleBackCity() => Notify("GameBattleBackCity");

    // Outside battles

    /// <summary>Nothing calls it.</summary>
    public static void EnterGameHangup() => Notify("EnterGameHangup");

    /// <summary>Nothing calls it.</summary>
    public static void ShowFastHangupTip(bool isShow) => Notify("ShowFastTip", isShow);

    /// <summary>Nothing calls it.</summary>
    public static void UpdateHangupViewAutoFight() => Notify("UpdateHangupViewAutoFight");

    /// <summary>Nothing calls it.</summary>
    public static void HideExploreTip() => Notify("HideExploreTip");

    /// <summary>Nothing calls it.</summary>
    public static void HideManualFightBtn() => Notify("HideManualFightBtn");

    /// <summary>Nothing calls it.</summary>
    public static void ClickStartExplore() => Notify("ClickStartExplore");

    /// <summary>Nothing calls it.</summary>
    public static void GameEquipChangeWeaponComponentPos(int componentIndex, float posX, float posY, float posZ) =>
        Notify("GameEquipChangeWeaponComponentPos", componentIndex, posX, posY, posZ);

    /// <summary>Nothing calls it.</summary>
    public static void ShowDownSilentTips(int size) => Notify("ShowDownSilentTips", size);
}
