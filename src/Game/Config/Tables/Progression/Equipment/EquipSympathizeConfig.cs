namespace Frameward.Game.Config.Tables.Progression.Equipment;

/// <summary>The bonus that equipment with this <c>resonatorId</c> grants at a certain resonance level.</summary>
public sealed class EquipSympathizeConfig
{
    public int resonatorId;
    public int level;
    [RefersTo(typeof(EquipAttrConfig))] public int[]? attrs;
    [RefersTo(typeof(EquipRandConfig))] public int[]? randAttrs;
}

public sealed class EquipSympathizesConfig : MultiKeyTable<EquipSympathizeConfig>
{
    public override void SetDbHeaders() => DbHeaders = ["resonatorId", "level"];

    public EquipSympathizeConfig? GetData(int resonatorId, int level) => Find(resonatorId, level);
}
