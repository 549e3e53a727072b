namespace Frameward.Game.Battle.Units.Heroes;

public partial class BattleHero
{
    public BattleRegion? BattleDoor { get; private set; }
    public int StandDoorGlobalId { get; set; } = -1;
    public LevelScenePortalDirType StandDoorDir { get; set; } = LevelScenePortalDirType.None;

    private void ForgetSurroundings() => BattleDoor = null;
}
