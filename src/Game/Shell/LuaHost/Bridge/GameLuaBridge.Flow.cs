namespace Frameward.Game.Shell.LuaHost;

// Functions that notify the UI about loading, battle progress, connections, and non-battle scenes.
public static partial class GameLuaBridge
{
    /// <summary>Notifies the UI that a battle has started loading.</summary>
    public static void EnterGameBattle() => CallLua("EnterGameBattle");

    /// <summary>Saves the default skills of each hero in the battle editor that has no saved skills.</summary>
    public static void WriteDefaultEditorSkills() => CallLua("WriteDefaultEditorSkills");

    /// <summary>Reports the loading progress of a player, from 0 to 100.</summary>
    public static void GameBattleSetLoadProgress(ulong roleId, int progress) =>
        CallLua("UpdateFigherLoadingProgress", EventArg.CreateDecimalString(roleId), progress);

    /// <summary>Reports the loading progress of this client, from 0 to 100.</summary>
    public static void SetLoadProgress(int progress) => CallLua("SetLoadProgress", progress);

    /// <summary>Notifies the UI that the battle has finished loading.</summary>
    public static void SetLoadFinished() => CallLua("SetLoadFinished");

    /// <summary>Requests a garbage collection in Lua.</summary>
    public static void CollectAllGC() => CallLua("CollectAllGC");

    /// <summary>Requests a garbage collection in Lua before the configuration tables of a battle are loaded.</summary>
    public static void LuaGc() => CallLua("LuaGc");

    /// <summary>Notifies the UI that the players have entered a room.</summary>
    public static void EnterBattleScene(int levelConfigId, int sceneConfigId) => CallLua("EnterBattleScene", levelConfigId, sceneConfigId);

    /// <summary>Notifies the UI that the battle has started.</summary>
    public static void BattleViewStartTick() => CallLua("BattleViewStartTick");

    /// <summary>Notifies the UI that the fight has been paused for a dialogue, or resumed after it.</summary>
    public static void BattleViewPauseTick(bool isPause) => CallLua("PauseBattleViewTicking", isPause);

    /// <summary>Notifies the UI that the battle has been won or lost.</summary>
    public static void EndBattleViewTicking() => CallLua("EndBattleViewTicking");

    /// <summary>Notifies the UI that the result of the battle is available.</summary>
    public static void DoFinishBattle() => CallLua("DoFinishBattle");

    /// <summary>Tells the UI to leave the battle. Also called when a tutorial or replay is over.</summary>
    public static void GiveUpBattle() => CallLua("GiveUpBattle");

    /// <summary>Notifies all views that the battle was paused or resumed.</summary>
    public static void SetBattlePause(bool isPause) => SendLuaLogicEvent(isPause ? ViewEvents.PauseBattle : ViewEvents.ResumeBattle);

    /// <summary>Opens the fade view and fades the screen to black (`endAlpha` 1) or back to the game (`endAlpha` 0). The duration is in seconds.</summary>
    public static void BattleStartTransitions(float duration, int endAlpha) => CallLua("BattleStartTransitions", duration, endAlpha);

    /// <summary>Like <see cref="BattleStartTransitions"/>, but does nothing if the fade view is closed.</summary>
    public static void BattleTransitions(float duration, int endAlpha) => CallLua("BattleTransitions", duration, endAlpha);

    /// <summary>Removes the black screen.</summary>
    public static void BattleEndTransitions() => CallLua("BattleEndTransitions");

    /// <summary>Hides the fog view.</summary>
    public static void HideBattleFogView() => CallLua("BattleFogViewSetHide");

    /// <summary>Shows or hides the battle view, for example while the level plays a cutscene.</summary>
    public static void BattleViewPhaseActionShow(bool isShow) => CallLua("BattleViewPhaseActionShow", isShow);

    /// <summary>Refreshes the HP bars of all players.</summary>
    public static void NoticeBattleViewHpReset() => CallLua("BattleViewResetHp");

    /// <summary>Shows the countdown after a party wipe, or hides it if `seconds` is 0.</summary>
    public static void TeamAllDeadCountdown(int seconds) => CallLua("TeamAllDeadCountdown", seconds);

