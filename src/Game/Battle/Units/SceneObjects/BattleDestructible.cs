namespace Frameward.Game.Battle.Units.SceneObjects;

/// <summary>An object of the room that hits can break.</summary>
public partial class BattleDestructible : BattleUnit
{
    public DestructConfig? Config => null; // UNBUILT

    public void OnHit() { } // UNBUILT

    public override void Step(int delta)
    {
        if (IsAlive())
            base.Step(delta);
    }
}
