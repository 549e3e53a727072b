using Frameward.Game.Config.Tables.Progression.Equipment;

namespace Frameward.Game.Config.Tables.Progression.Appearance;

/// <summary>A set of fashion.</summary>
public sealed class FashionSuitConfig
{
    public int id;
    public int isShow; // 1 = shown in battle
    public BasicAttr[]? basicAttrs;
    public SuitAttr[]? suitAttrs;

    /// <summary>The EquipAttrConfig from a number of pieces on.</summary>
    public sealed class BasicAttr
    {
        public int num;
        [RefersTo(typeof(EquipAttrConfig))] public int attrId;
    }

    /// <summary>The EquipRandConfig from a number of pieces on.</summary>
    public sealed class SuitAttr
    {
        public int num;
        [RefersTo(typeof(EquipRandConfig))] public int attrId;
    }
}

public sealed class FashionSuitsConfig : KeyedTable<FashionSuitConfig>;
