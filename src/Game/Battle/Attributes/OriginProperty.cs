using Frameward.Game.Config.Tables.Units;

namespace Frameward.Game.Battle.Attributes;

/// <summary>The base values of a unit's attributes, from the unit attribute table. They are not scaled for the battle mode.</summary>
public sealed partial class OriginProperty
{
    private static readonly FFactor _zeroWithDenominator1000 = new(0, 1000);

    private readonly BattleAttribute _battleAttr;
    private readonly FFactor[] _values = new FFactor[AttributeSlots.Count];

    /// <summary>Creates the base values. If config is null, all attributes start at 0.</summary>
    public OriginProperty(UnitAttrConfig? config, BattleAttribute ba)
    {
        _battleAttr = ba;
        if (config == null)
            Array.Fill(_values, _zeroWithDenominator1000);
        else
            _initialValuesByConfig.GetValue(config, CreateInitialValues).CopyTo(_values, 0);
    }

    public FFactor GetValue(int slot) => _values[slot];

    /// <summary>Sets a base value without adjusting the HP.</summary>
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
