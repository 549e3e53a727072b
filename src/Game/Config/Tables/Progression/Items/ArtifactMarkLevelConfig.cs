using Frameward.Game.Config.Tables.Progression.Equipment;

namespace Frameward.Game.Config.Tables.Progression.Items;

/// <summary>The bonuses of an artifact mark at a certain level, and the enhancements whose quality requirement it removes.</summary>
public sealed class ArtifactMarkLevelConfig
{
    public int id;
    public int level;
    [RefersTo(typeof(EquipAttrConfig))] public int[]? attrs;
    [RefersTo(typeof(EquipRandConfig))] public int[]? rands;
    public Equity[]? equitys;
    public EquityCondition[]? equityConditions;

    /// <summary>Unlocks a feature for an equipment slot.</summary>
    public sealed class Equity
    {
        public int type; // 2 = unlocks a feature for a slot
        public int id; // 1 = cores, 2 = enchantment, 3 = jewel
        public int subType; // slot number
        public int count;
    }

    /// <summary>The equipment for which the mark removes the quality requirement: its type, minimum level and minimum quality.</summary>
    public sealed class EquityCondition
    {
        public int type;
        public int id; // minimum equipLv
        public int subType; // minimum quality
        [RefersTo(typeof(EquipType))] public int count;
    }
}

public sealed class ArtifactMarkLevelsConfig : ListTable<ArtifactMarkLevelConfig>
{
    public override void SetDbHeaders() => DbHeaders = ["id", "level"];

    public ArtifactMarkLevelConfig? GetData(int id, int level) => Find(id, level);
}
