namespace Frameward.Game.Battle.Units;

// Grab level of an actor.
public partial class BattleActor
{
    public const int NoGrabLevel = -1;

    private int m_GrabLevel = NoGrabLevel;

    /// <summary>Level of the grab that holds the actor.</summary>
    public int GrabLevel => m_GrabLevel;

    public void SetGrabLevel(int level) => m_GrabLevel = level;

    public bool CanBeGrabbed() => IsAlive() && StateController.CanBeGrab();

    /// <summary>Returns whether a grab of the given level can succeed. If the actor is already grabbed, the new grab must have a higher level.</summary>
    public bool CanBeGrabbed(int grabLevel) => CanBeGrabbed() && m_GrabLevel < grabLevel;
}
