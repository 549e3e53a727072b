using Frameward.Game.Config;
using Frameward.Game.Shell.InputCommands;

namespace Frameward.Game.Shell.LuaHost;

// Tips, counters and marks on units; views, dialogues and the guide.
public static partial class GameLuaBridge
{
    /// <summary>How often the player was hit in this battle.</summary>
    public static void SelfBeHit(long num) => Notify("SelfBeHit", num);

    /// <summary>How often the player has come back to life in this battle.</summary>
    public static void SelfReborn(long num) => Notify("SelfReborn", num);

    /// <summary>The player has picked something up.</summary>
    public static void PickUpItem(int type, int configId, int num) => Notify("PickUpItem", type, configId, num);

    /// <summary>A player has found this equipment.</summary>
    public static void ShowDropEquip(int id, string? name) => Notify("ShowDropEquip", id, name);

    /// <summary>Shows a text.</summary>
    public static void ShowNormalTip(string? text) => Notify("ShowNormalTip", text);

    /// <summary>Shows a text about a boss; content is its language key.</summary>
    public static void ShowBossTip1(string? content) => Notify("ShowBossTip1", LanguagesConfig.GetTextOrEmpty(content));

    /// <summary>The warning of a boss is over.</summary>
    public static void FinishBossWarning() => Notify("HideRssItemAndInspireItem");

    /// <summary>All monsters of the room are slain.</summary>
    public static void BattleViewShowMonsterClearTip() => Notify("BattleViewShowMonsterClearTip");

    /// <summary>The way goes on, to the left or to the right.</summary>
    public static void BattleViewShowForwordTip(bool value) => Notify("BattleViewShowForwordTip", value);

    /// <summary>The hero stands before something that it can use.</summary>
    public static void BattleViewShowInteractionKeyTip(SceneObject? t, int opType) => Notify("ShowInteractionKeyTip", EventArg.FromObject(t), opType);

    /// <summary>The hero no longer stands before something that it can use.</summary>
    public static void BattleViewHideInteractionKeyTip() => Notify("HideInteractionKeyTip");

    /// <summary>Shows a text about a monster for so many ms.</summary>
    public static void ShowMonsterDescTip(int type, string? desc, int time) => Notify("ShowMonsterDescTip", type, desc, time);

    /// <summary>How many monsters of how many are slain.</summary>
    public static void SetKillMonsterNum(int num, int count) => Notify("SetKillMonsterNum", num, count);

    /// <summary>
    /// Marks on a hero's HP bar, at a share from 0 to 1, where it becomes safe from further hits: type 0 in the air, 1 on the ground, 2 on its feet.
    /// </summary>
    public static void SetBattleViewProtectSign(int entityId, int type, bool isShow, float num) =>
        Notify("SetBattleViewProtectSign", entityId, type, isShow, num);

    /// <summary>Shows an icon by a hero's bar, with a tip. The hash names it.</summary>
    public static void SetHeroBuffSysMech(int entityId, int hash, string? icon, string? tip) => Notify("SetHeroBuffSysMech", entityId, hash, icon, tip);

    /// <summary>Greys the icon of SetHeroBuffSysMech, with another tip, or gives it back.</summary>
    public static void SetEntityBuffSysMechDisable(int entityId, int hash, bool isDisable, string? disableTip) =>
        Notify("SetEntityBuffSysMechDisable", entityId, hash, isDisable, disableTip);

    /// <summary>Shows or hides the icon of SetHeroBuffSysMech.</summary>
    public static void ShowHeroBuffSysMech(int entityId, int hash, bool isShow) => Notify("ShowHeroBuffSysMech", entityId, hash, isShow);

    /// <summary>The chest of greed stands in the room.</summary>
    public static void SetGreedChestBox(int entityId) => Notify("SetGreedChestBox", entityId);

    /// <summary>How many phases the players have come through.</summary>
    public static void UpdatePassPhase(int passPhase) => Notify("UpdatePassPhase", passPhase);

    /// <summary>The damage of the training, as a whole and in a second.</summary>
    public static void UpdateMonsterTotalHurt(ulong hurt, ulong msHurt) =>
        Notify("UpdateMonsterTotalHurt", EventArg.FromNumberAsText(hurt), EventArg.FromNumberAsText(msHurt));

    // Views, dialogues, guide and keys

    /// <summary>Shows a view.</summary>
    public static void ShowView(string? viewName) => Notify("ShowView", viewName);

    /// <summary>Hides a view.</summary>
    public static void HideView(string? viewName) => Notify("HideView", viewName);

    /// <summary>Closes a view.</summary>
    public static void DestroyView(string? viewName) => Notify("DestroyView", viewName);

    /// <summary>Whether a view can be used.</summary>
    public static void SetViewInteractable(string? viewName, bool interactable) => Notify("SetViewInteractable", viewName, interactable);

    /// <summary>Nothing calls it.</summary>
    public static void ShowComMsgView(string? title, string? content, Action? okCallback, Action? cancelCallback) =>
        Notify("ShowComMsgView", title, content, EventArg.FromObject(okCallback), EventArg.FromObject(cancelCallback));

    /// <summary>Begins a dialogue.</summary>
    public static void ShowDialogView(int dialogId) => Notify("ShowDialogView", dialogId);

    /// <summary>A dialogue is over, for all players.</summary>
    public static void HideDialogView(int dialogId) => Notify("HideDialogView", dialogId);

    /// <summary>Asks the player to move, or no longer.</summary>
    public static void GuideMove(bool isShow) => Notify("GuideMove", isShow);

    /// <summary>Asks the player for a chain of attacks, at this step; 0 for no longer.</summary>
    public static void GuideCombo(int step) => Notify("GuideCombo", step);

    /// <summary>Shows a tip of the guide or hides it.</summary>
    public static void ShowGuideTip(bool isShow, int tipId) => Notify("ShowGuideTip", isShow, tipId);

    /// <summary>The guide may want to know: an event and its parameter.</summary>
    public static void SendGuideEvent(string? eventName, string? param) => Notify("SendGuideEvent", eventName, param);

    /// <summary>A key of <see cref="InputCmd"/> has changed to an <see cref="InputStatus"/>.</summary>
    public static void ReceiveKeycodeEvent(InputCmd cmd, InputStatus status) => Notify("ReceiveKeycodeEvent", (int)cmd, (int)status);
}
