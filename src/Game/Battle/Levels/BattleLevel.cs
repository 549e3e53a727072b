namespace Frameward.Game.Battle.Levels;

public partial class BattleLevel
{
    private BattleScene? m_CurScene;

    public BattleScene? GetCurScene() => m_CurScene;
    public LevelData? GetLevelData() => null;

    /// <summary>Switches to a room without any transition.</summary>
    public void EnterRoom(BattleScene scene)
    {
        var last = m_CurScene;
        last?.OnExit();
        m_CurScene = scene;
        scene.OnEnter(last);
    }
}

public enum ServerBuffAttachType
{
    None = 0,
    AllHero = 1,
    Boss = 2,
    EliteMonster = 3,
    AllMonster = 4,
}
