namespace Frameward.Game.Shell.LuaHost;

// Skill slots, cooldowns and items. Times are milliseconds.
public static partial class GameLuaBridge
{
    /// <summary>Sends the main player's skill page, with the slots that its hero has now.</summary>
    public static void BattleViewResetSkills()
    {
        if (BattlePlayerManager.Instance.GetMainPlayer() is not { Data: { } data } player)
            return;
        if (player.Hero is { } hero)
            data.ResetComboSkill(hero.GetAllCombos());
        SendSkillPage(data);
    }

    public static void BattleViewResetSkillsByUid(ulong uid) => SendSkillPage(BattlePlayerManager.Instance.GetPlayerByUid(uid)?.Data);

    public static void BattleViewResetSkills(string? json) => Notify("BattleViewResetSkills", json);

    public static void BattleViewResetSkill(int slot1Id, int slot2Id, int slot3Id, int slot4Id, int soltAttackSkillId, int soltDodgeSkillId) =>
        Notify("BattleViewResetSkill", slot1Id, slot2Id, slot3Id, slot4Id, soltAttackSkillId, soltDodgeSkillId);

    public static void UpdateSlotSkillStatus(List<int> slotIds, List<bool> statusList) =>
        Notify("UpdateSlotSkillStatus", EventArg.Of(slotIds), EventArg.Of(statusList));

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

    public static void ShowSkillActiveEff(int slotId, bool isShow) => Notify("ShowSkillActiveEff", slotId, isShow);
    public static void BattleViewSkillCD(int comboId, int cdTime) => Notify("BattleViewSkillCD", comboId, cdTime);
    public static void BattleViewSkillCDUpdate(int comboId, int cdTime, int curCdTime) => Notify("BattleViewSkillCDUpdate", comboId, cdTime, curCdTime);
    public static void BattleViewSkillCDFinish(int comboId) => Notify("BattleViewSkillCDFinish", comboId);
    public static void BattleViewUpdateComboPhase(int slotId, int phase, int time) => Notify("BattleViewUpdateComboPhase", slotId, phase, time);

    public static void BattleViewUpdateSkillGroupPhase(int slotId, int skillId, int time) =>
        Notify("BattleViewUpdateSkillGroupPhase", slotId, skillId, time);

    public static void BattleViewShowQteSkill(int slotId, int skillId, int time) => Notify("BattleViewUpdateSkillGroupPhase", slotId, skillId, time);
    public static void BattleViewSetSlotVisible(int slotId, bool isVisible, int duration) => Notify("SetSlotVisible", slotId, isVisible, duration);
    public static void BattleViewSetSlotForbidTime(int slotId, int timeMs) => Notify("BattleViewSkillForbidTime", slotId, timeMs);
    public static void SetManualBreakTip(int slotId, bool isShow) => Notify("SetManualBreakTip", slotId, isShow);

    public static void BattleViewUpdateSkillJoystick(int slotId, int minAngle, int maxAngle, int joyType, bool canDrag) =>
        Notify("BattleViewUpdateSkillJoystick", slotId, minAngle, maxAngle, joyType, canDrag);

    public static void UpdateSkillFreeingSkillJoyCanUse(int soltId, bool canUse, int joyType) =>
        Notify("UpdateSkillFreeingSkillJoyCanUse", soltId, canUse, joyType);

    public static void SetSoftSkillCount(int count) => Notify("ShowSoftCount", count);
    public static void HideSoftSkillCount() => Notify("HideSoftCount");
    public static void SetSoftSkillImg(string? img) => Notify("SetSoftSkillImg", img);
    public static void SkillActionUIAlphe(List<int> listPos, float alphe) => Notify("SkillActionUIAlphe", EventArg.Of(listPos), alphe);
    public static void RefreshTrajectoryChange(int num) => Notify("RefreshTrajectoryChange", num);
    public static void BattleViewUpdateItem(int configId, int count, int cdTime) => Notify("BattleViewUpdateItem", configId, count, cdTime);
    public static void ShowBattleViewSlot(int slotId) => Notify("BattleViewShowSlot", slotId);
    public static void BubbletShowSlot(int slotId) => Notify("BubbletShowSlot", slotId);

    private static void SendSkillPage(PlayerData? player)
    {
        if (player != null && Runtime != null)
            BattleViewResetSkills(JsonConvert.SerializeObject(player.SkillPageStruct, Formatting.Indented));
    }
}
