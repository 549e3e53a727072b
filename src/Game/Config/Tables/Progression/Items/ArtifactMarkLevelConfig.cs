using Frameward.Game.Config.Tables.Progression.Equipment;

namespace Frameward.Game.Config.Tables.Progression.Items;

/// <summary>A level of an artifact's mark.</summary>
public sealed class ArtifactMarkLevelConfig
{
    public int id;
    public int level;
    [RefersTo(typeof(EquipAttrConfig))] public int[]? attrs;
    [RefersTo(typeof(EquipRandConfig))] public int[]? rands;
    public Equity[]? equitys;
    public EquityCondition[]? equityConditions;

    /// <summary>Grants something to a slot of the equipment.</summary>
    public sealed class Equity
    {
        public int type; // 2 = grants to a slot
        public int id; // 1 cores, 2 enchantment, 3 jewel
        public int subType; // number of the slot
        public int count;
    }

    /// <summary>Which equipment takes the grants.</summary>
    public sealed class EquityCondition
    {
        public int type;
        public int id; // lowest equipLv
        public int subType; // lowest quality
        [RefersTo(typeof(EquipType))] public int count;
    }
}

public sealed class ArtifactMarkLevelsConfig : ListTable<ArtifactMarkLevelConfig>
{
    public override void SetDbHeaders() => DbHeaders = ["id", "level"];

    public ArtifactMarkLevelConfig? GetData(int id, int level) => Find(id, level);
}
