namespace Frameward.Game.Battle.Attributes;

/// <summary>What a unit's attributes start from, taken from its attribute record. No battle mode discounts it.</summary>
public sealed partial class OriginProperty
{
    private static readonly FFactor s_None = new(0, 1000);

    private readonly BattleAttribute m_BattleAttr;
    private readonly FFactor[] m_Values = new FFactor[AttributeSlots.Count];

    /// <summary>Without a record every attribute starts at 0.</summary>
    public OriginProperty(UnitAttrConfig? config, BattleAttribute ba)
    {
        m_BattleAttr = ba;
        if (config == null) Array.Fill(m_Values, s_None);
        else s_Seeds.GetValue(config, Seeds).CopyTo(m_Values, 0);
    }

    public FFactor GetValue(int slot) => m_Values[slot];

    /// <summary>Replaces a value without the consequences that an overlay has for the HP.</summary>
    public void SetValue(int slot, FFactor v)
    {
        m_Values[slot] = v;
        m_BattleAttr.RemoveCacheResult(slot);
    }

    public void OverlayFix(int slot, FFactor v)
    {
        SetValue(slot, m_Values[slot] + v);
        m_BattleAttr.AfterAttrChange(slot);
    }
}
