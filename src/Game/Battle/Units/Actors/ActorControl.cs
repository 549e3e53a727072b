namespace Frameward.Game.Battle.Units;

/// <summary>Base class of an actor's components. Each component handles one aspect of the actor, such as its skills.</summary>
public abstract class ActorControl : IDispose
{
    protected BattleActor m_Actor = null!;

    /// <summary>Unused.</summary>
    protected ActorControl()
    {
    }

    protected ActorControl(BattleActor actor)
    {
        m_Actor = actor;
        Reset();
    }

    public BattleActor Actor => m_Actor;

    /// <summary>
    /// Sets this component to its initial state. Called by the base constructor, before the constructors of derived classes run, but not when the actor is
    /// revived.
    /// </summary>
    public virtual void Reset()
    {
    }

    public virtual void Dispose() => m_Actor = null!;
}
