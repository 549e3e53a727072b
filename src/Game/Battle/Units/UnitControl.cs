namespace Frameward.Game.Battle.Units;

/// <summary>Base class of a unit's components. Each component handles one aspect of the unit, such as its timers.</summary>
public abstract class UnitControl
{
    protected BattleUnit m_Owner = null!;

    /// <summary>Creates a component that has no owner. Does not call Reset.</summary>
    protected UnitControl()
    {
    }

    protected UnitControl(BattleUnit owner)
    {
        m_Owner = owner;
        Reset();
    }

    public BattleUnit Owner => m_Owner;

    /// <summary>Initializes the fields of a derived class. Called by the base constructor, before the derived constructor runs.</summary>
    public virtual void Reset()
    {
    }

    public virtual void Dispose() => m_Owner = null!;
}
