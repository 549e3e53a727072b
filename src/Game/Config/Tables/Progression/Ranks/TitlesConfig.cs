using Frameward.Game.Config.Tables.Progression.Equipment;

namespace Frameward.Game.Config.Tables.Progression.Ranks;

/// <summary>A title of a soul partner.</summary>
public sealed class TitlesConfig
{
    public int level;
    [RefersTo(typeof(EquipAttrConfig))] public int[]? basicAttrs;
    [RefersTo(typeof(EquipRandConfig))] public int[]? titleMainAttrs;
}

public sealed class TitlessConfig : KeyedTable<TitlesConfig>
{
    public override void SetDbHeaders() => DbHeaders = ["level"];
}
