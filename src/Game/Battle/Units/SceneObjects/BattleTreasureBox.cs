namespace Frameward.Game.Battle.Units.SceneObjects;

public partial class BattleTreasureBox : BattleEntity
{
    public bool IsTipping { get; private set; }

    public bool OnTrigger(FVector3 pos) => false; // UNBUILT
    public void ShowTips() => IsTipping = true; // UNBUILT
    public void CloseTips() => IsTipping = false; // UNBUILT

    public void SetScene(BattleScene scene) { } // UNBUILT
    public void Create(LevelTreasureBoxData data, SceneObject? root) { } // UNBUILT
}
