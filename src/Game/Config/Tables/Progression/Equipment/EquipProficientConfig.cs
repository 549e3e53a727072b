namespace Frameward.Game.Config.Tables.Progression.Equipment;

/// <summary>The bonus for a job's proficiency with armour. Rows for other types of equipment have no effect.</summary>
public sealed class EquipProficientConfig
{
    public int jobId;
    public int level;
    [RefersTo(typeof(EQUIP_PROFICIENT_LEVEL))] public int type;
    public AttributeIncome[]? attributeIncomes;

    /// <summary>Assigns a bonus attribute set (an EquipAttrConfig id) to an equipment slot (an EquipType).</summary>
    public sealed class AttributeIncome
    {
        public int type;
        [RefersTo(typeof(EquipAttrConfig))] public int attribute;
    }
}

public sealed class EquipProficientsConfig : MultiKeyTable<EquipProficientConfig>
{
    public override void SetDbHeaders() => DbHeaders = ["jobId", "level", "type"];

    public EquipProficientConfig? GetData(int jobId, int level, EQUIP_PROFICIENT_LEVEL type) => Find(jobId, level, (int)type);
}
