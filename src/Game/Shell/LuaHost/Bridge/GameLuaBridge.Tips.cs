using Frameward.Game.Config;
using Frameward.Game.Shell.InputCommands;

namespace Frameward.Game.Shell.LuaHost;

// Functions that update the tips, counters, unit markers, views, dialogues and tutorial in the UI.
public static partial class GameLuaBridge
{
    /// <summary>Reports how many hits the player has taken in this battle.</summary>
    public static void SelfBeHit(long num) => CallLua("SelfBeHit", num);

    /// <summary>Reports how many times the player was revived in this battle.</summary>
    public static void SelfReborn(long num) => CallLua("SelfReborn", num);

    /// <summary>Notifies the UI that the player has picked up an item.</summary>
    public static void PickUpItem(int type, int configId, int num) => CallLua("PickUpItem", type, configId, num);

    /// <summary>Notifies the UI that a player has found equipment.</summary>
    public static void ShowDropEquip(int id, string? name) => CallLua("ShowDropEquip", id, name);

    /// <summary>Shows the given text.</summary>
    public static void ShowNormalTip(string? text) => CallLua("ShowNormalTip", text);

    /// <summary>Shows a tip about a boss. `content` is a localization key.</summary>
    public static void ShowBossTip1(string? content) => CallLua("ShowBossTip1", LanguagesConfig.Localize(content));

    /// <summary>Notifies the UI that the boss warning has ended.</summary>
    public static void FinishBossWarning() => CallLua("HideRssItemAndInspireItem");

    /// <summary>Notifies the UI that the room has been cleared.</summary>
    public static void BattleViewShowMonsterClearTip() => CallLua("BattleViewShowMonsterClearTip");

    /// <summary>Shows the direction to the next room: left if `value` is true, otherwise right.</summary>
    public static void BattleViewShowForwordTip(bool value) => CallLua("BattleViewShowForwordTip", value);

    /// <summary>Notifies the UI that the hero is in range of an interactive object.</summary>
    public static void BattleViewShowInteractionKeyTip(SceneObject? t, int opType) => CallLua("ShowInteractionKeyTip", EventArg.FromObject(t), opType);

    /// <summary>Notifies the UI that the hero is no longer in range of an interactive object.</summary>
    public static void BattleViewHideInteractionKeyTip() => CallLua("HideInteractionKeyTip");

    /// <summary>Shows a tip about a monster that has just spawned. `time` is the display time in ms.</summary>
    public static void ShowMonsterDescTip(int type, string? desc, int time) => CallLua("ShowMonsterDescTip", type, desc, time);

    /// <summary>Updates the kill counter in the UI: the number of monsters killed, and the number required.</summary>
    public static void SetKillMonsterNum(int num, int count) => CallLua("SetKillMonsterNum", num, count);

    /// <summary>
    /// Shows or hides the marker on a hero's HP bar that indicates when combo protection starts. `num` is the position of the marker as a fraction of max HP.
    /// `type` is the state of the hero during the combo: 0 = airborne, 1 = lying on the ground, 2 = standing.
    /// </summary>
    public static void SetBattleViewProtectSign(int entityId, int type, bool isShow, float num) =>
        CallLua("SetBattleViewProtectSign", entityId, type, isShow, num);

    /// <summary>Shows an icon with a tooltip next to a hero's HP bar. `hash` identifies the icon.</summary>
    public static void SetHeroBuffSysMech(int entityId, int hash, string? icon, string? tip) => CallLua("SetHeroBuffSysMech", entityId, hash, icon, tip);

    /// <summary>Enables or disables an icon that was created by SetHeroBuffSysMech. `disableTip` is the tooltip of the disabled icon.</summary>
    public static void SetEntityBuffSysMechDisable(int entityId, int hash, bool isDisable, string? disableTip) =>
        CallLua("SetEntityBuffSysMechDisable", entityId, hash, isDisable, disableTip);

    /// <summary>Shows or hides an icon that was created by SetHeroBuffSysMech.</summary>
    public static void ShowHeroBuffSysMech(int entityId, int hash, bool isShow) => CallLua("ShowHeroBuffSysMech", entityId, hash, isShow);

    /// <summary>Notifies the UI that the reward chest has appeared in an endless level.</summary>
    public static void SetGreedChestBox(int entityId) => CallLua("SetGreedChestBox", entityId);

    /// <summary>Reports how many spawn points in the current room have finished their waves.</summary>
    public static void UpdatePassPhase(int passPhase) => CallLua("UpdatePassPhase", passPhase);

    /// <summary>Reports the total damage and the damage per second in a training battle.</summary>
    public static void UpdateMonsterTotalHurt(ulong hurt, ulong msHurt) =>
        CallLua("UpdateMonsterTotalHurt", EventArg.CreateDecimalString(hurt), EventArg.CreateDecimalString(msHurt));

    // Views, dialogues, tutorial and keys

    /// <summary>Shows a view.</summary>
    public static void ShowView(string? viewName) => CallLua("ShowView", viewName);

    /// <summary>Hides a view.</summary>
    public static void HideView(string? viewName) => CallLua("HideView", viewName);

    /// <summary>Closes a view.</summary>
    public static void DestroyView(string? viewName) => CallLua("DestroyView", viewName);

    /// <summary>Enables or disables the input of a view.</summary>
    public static void SetViewInteractable(string? viewName, bool interactable) => CallLua("SetViewInteractable", viewName, interactable);

    /// <summary>Unused.</summary>
    public static void ShowComMsgView(string? title, string? content, Action? okCallback, Action? cancelCallback) =>
        CallLua("ShowComMsgView", title, content, EventArg.FromObject(okCallback), EventArg.FromObject(cancelCallback));

    /// <summary>Starts a dialogue.</summary>
    public static void ShowDialogView(int dialogId) => CallLua("ShowDialogView", dialogId);

    /// <summary>Notifies the UI that a dialogue has ended for all players.</summary>
    public static void HideDialogView(int dialogId) => CallLua("HideDialogView", dialogId);

    /// <summary>Shows or hides the movement tutorial.</summary>
    public static void GuideMove(bool isShow) => CallLua("GuideMove", isShow);

    /// <summary>Shows a step of the combo tutorial, or hides the tutorial if `step` is 0.</summary>
    public static void GuideCombo(int step) => CallLua("GuideCombo", step);

    /// <summary>Shows or hides a tip of the tutorial.</summary>
    public static void ShowGuideTip(bool isShow, int tipId) => CallLua("ShowGuideTip", isShow, tipId);

    /// <summary>Passes an event and its parameter to the tutorial.</summary>
    public static void SendGuideEvent(string? eventName, string? param) => CallLua("SendGuideEvent", eventName, param);

    /// <summary>Notifies the UI that the Escape key was pressed, held or released. `cmd` is the input command that is assigned to the key.</summary>
    public static void ReceiveKeycodeEvent(InputCmd cmd, InputStatus status) => CallLua("ReceiveKeycodeEvent", (int)cmd, (int)status);
}
