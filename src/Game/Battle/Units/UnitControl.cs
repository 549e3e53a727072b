namespace Frameward.Game.Battle.Units;

/// <summary>A part of a unit that does one thing for it and goes with it.</summary>
public abstract class UnitControl
{
    protected BattleUnit m_Owner = null!;

    protected UnitControl()
    {
    }

    protected UnitControl(BattleUnit owner)
    {
        m_Owner = owner;
        Reset();
    }

    public BattleUnit Owner => m_Owner;

    /// <summary>Called while the base class is being built: a control that fills its own fields does so here.</summary>
    public virtual void Reset()
    {
    }

    public virtual void Dispose() => m_Owner = null!;
}
