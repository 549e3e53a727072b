using System.Globalization;

namespace Frameward.Game.Config.Tables.Units;

/// <summary>Identifies an attribute by its type (BATTLE_ATTR_TYPE) and its index within that type.</summary>
public readonly record struct CompositeKey(int mainType, int subType)
{
    /// <summary>The key as a single number, for logs and hash codes. Not unique if subType is 1000 or more.</summary>
    public int Value => mainType * 1000 + subType;

    public override int GetHashCode() => Value;

    public override string ToString() => Value.ToString(CultureInfo.InvariantCulture);

    public static CompositeKey Get(int mainType, int subType) => new(mainType, subType);
    public static CompositeKey Get(BATTLE_ATTR_TYPE mainType, int subType) => new((int)mainType, subType);
    public static CompositeKey Get(BATTLE_ATTR_TYPE mainType, BATTLE_BASE_ATTR subType) => new((int)mainType, (int)subType);
    public static CompositeKey Get(BATTLE_ATTR_TYPE mainType, BATTLE_HIGH_ATTR subType) => new((int)mainType, (int)subType);
    public static CompositeKey Get(BATTLE_ATTR_TYPE mainType, BATTLE_ELEMENT_ATTR subType) => new((int)mainType, (int)subType);
    public static CompositeKey Get(BATTLE_ATTR_TYPE mainType, BATTLE_EXTRA_ATTR subType) => new((int)mainType, (int)subType);
    public static CompositeKey Get(BATTLE_ATTR_TYPE mainType, BATTLE_ANGRY_ATTR subType) => new((int)mainType, (int)subType);
    public static CompositeKey Get(BATTLE_ATTR_TYPE mainType, BATTLE_ABNORMAL_ATTR subType) => new((int)mainType, (int)subType);
}
