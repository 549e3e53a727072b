using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Skills;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Config.Tables.Units;
using Frameward.Game.Shell.LuaHost;
using Netprotocol;
using Newtonsoft.Json;

namespace Frameward.Game.Battle.Players;

// The player's skills and skill slots.
public partial class PlayerData
{
    private const int NormalAttackSlot = 0;
    private const int SkillBindingSettingKey = 1;

    // Jobs whose special skill can be cast with the basic attack button, and the ids of these skills.
    private static readonly (int Job, int Skill)[] SkillsBindableToNormalAttack = [(2012, 2201000), (4012, 4202000)];

    /// <summary>The skills on the player's skill page by base id (the id without the level). This can include unlearned skills.</summary>
    public OrderedMap<int, BattleSkillData> SkillPageDic = new();

    /// <summary>Unused. The UI scripts receive the mode in SkillPageStruct.</summary>
    public SKILLPAGE_MODE SkillMode;
    public SkillPageStruct SkillPageStruct = new(default, [], []);
    public List<ComboSkillData> ComboSkills = [];
    public List<int> PassiveSkills = [];
    public List<(int Key, int Value)> SkillJobSetting = [];

    /// <summary>Returns the id of the first skill in a slot, or 0.</summary>
    public int GetComboSkillId(int slotId) => GetSkillIdWithSlot(slotId, 0);

    public int GetSkillIdWithSlot(int slotId, int index)
    {
        foreach (var combo in ComboSkills)
            if (combo.SoltId == slotId && combo.Skills is { } skills && (uint)index < (uint)skills.Count)
                return skills[index].ConfigId;
        return 0;
    }

    public ComboSkillData? GetComboSkillData(int slotId)
    {
        foreach (var combo in ComboSkills)
            if (combo.SoltId == slotId)
                return combo;
        return null;
    }

    /// <summary>Returns the id of the skill that is displayed on the button of a slot, or 0 if there is none.</summary>
    public int GetHeroNowSkillIdWithSlot(int slotId)
    {
        foreach (var slot in SkillPageStruct.slots)
            if (slot.slotId == slotId)
                return slot.skillId;
        return 0;
    }

    /// <summary>
    /// Returns the other slots that are bound to the given slot. If there are none, the returned sourceSlot is -1. The UI scripts currently ignore these
    /// bindings.
    /// </summary>
    public SlotBindStruct GetSlotBindData(int sourceSlotId)
    {
        foreach (var bind in SkillPageStruct.bindInfos)
            if (bind.sourceSlot == sourceSlotId)
                return bind;
        return new SlotBindStruct(-1, null);
    }

    public int GetJobSettingValue(int key)
    {
        foreach (var setting in SkillJobSetting)
            if (setting.Key == key)
                return setting.Value;
        return 0;
    }

    /// <summary>Replaces the player's skill slots and updates the data of the skill buttons. A hero that has already been created keeps its skills.</summary>
    public void ResetComboSkill(List<ComboSkillData>? skills)
    {
        ComboSkills = [.. skills ?? []];
        RebuildSkillPageSlots();
    }

    /// <summary>Updates the data of the skill buttons from the hero's skill slots. Does not update the UI.</summary>
    public void ResetComboSkill(OrderedMap<int, BattleComboSkill> skills)
    {
        SkillPageStruct.slots.Clear();
        foreach (var (slot, combo) in skills)
            if (combo.GetFirstSkillId() is > 0 and var skillId)
                SkillPageStruct.slots.Add(new SkillSlotStruct(slot, skillId));
    }

    public void ResetComboSkill(int slotId, ComboSkillData comboSkillData)
    {
        for (int i = 0; i < ComboSkills.Count; i++)
            if (ComboSkills[i].SoltId == slotId)
                ComboSkills[i] = comboSkillData;
    }

    /// <summary>
    /// Assigns the special skill of the player's job to the basic attack button, if the player has enabled this in the settings. Skills that are unlearned or
    /// already in another slot are not assigned.
    /// </summary>
    public void InitSkillWithJobSetting()
    {
        foreach (var (job, skillId) in SkillsBindableToNormalAttack)
        {
            if (jobConfig?.id != job || GetJobSettingValue(SkillBindingSettingKey) != 1)
                continue;
            SkillPageDic.TryGetValue(skillId, out var page);
            bool isUnlearned = page != null && page.BaseSkillId == page.CurSkillId;
            if (isUnlearned)
                GameLuaBridge.ResetZZJS();
            else
                BindSkillToNormalAttack(skillId, page);
        }
    }

