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

    /// <summary>Called by the constructor of this class. Derived classes initialize their fields here, because their constructors have not run yet.</summary>
    public virtual void Reset()
    {
    }

    public virtual void Dispose() => m_Actor = null!;
}
