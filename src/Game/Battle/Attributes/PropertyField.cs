using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Progression.Equipment;
using Frameward.Game.Config.Tables.Units;
using Frameward.Game.Shell.Pools;

namespace Frameward.Game.Battle.Attributes;

/// <summary>One attribute and an amount of it: what attribute sources hand to a sheet and take back.</summary>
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

    /// <summary>A pooled copy.</summary>
    public static PropertyField GetPropertyField(PropertyField pf) => Alloc(pf.key, pf.value);

    /// <summary>
    /// A pooled field for one kind of addition, an ATTR_OVERLAY_TYPE. Null for an unknown kind or, where whole numbers are
    /// added, an unknown attribute: the caller skips it. An attribute of whole numbers gets the value rounded down.
    /// </summary>
    public static PropertyField? GetPropertyField(int addType, int main, int sub, float value)
    {
        if (!CanCreateField(addType, main, sub, out bool isInteger))
            return null;
        return Alloc(CompositeKey.Get(main, sub), FFactor.NewVFactorF(isInteger ? MathF.Floor(value) : value, 1000));
    }

    /// <summary>The same, but whole numbers are cut off towards zero.</summary>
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

/// <summary>An attribute row and an amount, as equipment keeps its rates.</summary>
public readonly record struct PropertyEntry(int configId, int value);

/// <summary>An attribute of a piece of equipment, and the way in which it counts.</summary>
public struct AttrAttribute(int mainType, int subType, FFactor value, int numType, bool isIntensify)
{
    public int mainType = mainType;
    public int subType = subType;
    public FFactor value = value;
    public int numType = numType; // ATTR_OVERLAY_TYPE
    public bool isIntensify = isIntensify;

    public void SetValue(FFactor value, bool isIntensify)
    {
        this.value = value;
        this.isIntensify = isIntensify;
    }
}

/// <summary>Turns the entries of tables into pooled fields.</summary>
public static class AttrEntryExtensions
{
    /// <summary>Null where <see cref="PropertyField.GetPropertyField(int, int, int, float)"/> makes none.</summary>
    public static PropertyField? CreateField(this AttrEntry entry) => PropertyField.GetPropertyField(entry.numType, entry.mainType, entry.subType, entry.value);

    /// <summary>The entry's attribute with a computed amount, which is not rounded to a whole number.</summary>
    public static PropertyField CreateField(this AttrEntry entry, FFactor amount)
    {
        var field = ObjectPool<PropertyField>.Alloc();
        field.Set(entry.mainType, entry.subType, amount);
        return field;
    }
}
