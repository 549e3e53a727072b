namespace Frameward.Game.Config.Tables.Progression.Equipment;

/// <summary>
/// The bonus that a hero gains from a piece of equipment at a certain resonance level. Equipment with the same <c>resonatorId</c> grants the same bonuses.
/// </summary>
public sealed class EquipSympathizeConfig
{
    public int resonatorId;
    public int level;
    [RefersTo(typeof(EquipAttrConfig))] public int[]? attrs;
    [RefersTo(typeof(EquipRandConfig))] public int[]? randAttrs;
}

public sealed class EquipSympathizesConfig : ListTable<EquipSympathizeConfig>
{
    public override void SetDbHeaders() => DbHeaders = ["resonatorId", "level"];

    public EquipSympathizeConfig? GetData(int resonatorId, int level) => Find(resonatorId, level);
}
