using Frameward.Game.Config.Tables.Progression.Equipment;

namespace Frameward.Game.Config.Tables.Progression.Ranks;

public sealed class MilitaryRankConfig
{
    public int level;
    [RefersTo(typeof(EquipAttrConfig))] public int basicAttr;
    [RefersTo(typeof(EquipRandConfig))] public int titleMainAttr;
    public int score;
}

public sealed class MilitaryRanksConfig : KeyedTable<MilitaryRankConfig>
{
    public override void SetDbHeaders() => DbHeaders = ["level"];
}
