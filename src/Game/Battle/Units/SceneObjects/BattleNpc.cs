namespace Frameward.Game.Battle.Units.SceneObjects;

public partial class BattleNpc : BattleEntity
{
    public LevelNPCData NpcData { get; }
    public SceneObject? Root { get; private set; }
    public bool IsTipping { get; private set; }

    public bool OnTrigger(FVector3 pos) => false; // UNBUILT
    public bool CanInteractive() => true; // UNBUILT
    public void ShowTips() => IsTipping = true; // UNBUILT
    public void CloseTips() => IsTipping = false; // UNBUILT

    public BattleNpc(LevelNPCData npcData, SceneObject? root) => NpcData = npcData; // UNBUILT
}
