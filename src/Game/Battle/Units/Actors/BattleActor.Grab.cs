namespace Frameward.Game.Battle.Units;

// The grab that holds the actor.
public partial class BattleActor
{
    public const int NoGrabLevel = -1;

    private int m_GrabLevel = NoGrabLevel;

    /// <summary>The level of the grab that holds the actor.</summary>
    public int GrabLevel => m_GrabLevel;

    public void SetGrabLevel(int level) => m_GrabLevel = level;

    public bool CanBeGrabbed() => IsAlive() && StateController.CanBeGrab();

    /// <summary>Only a stronger grab takes the actor from another.</summary>
    public bool CanBeGrabbed(int grabLevel) => CanBeGrabbed() && m_GrabLevel < grabLevel;
}
