using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Scene;
using Frameward.Game.Battle.View;
using Frameward.Game.Config.Tables.Levels;

namespace Frameward.Game.Battle.Levels;

/// <summary>The level of the current battle. It consists of one or more rooms, but only the current room is simulated.</summary>
public partial class BattleLevel
{
    private readonly LevelData? m_LevelData;
    private readonly List<BattleScene> m_SceneList = [];
    private BattleScene? m_CurScene;

    /// <summary>Creates the level and a scene for each of its rooms.</summary>
    public BattleLevel(LevelConfig? config, LevelData levelData)
    {
        m_LevelData = levelData;
        HeroLevelBuffList.AddRange(config?.levelHeroBuffIds ?? []);
        InitServerBuffLists(levelData);

        var root = new SceneObject("SceneRoot");
        root.Add<BattleDebugProperties>();
        foreach (var room in levelData.GetAllRooms())
        {
            var scene = new BattleScene(new SceneEntity(room));
            scene.InitNode(new SceneObject("Scene" + scene.ID, root));
            m_SceneList.Add(scene);
        }
        if (m_SceneList.Count == 0)
            GameLog.LogErrorFormat("LevelRoom is empty! levelId: {0}", config?.id);
    }

    /// <summary>
    /// Used only by tests. Creates a level without rooms. The caller must pass a scene to <see cref="EnterRoom"/>, and dispose that scene after the battle.
    /// </summary>
    public BattleLevel()
    {
    }

    /// <summary>Buffs from the level config that are added to every hero.</summary>
    public List<int> HeroLevelBuffList { get; } = [];

    public BattleScene? GetCurScene() => m_CurScene;
    public LevelData? GetLevelData() => m_LevelData;

    public BattleScene? GetSceneByID(int id)
    {
        foreach (var scene in m_SceneList)
            if (scene.ID == id)
                return scene;
        return null;
    }

    /// <summary>Runs a logic step. The scene is updated first, because phase conditions depend on its new state.</summary>
    public void UpdateLogic(int delta)
    {
        m_CurScene?.UpdateLogic(delta);
        m_LevelData?.Update(delta);
    }

    public virtual void UpdateGraphic(int delta, float lerpValue) => m_CurScene?.UpdateGraphic(delta, lerpValue);

    public void Dispose()
    {
        BTimerManager.Instance.Destroy(BossHpReportTimerName);
        m_LevelData?.Dispose();
        foreach (var scene in m_SceneList)
            scene.Dispose();
        m_SceneList.Clear();
        GameUtil.ClearSceneLightmap();
        m_CurScene = null;
    }
}
