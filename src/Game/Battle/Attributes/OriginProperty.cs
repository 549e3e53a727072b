using Frameward.Game.Config.Tables.Units;

namespace Frameward.Game.Battle.Attributes;

/// <summary>What a unit's attributes start from, taken from its attribute record. No battle mode discounts it.</summary>
public sealed partial class OriginProperty
{
    private static readonly FFactor _zero = new(0, 1000);

    private readonly BattleAttribute _battleAttr;
    private readonly FFactor[] _values = new FFactor[AttributeSlots.Count];

    /// <summary>Without a record every attribute starts at 0.</summary>
    public OriginProperty(UnitAttrConfig? config, BattleAttribute ba)
    {
        _battleAttr = ba;
        if (config == null)
            Array.Fill(_values, _zero);
        else
            _initialValuesByConfig.GetValue(config, CreateInitialValues).CopyTo(_values, 0);
    }

    public FFactor GetValue(int slot) => _values[slot];

    /// <summary>Replaces a value without the consequences that an overlay has for the HP.</summary>
    public void SetValue(int slot, FFactor v)
    {
        _values[slot] = v;
        _battleAttr.RemoveCacheResult(slot);
    }

    public void OverlayFix(int slot, FFactor v)
    {
        SetValue(slot, _values[slot] + v);
        _battleAttr.AfterAttrChange(slot);
    }
}
