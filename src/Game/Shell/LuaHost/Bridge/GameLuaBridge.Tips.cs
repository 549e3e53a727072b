namespace Frameward.Game.Shell.LuaHost;

// Tips, counters and marks on units; views, dialogues and the guide.
public static partial class GameLuaBridge
{
    public static void SelfBeHit(long num) => Notify("SelfBeHit", num);
    public static void SelfReborn(long num) => Notify("SelfReborn", num);
    public static void PickUpItem(int type, int configId, int num) => Notify("PickUpItem", type, configId, num);
    public static void ShowDropEquip(int id, string? name) => Notify("ShowDropEquip", id, name);
    public static void ShowNormalTip(string? text) => Notify("ShowNormalTip", text);

    /// <summary>Shows a text about a boss; content is its language key.</summary>
    public static void ShowBossTip1(string? content) => Notify("ShowBossTip1", LanguagesConfig.TextOf(content));

    public static void FinishBossWarning() => Notify("HideRssItemAndInspireItem");
    public static void BattleViewShowMonsterClearTip() => Notify("BattleViewShowMonsterClearTip");
    public static void BattleViewShowForwordTip(bool value) => Notify("BattleViewShowForwordTip", value);
    public static void BattleViewShowInteractionKeyTip(SceneObject? t, int opType) => Notify("ShowInteractionKeyTip", EventArg.Of(t), opType);
    public static void BattleViewHideInteractionKeyTip() => Notify("HideInteractionKeyTip");
    public static void ShowMonsterDescTip(int type, string? desc, int time) => Notify("ShowMonsterDescTip", type, desc, time);
    public static void SetKillMonsterNum(int num, int count) => Notify("SetKillMonsterNum", num, count);

    public static void SetBattleViewProtectSign(int entityId, int type, bool isShow, float num) =>
        Notify("SetBattleViewProtectSign", entityId, type, isShow, num);

    public static void SetHeroBuffSysMech(int entityId, int hash, string? icon, string? tip) => Notify("SetHeroBuffSysMech", entityId, hash, icon, tip);

    public static void SetEntityBuffSysMechDisable(int entityId, int hash, bool isDisable, string? disableTip) =>
        Notify("SetEntityBuffSysMechDisable", entityId, hash, isDisable, disableTip);

    public static void ShowHeroBuffSysMech(int entityId, int hash, bool isShow) => Notify("ShowHeroBuffSysMech", entityId, hash, isShow);
    public static void SetGreedChestBox(int entityId) => Notify("SetGreedChestBox", entityId);
    public static void UpdatePassPhase(int passPhase) => Notify("UpdatePassPhase", passPhase);

    public static void UpdateMonsterTotalHurt(ulong hurt, ulong msHurt) =>
        Notify("UpdateMonsterTotalHurt", EventArg.Digits(hurt), EventArg.Digits(msHurt));

    // Views, dialogues, guide and keys
    public static void ShowView(string? viewName) => Notify("ShowView", viewName);
    public static void HideView(string? viewName) => Notify("HideView", viewName);
    public static void DestroyView(string? viewName) => Notify("DestroyView", viewName);
    public static void SetViewInteractable(string? viewName, bool interactable) => Notify("SetViewInteractable", viewName, interactable);

    public static void ShowComMsgView(string? title, string? content, Action? okCallback, Action? cancelCallback) =>
        Notify("ShowComMsgView", title, content, EventArg.Of(okCallback), EventArg.Of(cancelCallback));

    public static void ShowDialogView(int dialogId) => Notify("ShowDialogView", dialogId);
    public static void GuideMove(bool isShow) => Notify("GuideMove", isShow);
    public static void GuideCombo(int step) => Notify("GuideCombo", step);
    public static void ShowGuideTip(bool isShow, int tipId) => Notify("ShowGuideTip", isShow, tipId);
    public static void SendGuideEvent(string? eventName, string? param) => Notify("SendGuideEvent", eventName, param);
    public static void ReceiveKeycodeEvent(InputCmd cmd, InputStatus status) => Notify("ReceiveKeycodeEvent", (int)cmd, (int)status);
}
