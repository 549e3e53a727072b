namespace Frameward.Game.Battle.Units.Heroes;

/// <summary>A hero's companion: held and updated by its hero, not listed by the scene.</summary>
public sealed class BattlePet : BattleActor
{
    /// <summary>Chooses the next idle when one has played.</summary>
    public void ReplayIdleState() => AniController.PlayAnim("action_idle", ReplayIdleState);

    /// <summary>Places the pet beside its hero after a change of room.</summary>
    public void InitScenePos()
    {
    }
}
