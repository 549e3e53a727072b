using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Battle.Skills;

/// <summary>What a player has put on one skill button: its skills in the order of the chain, as many as fit into four grids.</summary>
public sealed class ComboSkillData
{
    public int SoltId;
    public List<SkillData>? Skills;

    /// <summary>The grids that are still free.</summary>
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

    /// <summary>Appends a skill if it fits.</summary>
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

    /// <summary>Counts empty entries too, unlike the phases of a slot.</summary>
    public int GetSkillIdByPhase(int phase) => Skills != null && (uint)phase < Skills.Count ? Skills[phase].ConfigId : 0;

    public int GetPhaseCount() => Skills?.Count(skill => skill.ConfigId != 0) ?? 0;
}

/// <summary>One skill of a button's chain; id 0 is an empty entry.</summary>
public sealed class SkillData
{
    public int ConfigId;
    public int GridNum = 1;
    public int BaseId;

    // Skills of the Tavren mode bring their own cooldown, in ms, and cost energy beans.
    public bool IsTavrenSkill;
    public int TavrenCD;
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
