using Frameward.Game.Config.Tables.Units;

namespace Frameward.Game.Battle.Attributes;

/// <summary>Numbers the attributes of all kinds through, so that attribute sheets can be plain arrays.</summary>
public static class AttributeSlots
{
    public const int Count = 115;

    /// <summary>The one slot without an attribute: the extra ones skip a number.</summary>
    public const int Gap = Extra + 8;

    private const int High = 4, Element = 49, Extra = 64, Abnormal = 96, Angry = 109;

    // Where the members of each BATTLE_ATTR_TYPE begin; there is no type 0.
    private static ReadOnlySpan<byte> Starts => [0, 0, High, Element, Extra, Abnormal, Angry, Count];

    public static int Of(BATTLE_BASE_ATTR attribute) => (int)attribute;
    public static int Of(BATTLE_HIGH_ATTR attribute) => High + (int)attribute;
    public static int Of(BATTLE_ELEMENT_ATTR attribute) => Element + (int)attribute;
    public static int Of(BATTLE_EXTRA_ATTR attribute) => Extra + (int)attribute;
    public static int Of(BATTLE_ABNORMAL_ATTR attribute) => Abnormal + (int)attribute;
    public static int Of(BATTLE_ANGRY_ATTR attribute) => Angry + (int)attribute;

    /// <summary>The slot of an attribute, or -1 when there is none of that name.</summary>
    public static int Of(int main, int sub)
    {
        if ((uint)main > (int)BATTLE_ATTR_TYPE.Angry || sub < 0)
            return -1;
        int slot = Starts[main] + sub;
        return slot < Starts[main + 1] ? slot : -1;
    }

    public static int Of(CompositeKey key) => Of(key.mainType, key.subType);

    public static CompositeKey Key(int slot)
    {
        int main = 1;
        while (slot >= Starts[main + 1])
            main++;
        return new CompositeKey(main, slot - Starts[main]);
    }
}
