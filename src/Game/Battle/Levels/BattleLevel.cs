namespace Frameward.Game.Battle.Levels;

/// <summary>The running level of one battle: a chain of rooms, of which one is simulated.</summary>
public partial class BattleLevel
{
    private readonly LevelData? m_LevelData;
    private readonly List<BattleScene> m_SceneList = [];
    private BattleScene? m_CurScene;

    /// <summary>Builds a scene for every room.</summary>
    public BattleLevel(LevelData levelData)
    {
        m_LevelData = levelData;
        var root = new SceneObject("SceneRoot");
        root.Add<BattleDebugProperties>();
        foreach (var room in levelData.GetAllRooms())
        {
            var scene = new BattleScene(new SceneEntity(room));
            scene.InitNode(new SceneObject("Scene" + scene.ID, root));
            m_SceneList.Add(scene);
        }
    }

    /// <summary>A level without rooms of its own: whoever hands it a scene keeps that scene.</summary>
    public BattleLevel()
    {
    }

    // Buffs that the server gives to monsters; the second kind has an id of its own, and a count
    public List<int> ServerHeroBuffList { get; } = [];
    public List<int> ServerBossBuffList { get; } = [];
    public List<int> ServerEliteMonsterBuffList { get; } = [];
    public List<int> ServerAllMonsterBuffList { get; } = [];
    public List<(long uid, int buffId, int count)> UniServerHeroBuffList { get; } = [];
    public List<(long uid, int buffId, int count)> UniServerBossBuffList { get; } = [];
    public List<(long uid, int buffId, int count)> UniServerEliteMonsterBuffList { get; } = [];
    public List<(long uid, int buffId, int count)> UniServerAllMonsterBuffList { get; } = [];

    /// <summary>Begins to tell the server of the bosses' HP, in levels where it wants to know.</summary>
    public void CheckNeedUpBossHp() { } // UNBUILT

    public BattleScene? GetCurScene() => m_CurScene;
    public LevelData? GetLevelData() => m_LevelData;
    public BattleScene? GetSceneByID(int id) => m_SceneList.Find(scene => scene.ID == id);

    public void SetCurScene(int id)
    {
        if (GetSceneByID(id) is { } scene)
            EnterRoom(scene);
        else
            GameLog.LogErrorFormat("Scene not exist! id: {0}", id);
    }

    /// <summary>The buffs that the level's row gives every hero.</summary>
    public int[] HeroLevelBuffList { get; } = BattleMain.Instance.GetLevelConfig()?.levelHeroBuffIds ?? [];

    /// <summary>The party is on its way through a portal.</summary>
    public bool IsSceneTransfer { get; private set; }

    public void SceneTransfer(int globalId, SceneRegionConfig.TranferEffect? tranferEffect) => IsSceneTransfer = true; // UNBUILT

    /// <summary>Switches to a room without any transition.</summary>
    public void EnterRoom(BattleScene scene)
    {
        var last = m_CurScene;
        last?.OnExit();
        m_CurScene = scene;
        if (last != null)
            BattleView.Ornament.UpdateCurrentSceneProgress();
        m_LevelData?.SetCurRoomData(scene.ID);
        scene.OnEnter(last);
    }

    /// <summary>The room's entities first: its phase judges what they have done in this step.</summary>
    public void UpdateLogic(int delta)
    {
        m_CurScene?.UpdateLogic(delta);
        m_LevelData?.Update(delta);
    }

    public virtual void UpdateGraphic(int delta, float lerpValue) => m_CurScene?.UpdateGraphic(delta, lerpValue);

    public void Dispose()
    {
        m_LevelData?.Dispose();
        foreach (var scene in m_SceneList)
            scene.Dispose();
        m_SceneList.Clear();
        m_CurScene = null;
    }
}