    private void BindSkillToNormalAttack(int skillId, BattleSkillData? page)
    {
        SkillData? normalAttack = null;
        ComboSkillData? comboWithSkill = null;
        foreach (var combo in ComboSkills)
        {
            if (combo is { SoltId: NormalAttackSlot, Skills: [var first, ..] })
                normalAttack = first;
            else if (combo.Skills?.Exists(skill => skill.BaseId == skillId) == true)
                comboWithSkill = combo;
        }
        if (comboWithSkill == null)
        {
            if (page != null)
                normalAttack?.Reset(page.CurSkillId);
        }
        else if (GetSlotBindData(comboWithSkill.SoltId).bindList is { } boundSlots)
        {
            boundSlots.Add(NormalAttackSlot);
        }
        else
        {
            SkillPageStruct.bindInfos.Add(new SlotBindStruct(comboWithSkill.SoltId, [NormalAttackSlot]));
        }
    }

    private void ReadSkills(BattlePlayerInfo playerInfo)
    {
        SkillMode = SkillPageStruct.mode = (SKILLPAGE_MODE)playerInfo.Mode;
        PassiveSkills = [.. playerInfo.PassiveSkills];
        foreach (var setting in playerInfo.SkillJobList)
            SkillJobSetting.Add((setting.Key, setting.Value));
        foreach (var skill in playerInfo.SkillList)
            if (DataManager.GetContainer<SkillsConfig>().GetData(skill.ConfigId) is { } row)
                SkillPageDic[row.initialId] = new BattleSkillData(row);
        foreach (var combo in playerInfo.Combos)
            ComboSkills.Add(ReadCombo(combo));
        if (BattleMain.Instance.GetLevelType() == BATTLE_LEVEL_TYPE.TavrenPvp)
            foreach (var skill in jobConfig!.tavrenSkillss ?? [])
                AddTavernSkill(skill);
        InitSkillWithJobSetting();
        RebuildSkillPageSlots();
    }

    private static ComboSkillData ReadCombo(SkillComboInfo info)
    {
        bool usesLinkageLevel = BattleMain.Instance.GetLevelType() == BATTLE_LEVEL_TYPE.Cindral;
        var combo = new ComboSkillData(info.SlotId);
        foreach (int id in info.SkillIds)
            if (id != 0)
                combo.AddSkill(new SkillData(usesLinkageLevel ? GetSkillIdForCindralBattle(id) : id));
        return combo;
    }

    /// <summary>
    /// Returns the id of the given skill at the fixed level that is used in <see cref="BATTLE_LEVEL_TYPE.Cindral"/> battles. Each level of a skill has its own
    /// id.
    /// </summary>
    private static int GetSkillIdForCindralBattle(int skillId)
    {
        var skills = DataManager.GetContainer<SkillsConfig>();
        if (skills.GetData(skillId) is not { } row)
            return skillId;
        if (skills.GetData(row.initialId + DataManager.GetContainer<BattleGlobalsConfig>().Global.linkageSkillLevel) is { } linkageSkill)
            return linkageSkill.id;
        GameLog.LogError("Cindral Level Reset SkillLv Is Null, SkillId:" + skillId);
        return skillId;
    }

    private void AddTavernSkill(JobConfig.TavrenSkills entry)
    {
        var combo = GetComboSkillData(entry.slotId);
        if (combo is { Skills.Count: > 0 })
        {
            GameLog.LogError("Tavren SoltId Be Used:" + JsonConvert.SerializeObject(combo.Skills));
            combo = null;
        }
        if (combo == null && entry.skill1 > 0)
        {
            combo = new ComboSkillData(entry.slotId);
            ComboSkills.Add(combo);
        }
        combo?.AddSkill(new SkillData(entry.skill1, true, entry.cd, entry.beanCost));
    }

    private void RebuildSkillPageSlots()
    {
        SkillPageStruct.slots.Clear();
        foreach (var combo in ComboSkills)
            SkillPageStruct.slots.Add(new SkillSlotStruct(combo.SoltId, GetComboSkillId(combo.SoltId)));
    }
}

/// <summary>Configuration of the skill buttons for the scripted UI.</summary>
public record struct SkillPageStruct(SKILLPAGE_MODE mode, List<SkillSlotStruct> slots, List<SlotBindStruct> bindInfos);

/// <summary>A slot and its first skill.</summary>
public readonly record struct SkillSlotStruct(int slotId, int skillId);

/// <summary>Binds the buttons of the slots in bindList to the skill in sourceSlot. The UI scripts currently ignore these bindings.</summary>
public readonly record struct SlotBindStruct(int sourceSlot, List<int>? bindList);

/// <summary>The mode of a player's skill page. It is passed to the UI scripts, which currently ignore it.</summary>
public enum SKILLPAGE_MODE
{
    /// <summary>Each slot contains a single skill.</summary>
    Rookie = 1,
    /// <summary>Each slot can contain several skills, which are cast as a combo.</summary>
    Master = 2,
}
