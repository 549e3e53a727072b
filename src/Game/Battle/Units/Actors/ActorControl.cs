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

    /// <summary>Initializes the fields of a derived class. Called by the base constructor, before the derived constructor runs.</summary>
    public virtual void Reset()
    {
    }

    public virtual void Dispose() => m_Actor = null!;
}
