using Frameward.Game.Config.Tables.Units;

namespace Frameward.Game.Battle.Attributes;

/// <summary>Assigns an index to every attribute, so that attribute values can be stored in arrays.</summary>
public static class AttributeSlots
{
    public const int Count = 115;

    /// <summary>Unused: BATTLE_EXTRA_ATTR has no member with the value 8.</summary>
    public const int UnusedSlot = FirstExtraAttrSlot + 8;

    private const int FirstHighAttrSlot = 4, FirstElementAttrSlot = 49, FirstExtraAttrSlot = 64, FirstAbnormalAttrSlot = 96, FirstRageAttrSlot = 109;

    // The first slot of each BATTLE_ATTR_TYPE. There is no type 0.
    private static ReadOnlySpan<byte> FirstSlotByType =>
        [0, 0, FirstHighAttrSlot, FirstElementAttrSlot, FirstExtraAttrSlot, FirstAbnormalAttrSlot, FirstRageAttrSlot, Count];

    public static int GetSlot(BATTLE_BASE_ATTR attribute) => (int)attribute;
    public static int GetSlot(BATTLE_HIGH_ATTR attribute) => FirstHighAttrSlot + (int)attribute;
    public static int GetSlot(BATTLE_ELEMENT_ATTR attribute) => FirstElementAttrSlot + (int)attribute;
    public static int GetSlot(BATTLE_EXTRA_ATTR attribute) => FirstExtraAttrSlot + (int)attribute;
    public static int GetSlot(BATTLE_ABNORMAL_ATTR attribute) => FirstAbnormalAttrSlot + (int)attribute;
    public static int GetSlot(BATTLE_ANGRY_ATTR attribute) => FirstRageAttrSlot + (int)attribute;

    /// <summary>Returns the slot of an attribute, or -1 if the attribute does not exist.</summary>
    public static int GetSlot(int main, int sub)
    {
        if ((uint)main > (int)BATTLE_ATTR_TYPE.Angry || sub < 0)
            return -1;
        int slot = FirstSlotByType[main] + sub;
        return slot < FirstSlotByType[main + 1] ? slot : -1;
    }

    public static int GetSlot(CompositeKey key) => GetSlot(key.mainType, key.subType);

    public static CompositeKey GetKey(int slot)
    {
        int main = 1;
        while (slot >= FirstSlotByType[main + 1])
            main++;
        return new CompositeKey(main, slot - FirstSlotByType[main]);
    }
}
