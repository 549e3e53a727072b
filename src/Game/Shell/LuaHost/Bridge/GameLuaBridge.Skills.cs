using Frameward.Game.Battle.Players;
using Frameward.Game.Shell.Pools;
using Newtonsoft.Json;

namespace Frameward.Game.Shell.LuaHost;

// Functions that notify the UI about skill slots, cooldowns and items. Times are in ms.
public static partial class GameLuaBridge
{
    /// <summary>Updates the skill buttons from the current slots of the local player's hero.</summary>
    public static void BattleViewResetSkills()
    {
        if (BattlePlayerManager.Instance.GetMainPlayer() is not { Data: { } data } player)
            return;
        if (player.Hero is { } hero)
            data.ResetComboSkill(hero.GetAllCombos());
        SendSkillPageToUI(data);
    }

    /// <summary>Updates the skill buttons to match the skill slots of the player with the given uid.</summary>
    public static void BattleViewResetSkillsByUid(ulong uid) => SendSkillPageToUI(BattlePlayerManager.Instance.GetPlayerByUid(uid)?.Data);

    /// <summary>Updates the skill buttons. `json` is a serialized <see cref="SkillPageStruct"/>, which contains the skill of each button.</summary>
    public static void BattleViewResetSkills(string? json) => CallLua("BattleViewResetSkills", json);

    /// <summary>Unused.</summary>
    public static void BattleViewResetSkill(int slot1Id, int slot2Id, int slot3Id, int slot4Id, int soltAttackSkillId, int soltDodgeSkillId) =>
        CallLua("BattleViewResetSkill", slot1Id, slot2Id, slot3Id, slot4Id, soltAttackSkillId, soltDodgeSkillId);

    /// <summary>Tells the UI which of the given skill buttons are enabled.</summary>
    public static void UpdateSlotSkillStatus(List<int> slotIds, List<bool> statusList) =>
        CallLua("UpdateSlotSkillStatus", EventArg.FromObject(slotIds), EventArg.FromObject(statusList));

    /// <summary>Tells the UI whether the given skill button is enabled.</summary>
    public static void ShowSkillFreeStatus(int slotId, bool canFree)
    {
        var slotIds = ObjectPool<List<int>>.Alloc();
        var statusList = ObjectPool<List<bool>>.Alloc();
        slotIds.Add(slotId);
        statusList.Add(canFree);
        UpdateSlotSkillStatus(slotIds, statusList);
        ObjectPool<List<int>>.Free(slotIds);
        ObjectPool<List<bool>>.Free(statusList);
    }

    /// <summary>Enables or disables the highlight of a skill button.</summary>
    public static void ShowSkillActiveEff(int slotId, bool isShow) => CallLua("ShowSkillActiveEff", slotId, isShow);

    /// <summary>Starts the cooldown of a slot. `comboId` is the slot id, and `cdTime` is the duration in ms.</summary>
    public static void BattleViewSkillCD(int comboId, int cdTime) => CallLua("BattleViewSkillCD", comboId, cdTime);

    /// <summary>Updates the remaining cooldown shown for a slot. `cdTime` is the full duration and `curCdTime` the remaining time, both in ms.</summary>
    public static void BattleViewSkillCDUpdate(int comboId, int cdTime, int curCdTime) => CallLua("BattleViewSkillCDUpdate", comboId, cdTime, curCdTime);

    /// <summary>Notifies the UI that the cooldown of a slot has ended.</summary>
    public static void BattleViewSkillCDFinish(int comboId) => CallLua("BattleViewSkillCDFinish", comboId);

    /// <summary>Updates the combo progress shown for a slot. `time` is the length of the combo window in ms, or 0 while the window is closed.</summary>
    public static void BattleViewUpdateComboPhase(int slotId, int phase, int time) => CallLua("BattleViewUpdateComboPhase", slotId, phase, time);

    /// <summary>Tells the UI which skill a slot casts next. If `time` is not 0, the skill is only available for `time` ms.</summary>
    public static void BattleViewUpdateSkillGroupPhase(int slotId, int skillId, int time) =>
        CallLua("BattleViewUpdateSkillGroupPhase", slotId, skillId, time);

