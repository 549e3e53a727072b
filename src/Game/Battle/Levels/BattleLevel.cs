namespace Frameward.Game.Battle.Levels;

public partial class BattleLevel
{
    private BattleScene? m_CurScene;

    public BattleScene? GetCurScene() => m_CurScene;
    public LevelData? GetLevelData() => null;

    /// <summary>Switches to a room without any transition.</summary>
    public void EnterRoom(BattleScene scene) => m_CurScene = scene;
}

public enum ServerBuffAttachType
{
    None = 0,
    AllHero = 1,
    Boss = 2,
    EliteMonster = 3,
    AllMonster = 4,
}
