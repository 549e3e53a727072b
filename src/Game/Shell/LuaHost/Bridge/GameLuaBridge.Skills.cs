using Frameward.Game.Battle.Players;
using Frameward.Game.Shell.Pools;
using Newtonsoft.Json;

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

    /// <summary>Sends a player's skill page.</summary>
    public static void BattleViewResetSkillsByUid(ulong uid) => SendSkillPage(BattlePlayerManager.Instance.GetPlayerByUid(uid)?.Data);

    /// <summary>The skill page that the buttons show, as JSON.</summary>
    public static void BattleViewResetSkills(string? json) => Notify("BattleViewResetSkills", json);

    /// <summary>Nothing calls it.</summary>
    public static void BattleViewResetSkill(int slot1Id, int slot2Id, int slot3Id, int slot4Id, int soltAttackSkillId, int soltDodgeSkillId) =>
        Notify("BattleViewResetSkill", slot1Id, slot2Id, slot3Id, slot4Id, soltAttackSkillId, soltDodgeSkillId);

    /// <summary>Which skills can be cast, slot by slot.</summary>
    public static void UpdateSlotSkillStatus(List<int> slotIds, List<bool> statusList) =>
        Notify("UpdateSlotSkillStatus", EventArg.FromObject(slotIds), EventArg.FromObject(statusList));

    /// <summary>The same for one slot.</summary>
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

    /// <summary>Lights up a button, or no longer.</summary>
    public static void ShowSkillActiveEff(int slotId, bool isShow) => Notify("ShowSkillActiveEff", slotId, isShow);

    /// <summary>A slot's cooldown begins, of so many ms.</summary>
    public static void BattleViewSkillCD(int comboId, int cdTime) => Notify("BattleViewSkillCD", comboId, cdTime);

    /// <summary>A slot's cooldown of cdTime ms has curCdTime ms left.</summary>
    public static void BattleViewSkillCDUpdate(int comboId, int cdTime, int curCdTime) => Notify("BattleViewSkillCDUpdate", comboId, cdTime, curCdTime);

    /// <summary>A slot's cooldown is over.</summary>
    public static void BattleViewSkillCDFinish(int comboId) => Notify("BattleViewSkillCDFinish", comboId);

    /// <summary>A slot's next cast is this phase of its chain, for so many ms.</summary>
    public static void BattleViewUpdateComboPhase(int slotId, int phase, int time) => Notify("BattleViewUpdateComboPhase", slotId, phase, time);

    /// <summary>A slot's next cast is this skill, for so many ms.</summary>
    public static void BattleViewUpdateSkillGroupPhase(int slotId, int skillId, int time) =>
        Notify("BattleViewUpdateSkillGroupPhase", slotId, skillId, time);

    /// <summary>A slot's next cast is this follow-up.</summary>
    public static void BattleViewShowQteSkill(int slotId, int skillId, int time) => Notify("BattleViewUpdateSkillGroupPhase", slotId, skillId, time);

    /// <summary>Shows or hides a button for so many ms, or for good with -1.</summary>
    public static void BattleViewSetSlotVisible(int slotId, bool isVisible, int duration) => Notify("SetSlotVisible", slotId, isVisible, duration);

    /// <summary>A slot is blocked for so many ms.</summary>
    public static void BattleViewSetSlotForbidTime(int slotId, int timeMs) => Notify("BattleViewSkillForbidTime", slotId, timeMs);

    /// <summary>Whether another press of the button breaks off the skill.</summary>
    public static void SetManualBreakTip(int slotId, bool isShow) => Notify("SetManualBreakTip", slotId, isShow);

    /// <summary>How a slot's skill is aimed: the least and greatest angle in degrees, the kind of the stick, and whether it can be dragged.</summary>
    public static void BattleViewUpdateSkillJoystick(int slotId, int minAngle, int maxAngle, int joyType, bool canDrag) =>
        Notify("BattleViewUpdateSkillJoystick", slotId, minAngle, maxAngle, joyType, canDrag);

    /// <summary>Whether a skill that is being cast can be aimed, and the kind of the stick.</summary>
    public static void UpdateSkillFreeingSkillJoyCanUse(int soltId, bool canUse, int joyType) =>
        Notify("UpdateSkillFreeingSkillJoyCanUse", soltId, canUse, joyType);

    /// <summary>How many soft cancels the hero has.</summary>
    public static void SetSoftSkillCount(int count) => Notify("ShowSoftCount", count);

    /// <summary>The hero has no soft cancels.</summary>
    public static void HideSoftSkillCount() => Notify("HideSoftCount");

    /// <summary>The picture that stands for soft cancels.</summary>
    public static void SetSoftSkillImg(string? img) => Notify("SetSoftSkillImg", img);

    /// <summary>How opaque the buttons at some places are, from 0 to 1.</summary>
    public static void SkillActionUIAlphe(List<int> listPos, float alphe) => Notify("SkillActionUIAlphe", EventArg.FromObject(listPos), alphe);

    /// <summary>How many changed projectiles the hero still has.</summary>
    public static void RefreshTrajectoryChange(int num) => Notify("RefreshTrajectoryChange", num);

    /// <summary>The item on its button, its number, and the ms until it can be used again.</summary>
    public static void BattleViewUpdateItem(int configId, int count, int cdTime) => Notify("BattleViewUpdateItem", configId, count, cdTime);

    /// <summary>The level shows a slot for the first time.</summary>
    public static void ShowBattleViewSlot(int slotId) => Notify("BattleViewShowSlot", slotId);

    /// <summary>The level points at a slot.</summary>
    public static void BubbletShowSlot(int slotId) => Notify("BubbletShowSlot", slotId);

    /// <summary>The player has bound a skill to the attack button that it has unlearned.</summary>
    public static void ResetZZJS() => Notify("ResetZZJS");

    private static void SendSkillPage(PlayerData? player)
    {
        if (player != null && Runtime != null)
            BattleViewResetSkills(JsonConvert.SerializeObject(player.SkillPageStruct, Formatting.Indented));
    }
}
