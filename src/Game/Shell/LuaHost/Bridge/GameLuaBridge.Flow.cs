namespace Frameward.Game.Shell.LuaHost;

// Loading, the course of a battle, its connections, and the scenes outside battles.
public static partial class GameLuaBridge
{
    /// <summary>Called when a battle starts loading.</summary>
    public static void EnterGameBattle() => Notify("EnterGameBattle");

    /// <summary>Reports the loading progress of a player, from 0 to 100.</summary>
    public static void GameBattleSetLoadProgress(ulong roleId, int progress) =>
        Notify("UpdateFigherLoadingProgress", EventArg.FromNumberAsText(roleId), progress);

    /// <summary>Reports the loading progress of this client, from 0 to 100.</summary>
    public static void SetLoadProgress(int progress) => Notify("SetLoadProgress", progress);

    /// <summary>Called when the battle has finished loading.</summary>
    public static void SetLoadFinished() => Notify("SetLoadFinished");

    /// <summary>Called when the scripts should run a garbage collection.</summary>
    public static void CollectAllGC() => Notify("CollectAllGC");

    /// <summary>Called when the scripts should release objects that they no longer need.</summary>
    public static void LuaGc() => Notify("LuaGc");

    /// <summary>Called when the players enter a room.</summary>
    public static void EnterBattleScene(int levelConfigId, int sceneConfigId) => Notify("EnterBattleScene", levelConfigId, sceneConfigId);

    /// <summary>Called when the fight starts.</summary>
    public static void BattleViewStartTick() => Notify("BattleViewStartTick");

    /// <summary>Called when the fight is paused for a dialogue, and when it continues.</summary>
    public static void BattleViewPauseTick(bool isPause) => Notify("PauseBattleViewTicking", isPause);

    /// <summary>Called when the fight has ended.</summary>
    public static void EndBattleViewTicking() => Notify("EndBattleViewTicking");

    /// <summary>Called when the result of the battle is available and can be shown.</summary>
    public static void DoFinishBattle() => Notify("DoFinishBattle");

    /// <summary>Called when the player leaves the battle without a result.</summary>
    public static void GiveUpBattle() => Notify("GiveUpBattle");

    /// <summary>Sends the event PauseBattle or ResumeBattle to all views.</summary>
    public static void SetBattlePause(bool isPause) => SendLuaLogicEvent(isPause ? ViewEvents.PauseBattle : ViewEvents.ResumeBattle);

    /// <summary>Fades in the black screen to the opacity `endAlpha` (0 or 1). The duration is in seconds.</summary>
    public static void BattleStartTransitions(float duration, int endAlpha) => Notify("BattleStartTransitions", duration, endAlpha);

    /// <summary>Fades the black screen to the opacity `endAlpha` (0 or 1). The duration is in seconds.</summary>
    public static void BattleTransitions(float duration, int endAlpha) => Notify("BattleTransitions", duration, endAlpha);

    /// <summary>Removes the black screen.</summary>
    public static void BattleEndTransitions() => Notify("BattleEndTransitions");

    /// <summary>Hides the fog view.</summary>
    public static void HideBattleFogView() => Notify("BattleFogViewSetHide");

    /// <summary>Shows or hides the battle view, for example while the level plays a cutscene.</summary>
    public static void BattleViewPhaseActionShow(bool isShow) => Notify("BattleViewPhaseActionShow", isShow);

    /// <summary>Called when the HP bars of all players must be refreshed.</summary>
    public static void NoticeBattleViewHpReset() => Notify("BattleViewResetHp");

    /// <summary>Called when all players are dead. The battle is lost after `seconds`. 0 cancels the countdown.</summary>
    public static void TeamAllDeadCountdown(int seconds) => Notify("TeamAllDeadCountdown", seconds);

    /// <summary>Shows the countdown before a fight between players. The time is in ms.</summary>
    public static void ShowPvpWait(int time) => Notify("ShowPvpWait", time - 1);

