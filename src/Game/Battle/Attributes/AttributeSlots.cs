using Frameward.Game.Config.Tables.Units;

namespace Frameward.Game.Battle.Attributes;

/// <summary>Assigns an index to every attribute, so that attribute values can be stored in arrays.</summary>
public static class AttributeSlots
{
    public const int Count = 115;

    /// <summary>An index without an attribute, because the extra attributes skip a number.</summary>
    public const int UnusedSlot = ExtraStart + 8;

    private const int HighStart = 4, ElementStart = 49, ExtraStart = 64, AbnormalStart = 96, AngryStart = 109;

    // The first slot of each BATTLE_ATTR_TYPE. There is no type 0.
    private static ReadOnlySpan<byte> StartsByType => [0, 0, HighStart, ElementStart, ExtraStart, AbnormalStart, AngryStart, Count];

    public static int GetSlot(BATTLE_BASE_ATTR attribute) => (int)attribute;
    public static int GetSlot(BATTLE_HIGH_ATTR attribute) => HighStart + (int)attribute;
    public static int GetSlot(BATTLE_ELEMENT_ATTR attribute) => ElementStart + (int)attribute;
    public static int GetSlot(BATTLE_EXTRA_ATTR attribute) => ExtraStart + (int)attribute;
    public static int GetSlot(BATTLE_ABNORMAL_ATTR attribute) => AbnormalStart + (int)attribute;
    public static int GetSlot(BATTLE_ANGRY_ATTR attribute) => AngryStart + (int)attribute;

    /// <summary>Returns the slot of an attribute, or -1 if the attribute does not exist.</summary>
    public static int GetSlot(int main, int sub)
    {
        if ((uint)main > (int)BATTLE_ATTR_TYPE.Angry || sub < 0)
            return -1;
        int slot = StartsByType[main] + sub;
        return slot < StartsByType[main + 1] ? slot : -1;
    }

    public static int GetSlot(CompositeKey key) => GetSlot(key.mainType, key.subType);

    public static CompositeKey GetKey(int slot)
    {
        int main = 1;
        while (slot >= StartsByType[main + 1])
            main++;
        return new CompositeKey(main, slot - StartsByType[main]);
    }
}
