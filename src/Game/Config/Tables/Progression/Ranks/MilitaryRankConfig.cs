namespace Frameward.Game.Config.Tables.Progression.Ranks;

/// <summary>A military rank.</summary>
public sealed class MilitaryRankConfig
{
    public int level;
    public int basicAttr; // EquipAttrConfig
    public int titleMainAttr; // EquipRandConfig
    public int score;
}

public sealed class MilitaryRanksConfig : KeyedTable<MilitaryRankConfig>
{
    public override void SetDbHeaders() => DbHeaders = ["level"];
}
