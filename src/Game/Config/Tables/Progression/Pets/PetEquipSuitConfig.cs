using Frameward.Game.Config.Tables.Progression.Equipment;

namespace Frameward.Game.Config.Tables.Progression.Pets;

/// <summary>A set of pet equipment.</summary>
public sealed class PetEquipSuitConfig
{
    public int id;
    public Attr[]? attrs;

    /// <summary>The bonus effect (EquipRandConfig id) that the hero receives if the pets wear at least <c>num</c> items of the set.</summary>
    public sealed class Attr
    {
        public int num;
        [RefersTo(typeof(EquipRandConfig))] public int id;
    }
}

public sealed class PetEquipSuitsConfig : KeyedTable<PetEquipSuitConfig>;