    /// <summary>Shows the countdown before a fight. The time is in ms.</summary>
    public static void ShowPvpWait(int time) => CallLua("ShowPvpWait", time - 1);

    /// <summary>Hides the countdown before a fight.</summary>
    public static void HidePvpWait() => CallLua("HidePvpWait");

    /// <summary>Called when a fight starts. Makes the UI apply the player's auto-battle setting to the hero.</summary>
    public static void CheckAutoFightPresKey() => CallLua("CheckAutoFightKey");

    /// <summary>Notifies the UI that the server has received the player's feedback about the battle.</summary>
    public static void BattleFeedbackSuccess() => CallLua("BattleFeedbackSuccess");

    /// <summary>Notifies the UI that the server has refused to reconnect the player to the battle.</summary>
    public static void BattleTcpReconnectError(int errCode) => CallLua("BattleTcpReconnectError", errCode);

    /// <summary>
    /// Notifies the UI that the battle server has not responded for `lostMs` ms. The scripts can call BattleManager.ReconnectBattleTcp to try again.
    /// </summary>
    public static void BattleTcpReconnectTimeout(int lostMs) => CallLua("BattleTcpReconnectTimeout", lostMs);

    /// <summary>Notifies the UI that the server of a spectated battle has not responded for `lostMs` ms.</summary>
    public static void WatchBattleTcpReconnectTimeout(int lostMs) => CallLua("WatchBattleTcpReconnectTimeout", lostMs);

    /// <summary>Notifies the UI that a message was sent to the game server. `msg` is the message id.</summary>
    public static void CheckBattleBlock_C2S(int msg) => CallLua("CheckBattle_C2S", msg);

    /// <summary>Notifies the UI that a message has arrived from the game server. `msg` is the message id.</summary>
    public static void CheckBattleBlock_S2C(int msg) => CallLua("CheckBattle_S2C", msg);

    /// <summary>Shows why a battle cannot start or continue. `content` is the localization key of the message.</summary>
    public static void ShowErrorPop(string? content) => CallLua("ShowErrorPop", content);

    /// <summary>Reports the number of spectators.</summary>
    public static void UpdateWatchNum(int watchNum) => CallLua("UpdateWatchNum", watchNum);

    /// <summary>Passes the names of all players in a replay to the UI when a script calls BattleHelper.GetRecordHeader.</summary>
    public static void SetRecordPlayers(params ReadOnlySpan<EventArg> players) => CallLua("SetRecordPlayers", players);

    /// <summary>Tells the UI to return to the login screen.</summary>
    public static void BackToLogin() => CallLua("BackToLogin");

    /// <summary>Notifies the UI that the battle editor is about to replay a recorded battle.</summary>
    public static void EnterGameJump() => CallLua("EnterGameJump");

    /// <summary>Notifies the UI that the player has stopped watching a battle.</summary>
    public static void EnterGameCity() => CallLua("EnterGameCity");

    /// <summary>Unused.</summary>
    public static void GameBattleBackCity() => CallLua("GameBattleBackCity");

    // Outside battles

    /// <summary>Unused.</summary>
    public static void EnterGameHangup() => CallLua("EnterGameHangup");

    /// <summary>Unused.</summary>
    public static void ShowFastHangupTip(bool isShow) => CallLua("ShowFastTip", isShow);

    /// <summary>Unused.</summary>
    public static void UpdateHangupViewAutoFight() => CallLua("UpdateHangupViewAutoFight");

    /// <summary>Unused.</summary>
    public static void HideExploreTip() => CallLua("HideExploreTip");

    /// <summary>Unused.</summary>
    public static void HideManualFightBtn() => CallLua("HideManualFightBtn");

    /// <summary>Unused.</summary>
    public static void ClickStartExplore() => CallLua("ClickStartExplore");

    /// <summary>Unused.</summary>
    public static void GameEquipChangeWeaponComponentPos(int componentIndex, float posX, float posY, float posZ) =>
        CallLua("GameEquipChangeWeaponComponentPos", componentIndex, posX, posY, posZ);

    /// <summary>Asks the player whether to download the patch over a mobile network. The size is in KiB. Currently unused.</summary>
    public static void ShowDownSilentTips(int size) => CallLua("ShowDownSilentTips", size);
}
