using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Battle.Skills;

/// <summary>
/// The skills that a player has assigned to one slot, in combo order. The slot has four cells, and each skill occupies <c>useGridNum</c> of them.
/// </summary>
public sealed class ComboSkillData
{
    public int SoltId;
    public List<SkillData>? Skills;

    /// <summary>The number of free grid cells.</summary>
    public int SlotGrindNum = 4;

    public ComboSkillData()
    {
    }

    public ComboSkillData(int slotId)
    {
        SoltId = slotId;
        Skills = [];
    }

    public ComboSkillData(int slotId, int skillId) : this(slotId) => AddSkill(new SkillData(skillId));

    /// <summary>Adds a skill to the chain. Returns false if the chain does not have enough space left for it.</summary>
    public bool AddSkill(SkillData data)
    {
        if (data.GridNum > SlotGrindNum)
        {
            GameLog.LogErrorFormat("Slot: {0} can't add skill, left grid is {1}, add skill grid is {2}", SoltId, SlotGrindNum, data.GridNum);
            return false;
        }
        SlotGrindNum -= data.GridNum;
        (Skills ??= []).Add(data);
        return true;
    }

    public bool IsExistSkillId(int skillId) => Skills != null && Skills.Exists(skill => skill.ConfigId == skillId);

    /// <summary>Returns the skill id at the given index, or 0 if the entry is empty or does not exist.</summary>
    public int GetSkillIdByPhase(int phase) => Skills != null && (uint)phase < Skills.Count ? Skills[phase].ConfigId : 0;

    public int GetPhaseCount() => Skills?.Count(skill => skill.ConfigId != 0) ?? 0;
}

/// <summary>One skill in a slot's combo chain. Id 0 marks an empty entry.</summary>
public sealed class SkillData
{
    public int ConfigId;
    public int GridNum = 1;
    /// <summary>The base id (initialId), which all levels of the skill share.</summary>
    public int BaseId;

    /// <summary>Whether this is a tavern-mode skill. The cooldown of such a skill is <see cref="TavrenCD"/>, and each cast costs team energy.</summary>
    public bool IsTavrenSkill;
    public int TavrenCD; // in ms
    /// <summary>The number of energy charges that each cast costs. Each team collects energy charges during the battle.</summary>
    public int TavrenCostEnergyBean;

    public SkillData()
    {
    }

    public SkillData(int configId) => Reset(configId);

    public SkillData(int configId, bool isTavrenSkill, int cd, int costEnergyBean) : this(configId) =>
        (IsTavrenSkill, TavrenCD, TavrenCostEnergyBean) = (isTavrenSkill, cd, costEnergyBean);

    public void Reset(int configId)
    {
        ConfigId = configId;
        if (DataManager.GetContainer<SkillsConfig>().GetData(configId) is not { } config)
            return;
        GridNum = SkillCommonConfig.GetUseGridNum(config);
        BaseId = config.initialId;
    }
}
