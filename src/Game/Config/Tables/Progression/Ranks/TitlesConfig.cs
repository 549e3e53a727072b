namespace Frameward.Game.Config.Tables.Progression.Ranks;

/// <summary>A title of a soul partner.</summary>
public sealed class TitlesConfig
{
    public int level;
    public int[]? basicAttrs; // EquipAttrConfig
    public int[]? titleMainAttrs; // EquipRandConfig
}

public sealed class TitlessConfig : KeyedTable<TitlesConfig>
{
    public override void SetDbHeaders() => DbHeaders = ["level"];
}
