namespace Frameward.Game.Config.Tables.Progression.Equipment;

/// <summary>A set of equipment.</summary>
public sealed class EquipSuitConfig
{
    public int id;
    public Attr[]? attrs;
    public bool suitChange; // pieces with equipSuitDecrease can spare one

    /// <summary>The EquipRandConfig from a number of pieces on.</summary>
    public sealed class Attr
    {
        public int num;
        [RefersTo(typeof(EquipRandConfig))] public int id;
    }
}

public sealed class EquipSuitsConfig : KeyedTable<EquipSuitConfig>;
