namespace Frameward.Game.Config.Tables.Progression.Equipment;

/// <summary>An equipment set.</summary>
public sealed class EquipSuitConfig
{
    public int id;
    public Attr[]? attrs;
    public bool suitChange; // pieces with equipSuitDecrease reduce the required number by one

    /// <summary>The bonus effect for wearing at least <c>num</c> items of the set.</summary>
    public sealed class Attr
    {
        public int num;
        [RefersTo(typeof(EquipRandConfig))] public int id;
    }
}

public sealed class EquipSuitsConfig : KeyedTable<EquipSuitConfig>;