    /// <summary>Hides the countdown before a fight between players.</summary>
    public static void HidePvpWait() => Notify("HidePvpWait");

    /// <summary>Called when the fight has started, so that the scripts can enable auto-fight if the player has chosen it.</summary>
    public static void CheckAutoFightPresKey() => Notify("CheckAutoFightKey");

    /// <summary>Called when the server has received the player's feedback about the battle.</summary>
    public static void BattleFeedbackSuccess() => Notify("BattleFeedbackSuccess");

    /// <summary>Called when the server refuses to let the player return to the battle.</summary>
    public static void BattleTcpReconnectError(int errCode) => Notify("BattleTcpReconnectError", errCode);

    /// <summary>Called when the battle server has not responded for `lostMs` ms. The script can call BattleManager.ReconnectBattleTcp to try again.</summary>
    public static void BattleTcpReconnectTimeout(int lostMs) => Notify("BattleTcpReconnectTimeout", lostMs);

    /// <summary>Called when the server of a watched battle has not responded for `lostMs` ms.</summary>
    public static void WatchBattleTcpReconnectTimeout(int lostMs) => Notify("WatchBattleTcpReconnectTimeout", lostMs);

    /// <summary>Called when a message was sent to the server, with its message id.</summary>
    public static void CheckBattleBlock_C2S(int msg) => Notify("CheckBattle_C2S", msg);

    /// <summary>Called when a message from the server was received, with its message id.</summary>
    public static void CheckBattleBlock_S2C(int msg) => Notify("CheckBattle_S2C", msg);

    /// <summary>Shows why a battle cannot start or continue. `content` is a language key or "enterBattleFailed".</summary>
    public static void ShowErrorPop(string? content) => Notify("ShowErrorPop", content);

    /// <summary>Reports the number of spectators.</summary>
    public static void UpdateWatchNum(int watchNum) => Notify("UpdateWatchNum", watchNum);

    /// <summary>Passes the names of all players when the replay of a record starts.</summary>
    public static void SetRecordPlayers(params ReadOnlySpan<EventArg> players) => Notify("SetRecordPlayers", players);

    /// <summary>Called when the player was logged out or has switched accounts. The login must be shown.</summary>
    public static void BackToLogin() => Notify("BackToLogin");

    /// <summary>Called when the battle editor starts playing its record.</summary>
    public static void EnterGameJump() => Notify("EnterGameJump");

    /// <summary>Called when the player stops watching a battle.</summary>
    public static void EnterGameCity() => Notify("EnterGameCity");

    /// <summary>Never called by the game.</summary>
    public static void GameBattleBackCity() => Notify("GameBattleBackCity");

    // Outside battles

    /// <summary>Never called by the game.</summary>
    public static void EnterGameHangup() => Notify("EnterGameHangup");

    /// <summary>Never called by the game.</summary>
    public static void ShowFastHangupTip(bool isShow) => Notify("ShowFastTip", isShow);

    /// <summary>Never called by the game.</summary>
    public static void UpdateHangupViewAutoFight() => Notify("UpdateHangupViewAutoFight");

    /// <summary>Never called by the game.</summary>
    public static void HideExploreTip() => Notify("HideExploreTip");

    /// <summary>Never called by the game.</summary>
    public static void HideManualFightBtn() => Notify("HideManualFightBtn");

    /// <summary>Never called by the game.</summary>
    public static void ClickStartExplore() => Notify("ClickStartExplore");

    /// <summary>Never called by the game.</summary>
    public static void GameEquipChangeWeaponComponentPos(int componentIndex, float posX, float posY, float posZ) =>
        Notify("GameEquipChangeWeaponComponentPos", componentIndex, posX, posY, posZ);

    /// <summary>Asks whether the patch may be downloaded over a mobile network. The size is in KiB. Never called by the game.</summary>
    public static void ShowDownSilentTips(int size) => Notify("ShowDownSilentTips", size);
}
