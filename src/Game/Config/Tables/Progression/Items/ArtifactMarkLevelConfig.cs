using Frameward.Game.Config.Tables.Progression.Equipment;

namespace Frameward.Game.Config.Tables.Progression.Items;

/// <summary>The bonuses of an artifact mark at a given level.</summary>
public sealed class ArtifactMarkLevelConfig
{
    public int id;
    public int level;
    [RefersTo(typeof(EquipAttrConfig))] public int[]? attrs;
    [RefersTo(typeof(EquipRandConfig))] public int[]? rands;
    public Equity[]? equitys;
    public EquityCondition[]? equityConditions;

    /// <summary>A perk that removes the quality requirement for one type of enhancement in one equipment slot.</summary>
    public sealed class Equity
    {
        public int type; // must be 2, other types have no effect
        public int id; // enhancement: 1 = cores, 2 = enchantment, 3 = jewel
        public int subType; // slot number
        public int count;
    }

    /// <summary>Determines which pieces of equipment receive the bonus defined by <see cref="Equity"/>.</summary>
    public sealed class EquityCondition
    {
        public int type;
        public int id; // minimum equipLv
        public int subType; // minimum quality
        [RefersTo(typeof(EquipType))] public int count;
    }
}

public sealed class ArtifactMarkLevelsConfig : MultiKeyTable<ArtifactMarkLevelConfig>
{
    public override void SetDbHeaders() => DbHeaders = ["id", "level"];

    public ArtifactMarkLevelConfig? GetData(int id, int level) => Find(id, level);
}
