namespace Frameward.Game.Battle.Units;

// What keeps the actor from being juggled, kept down or burst down without relief, and the grab that holds it.
public partial class BattleActor
{
    private const int NoGrab = -1;

    private int m_GrabLevel = NoGrab;

    public ProtectType ProtectType { get; protected set; }

    /// <summary>The level of the grab that holds the actor, -1 when none does.</summary>
    public int GrabLevel => m_GrabLevel;

    public void SetGrabLevel(int level) => m_GrabLevel = level;

    public bool CanBeGrabbed() => IsAlive() && StateController.CanBeGrab();

    /// <summary>Only a stronger grab takes the actor from another.</summary>
    public bool CanBeGrabbed(int grabLevel) => CanBeGrabbed() && m_GrabLevel < grabLevel;

    public virtual void InitProtectCheck()
    {
    }

    public virtual void ProtectCheck(int delta)
    {
    }

    public virtual void ClearLyingProtect()
    {
    }

    public virtual void ClearUpProtect()
    {
    }

    /// <summary>A hurt actor can no longer act, or can again.</summary>
    public virtual void SetHurtHard(bool isHard)
    {
    }

    public void ClearStandProtect()
    {
    }

    public void ClearHpProtect()
    {
    }

    public void ClearHardProtect()
    {
    }

    public virtual BattleActor? GetHatredBySortIndex(int index) => null;

    public virtual void AddHatred(BattleActor hatred, FFactor value)
    {
    }

    public virtual void CheckTriggers()
    {
    }
}