    /// <summary>Tells the UI which quick-time event (QTE) skill can now be cast from a slot. `time` is currently always 0.</summary>
    public static void BattleViewShowQteSkill(int slotId, int skillId, int time) => CallLua("BattleViewUpdateSkillGroupPhase", slotId, skillId, time);

    /// <summary>Shows or hides a skill button for `duration` ms, or permanently if `duration` is -1.</summary>
    public static void BattleViewSetSlotVisible(int slotId, bool isVisible, int duration) => CallLua("SetSlotVisible", slotId, isVisible, duration);

    /// <summary>Disables a slot for `timeMs` ms.</summary>
    public static void BattleViewSetSlotForbidTime(int slotId, int timeMs) => CallLua("BattleViewSkillForbidTime", slotId, timeMs);

    /// <summary>Shows or hides the "press again to interrupt" hint on a skill button.</summary>
    public static void SetManualBreakTip(int slotId, bool isShow) => CallLua("SetManualBreakTip", slotId, isShow);

    /// <summary>Tells the UI how the skill in a slot is aimed. Angles are in degrees.</summary>
    public static void BattleViewUpdateSkillJoystick(int slotId, int minAngle, int maxAngle, int joyType, bool canDrag) =>
        CallLua("BattleViewUpdateSkillJoystick", slotId, minAngle, maxAngle, joyType, canDrag);

    /// <summary>Tells the UI whether the skill in a slot can be aimed while it is being cast.</summary>
    public static void UpdateSkillFreeingSkillJoyCanUse(int soltId, bool canUse, int joyType) =>
        CallLua("UpdateSkillFreeingSkillJoyCanUse", soltId, canUse, joyType);

    /// <summary>Tells the UI how many soft cancels are left. With a soft cancel, the player interrupts a skill by casting another one.</summary>
    public static void SetSoftSkillCount(int count) => CallLua("ShowSoftCount", count);

    /// <summary>Hides the counter that <see cref="SetSoftSkillCount"/> shows.</summary>
    public static void HideSoftSkillCount() => CallLua("HideSoftCount");

    /// <summary>Sets the icon for soft cancels.</summary>
    public static void SetSoftSkillImg(string? img) => CallLua("SetSoftSkillImg", img);

    /// <summary>
    /// Sets the opacity (0 to 1) of parts of the battle UI. `listPos` selects the parts: 1 for the hero's status, 2 for the joystick, 3 for the skill buttons.
    /// </summary>
    public static void SkillActionUIAlphe(List<int> listPos, float alphe) => CallLua("SkillActionUIAlphe", EventArg.FromObject(listPos), alphe);

    /// <summary>Tells the UI how many of the hero's next projectiles will be modified. A negative number means no limit.</summary>
    public static void RefreshTrajectoryChange(int num) => CallLua("RefreshTrajectoryChange", num);

    /// <summary>Updates the item button: the item, its count, and the cooldown in ms.</summary>
    public static void BattleViewUpdateItem(int configId, int count, int cdTime) => CallLua("BattleViewUpdateItem", configId, count, cdTime);

    /// <summary>Shows the button of a skill slot. Levels use this to unlock skills one by one.</summary>
    public static void ShowBattleViewSlot(int slotId) => CallLua("BattleViewShowSlot", slotId);

    /// <summary>Highlights a slot, for example in a tutorial.</summary>
    public static void BubbletShowSlot(int slotId) => CallLua("BubbletShowSlot", slotId);

    /// <summary>Notifies the UI that an unlearned skill cannot be assigned to the basic attack button.</summary>
    public static void ResetZZJS() => CallLua("ResetZZJS");

    private static void SendSkillPageToUI(PlayerData? player)
    {
        if (player != null && Runtime != null)
            BattleViewResetSkills(JsonConvert.SerializeObject(player.SkillPageStruct, Formatting.Indented));
    }
}
