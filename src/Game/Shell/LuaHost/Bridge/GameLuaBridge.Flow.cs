namespace Frameward.Game.Shell.LuaHost;

// Loading, the course of a battle and its links, and the scenes outside battles.
public static partial class GameLuaBridge
{
    public static void EnterGameBattle() => Notify("EnterGameBattle");
    public static void GameBattleSetLoadProgress(ulong roleId, int progress) => Notify("UpdateFigherLoadingProgress", EventArg.Digits(roleId), progress);
    public static void SetLoadProgress(int progress) => Notify("SetLoadProgress", progress);
    public static void SetLoadFinished() => Notify("SetLoadFinished");
    public static void CollectAllGC() => Notify("CollectAllGC");
    public static void EnterBattleScene(int levelConfigId, int sceneConfigId) => Notify("EnterBattleScene", levelConfigId, sceneConfigId);
    public static void BattleViewStartTick() => Notify("BattleViewStartTick");
    public static void BattleViewPauseTick(bool isPause) => Notify("PauseBattleViewTicking", isPause);
    public static void EndBattleViewTicking() => Notify("EndBattleViewTicking");
    public static void GiveUpBattle() => Notify("GiveUpBattle");
    public static void SetBattlePause(bool isPause) => SendLuaLogicEvent(isPause ? "PauseBattle" : "ResumeBattle");
    public static void BattleStartTransitions(float duration, int endAlpha) => Notify("BattleStartTransitions", duration, endAlpha);
    public static void BattleTransitions(float duration, int endAlpha) => Notify("BattleTransitions", duration, endAlpha);
    public static void BattleEndTransitions() => Notify("BattleEndTransitions");
    public static void HideBattleFogView() => Notify("BattleFogViewSetHide");
    public static void BattleViewPhaseActionShow(bool isShow) => Notify("BattleViewPhaseActionShow", isShow);
    public static void NoticeBattleViewHpReset() => Notify("BattleViewResetHp");
    public static void TeamAllDeadCountdown(int seconds) => Notify("TeamAllDeadCountdown", seconds);
    public static void ShowPvpWait(int time) => Notify("ShowPvpWait", time - 1);
    public static void HidePvpWait() => Notify("HidePvpWait");
    public static void CheckAutoFightPresKey() => Notify("CheckAutoFightKey");
    public static void BattleFeedbackSuccess() => Notify("BattleFeedbackSuccess");
    public static void BattleTcpReconnectError(int errCode) => Notify("BattleTcpReconnectError", errCode);
    public static void BattleTcpReconnectTimeout() => Notify("BattleTcpReconnectTimeout");
    public static void WatchBattleTcpReconnectTimeout() => Notify("WatchBattleTcpReconnectTimeout");
    public static void CheckBattleBlock_C2S(int msg) => Notify("CheckBattle_C2S", msg);
    public static void CheckBattleBlock_S2C(int msg) => Notify("CheckBattle_S2C", msg);
    public static void ShowErrorPop(string? content) => Notify("ShowErrorPop", content);
    public static void UpdateWatchNum(int watchNum) => Notify("UpdateWatchNum", watchNum);
    public static void SetRecordPlayers(params ReadOnlySpan<EventArg> players) => Notify("SetRecordPlayers", players);
    public static void BackToLogin() => Notify("BackToLogin");
    public static void EnterGameJump() => Notify("EnterGameJump");
    public static void EnterGameCity() => Notify("EnterGameCity");
    public static void GameBattleBackCity() => Notify("GameBattleBackCity");

    // Outside battles
    public static void EnterGameHangup() => Notify("EnterGameHangup");
    public static void ShowFastHangupTip(bool isShow) => Notify("ShowFastTip", isShow);
    public static void UpdateHangupViewAutoFight() => Notify("UpdateHangupViewAutoFight");
    public static void HideExploreTip() => Notify("HideExploreTip");
    public static void HideManualFightBtn() => Notify("HideManualFightBtn");
    public static void ClickStartExplore() => Notify("ClickStartExplore");

    public static void GameEquipChangeWeaponComponentPos(int componentIndex, float posX, float posY, float posZ) =>
        Notify("GameEquipChangeWeaponComponentPos", componentIndex, posX, posY, posZ);

    public static void ShowDownSilentTips(int size) => Notify("ShowDownSilentTips", size);
}
