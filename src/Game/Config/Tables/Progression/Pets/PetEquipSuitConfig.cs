using Frameward.Game.Config.Tables.Progression.Equipment;

namespace Frameward.Game.Config.Tables.Progression.Pets;

/// <summary>A set of pet equipment.</summary>
public sealed class PetEquipSuitConfig
{
    public int id;
    public Attr[]? attrs;

    /// <summary>The random effect (EquipRandConfig id) for wearing at least the given number of set items.</summary>
    public sealed class Attr
    {
        public int num;
        [RefersTo(typeof(EquipRandConfig))] public int id;
    }
}

public sealed class PetEquipSuitsConfig : KeyedTable<PetEquipSuitConfig>;
