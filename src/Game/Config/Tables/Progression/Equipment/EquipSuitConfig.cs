namespace Frameward.Game.Config.Tables.Progression.Equipment;

/// <summary>An equipment set.</summary>
public sealed class EquipSuitConfig
{
    public int id;
    public Attr[]? attrs;
    public bool suitChange; // pieces with equipSuitDecrease reduce the required number by one

    /// <summary>A set bonus: the random effect (EquipRandConfig id) for at least <c>num</c> equipped items of the set.</summary>
    public sealed class Attr
    {
        public int num;
        [RefersTo(typeof(EquipRandConfig))] public int id;
    }
}

public sealed class EquipSuitsConfig : KeyedTable<EquipSuitConfig>;
