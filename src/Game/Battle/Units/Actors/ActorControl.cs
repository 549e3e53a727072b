namespace Frameward.Game.Battle.Units;

/// <summary>Base class of an actor's components. Each component handles one aspect of the actor, such as its skills.</summary>
public abstract class ActorControl : IDispose
{
    protected BattleActor m_Actor = null!;

    protected ActorControl()
    {
    }

    protected ActorControl(BattleActor actor)
    {
        m_Actor = actor;
        Reset();
    }

    public BattleActor Actor => m_Actor;

    /// <summary>Sets this component to its initial state. The base constructor calls this method before the constructors of derived classes run.</summary>
    public virtual void Reset()
    {
    }

    public virtual void Dispose() => m_Actor = null!;
}
