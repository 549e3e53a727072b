using Frameward.Game.Config.Tables.Progression.Equipment;

namespace Frameward.Game.Config.Tables.Progression.Appearance;

/// <summary>A cosmetic set.</summary>
public sealed class FashionSuitConfig
{
    public int id;
    public int isShow; // 1 = visible in battles
    public BasicAttr[]? basicAttrs;
    public SuitAttr[]? suitAttrs;

    /// <summary>The attributes granted for wearing at least <c>num</c> items of the set.</summary>
    public sealed class BasicAttr
    {
        public int num;
        [RefersTo(typeof(EquipAttrConfig))] public int attrId;
    }

    /// <summary>The bonus effect for wearing at least <c>num</c> items of the set.</summary>
    public sealed class SuitAttr
    {
        public int num;
        [RefersTo(typeof(EquipRandConfig))] public int attrId;
    }
}

public sealed class FashionSuitsConfig : KeyedTable<FashionSuitConfig>;
