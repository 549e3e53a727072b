namespace Frameward.Game.Battle.Units.SceneObjects;

/// <summary>Loot that lies in the room until it is picked up.</summary>
public partial class BattleDrop : BattleEntity
{
    public override void Step(int delta)
    {
        if (IsAlive())
            OnUpdate();
    }

    public void OnUpdate()
    {
    }

    public bool OnTrigger(Vec3 pos) => false; // UNBUILT
    public void PickUp() { } // UNBUILT
    public void PlayFlayEffectToFixBox() { } // UNBUILT
}
