namespace Frameward.Game.Battle.Units;

/// <summary>A part of an actor that does one thing for it and goes with it.</summary>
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

    /// <summary>Called while the base class is being built: a control that fills its own fields does so here.</summary>
    public virtual void Reset()
    {
    }

    public virtual void Dispose() => m_Actor = null!;
}
