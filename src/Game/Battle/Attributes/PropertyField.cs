using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Progression.Equipment;
using Frameward.Game.Config.Tables.Units;
using Frameward.Game.Shell.Pools;

namespace Frameward.Game.Battle.Attributes;

/// <summary>An attribute and an amount, used to add and remove attribute bonuses.</summary>
public sealed class PropertyField : IPoolable
{
    public CompositeKey key;
    public FFactor value;

    public void Set(CompositeKey k, FFactor v) => (key, value) = (k, v);
    public void Set(CompositeKey k, float v) => Set(k, FFactor.NewVFactorF(v, 1000));
    public void Set(BATTLE_ATTR_TYPE main, int sub, FFactor v) => Set(CompositeKey.Get(main, sub), v);
    public void Set(BATTLE_ATTR_TYPE main, int sub, float v) => Set(CompositeKey.Get(main, sub), v);
    public void Set(int main, int sub, FFactor v) => Set(CompositeKey.Get(main, sub), v);
    public void Set(int main, int sub, float v) => Set(CompositeKey.Get(main, sub), v);
    public void Set(int main, int sub, int v) => Set(CompositeKey.Get(main, sub), new FFactor(v * 1000L, 1000));

    public void SetValue(FFactor v) => value = v;
    public void Clear() => value = FFactor.zero;

    public void Overlay(float v) => value += FFactor.NewVFactorF(v, 1000);
    public void Overlay(int v) => value += new FFactor(v * 1000L, 1000);
    public void Overlay(FFactor v) => value += v;
    public void Discharge(int v) => value -= (long)v;
    public void Discharge(FFactor v) => value -= v;

    void IPoolable.OnPoolRelease() => Clear();

    /// <summary>Returns a pooled copy.</summary>
    public static PropertyField GetPropertyField(PropertyField pf) => Alloc(pf.key, pf.value);

    /// <summary>
    /// Returns a pooled <see cref="PropertyField"/> for the given bonus, or null if the bonus is invalid. FixNumAdd and AngryFixNumAdd bonuses to integer
    /// attributes are rounded down.
    /// </summary>
    public static PropertyField? GetPropertyField(int addType, int main, int sub, float value)
    {
        if (!CanCreateField(addType, main, sub, out bool isInteger))
            return null;
        return Alloc(CompositeKey.Get(main, sub), FFactor.NewVFactorF(isInteger ? MathF.Floor(value) : value, 1000));
    }

    /// <summary>
    /// Returns a pooled field for an attribute bonus, or null if the bonus is invalid. FixNumAdd and AngryFixNumAdd bonuses to integer attributes are rounded
    /// towards zero, not down.
    /// </summary>
    public static PropertyField? GetPropertyField(int addType, int main, int sub, FFactor value)
    {
        if (!CanCreateField(addType, main, sub, out bool isInteger))
            return null;
        return Alloc(CompositeKey.Get(main, sub), isInteger ? FFactor.NewVFactorF(value.integer, 1000) : value);
    }

    private static PropertyField Alloc(CompositeKey key, FFactor value)
    {
        var field = ObjectPool<PropertyField>.Alloc();
        field.Set(key, value);
        return field;
    }

    /// <summary>
    /// Returns whether the bonus is valid. Sets isInteger if the amount must be rounded, which only applies to FixNumAdd and AngryFixNumAdd bonuses.
    /// </summary>
    private static bool CanCreateField(int addType, int main, int sub, out bool isInteger)
    {
        isInteger = false;
        if (addType > (int)ATTR_OVERLAY_TYPE.AngryExtraFixNumAdd)
            return false;
        if ((ATTR_OVERLAY_TYPE)addType is not (ATTR_OVERLAY_TYPE.FixNumAdd or ATTR_OVERLAY_TYPE.AngryFixNumAdd))
            return true;
        if (DataManager.GetContainer<AttributeListingsConfig>().GetData(main, sub) is not { } listing)
            return false;
        isInteger = !listing.isRate;
        return true;
    }
}

/// <summary>A random attribute of an item. The value is its rolled strength, from 0 (weakest) to 1000 (strongest).</summary>
public readonly record struct PropertyEntry(int configId, int value);

/// <summary>An attribute bonus of an item.</summary>
public struct AttrAttribute(int mainType, int subType, FFactor value, int numType, bool isIntensify)
{
    public int mainType = mainType;
    public int subType = subType;
    public FFactor value = value;
    public int numType = numType; // ATTR_OVERLAY_TYPE
    /// <summary>Unused. Whether an enhancement has increased the value.</summary>
    public bool isIntensify = isIntensify;

    public void SetValue(FFactor value, bool isIntensify)
    {
        this.value = value;
        this.isIntensify = isIntensify;
    }
}

/// <summary>Creates pooled <see cref="PropertyField"/> objects from configuration entries.</summary>
public static class AttrEntryExtensions
{
    /// <summary>Creates a field from the entry, or returns null if the entry is invalid.</summary>
    public static PropertyField? CreateField(this AttrEntry entry) => PropertyField.GetPropertyField(entry.numType, entry.mainType, entry.subType, entry.value);

    /// <summary>Creates a field with the entry's attribute and the given amount, without rounding.</summary>
    public static PropertyField CreateField(this AttrEntry entry, FFactor amount)
    {
        var field = ObjectPool<PropertyField>.Alloc();
        field.Set(entry.mainType, entry.subType, amount);
        return field;
    }
}
