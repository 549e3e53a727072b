using Frameward.Game.Battle.Levels;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.View;
using Frameward.Game.Config;
using Frameward.Game.Shell.LuaHost;
using Frameward.Game.Shell.Resources;

namespace Frameward.Game.Battle.Scene;

/// <summary>A room and the objects that show it: a main one and, in rooms with two layers, a second.</summary>
public sealed class SceneEntity
{
    private bool isActive;

    public SceneEntity(LevelRoomData data)
    {
        Data = data;
        // These decide in which layer a monster lives, so they never wait for what is shown.
        SceneVisibleBuffTypes = GetBuffTypes(data.SceneData.SceneVisibleType);
        SubSceneVisibleBuffTypes = GetBuffTypes(data.SceneData.SubSceneVisibleType);

        SceneObj = LoadSceneObject(data.SceneData.ResPath);
        bool hasSecondLayer = !string.IsNullOrEmpty(data.SceneData.SubResPath);
        if (SceneObj != null && hasSecondLayer)
            SubSceneObj = LoadSceneObject(data.SceneData.SubResPath);
        Valid = (hasSecondLayer ? SubSceneObj : SceneObj) != null;
        Disable();
    }

    /// <summary>A room whose main object stands already.</summary>
    public SceneEntity(LevelRoomData data, SceneObject scenePrefab)
    {
        Data = data;
        SceneObj = scenePrefab;
        scenePrefab.Scale = data.SceneData.LocalScale;
        Valid = true;
    }

    public LevelRoomData Data { get; }
    public SceneObject? SceneObj { get; }
    public SceneObject? SubSceneObj { get; }

    /// <summary>All objects that the room names are there.</summary>
    public bool Valid { get; }

    /// <summary>Types of the buffs that put a monster into the first layer, and into the second.</summary>
    public List<int> SceneVisibleBuffTypes { get; } = [];

    public List<int> SubSceneVisibleBuffTypes { get; } = [];

    public void SetParent(SceneObject parent)
    {
        SceneObj?.SetParent(parent);
        SubSceneObj?.SetParent(parent);
    }

    public void Enable()
    {
        if (!isActive)
            ShowSceneObject(SceneObj, Data.SceneData.ResPath);
    }

    public void Disable()
    {
        SceneObj?.Active = false;
        SubSceneObj?.Active = false;
        isActive = false;
    }

    /// <summary>Shows the look of a layer.</summary>
    public void SetSceneVisible(LayerSceneTag sceneTag)
    {
        bool isSecondLayer = sceneTag >= LayerSceneTag.Layer2;
        (isSecondLayer ? SceneObj : SubSceneObj)?.Active = false;
        ShowSceneObject(isSecondLayer ? SubSceneObj : SceneObj, isSecondLayer ? Data.SceneData.SubResPath : Data.SceneData.ResPath);
        BattleView.Camera.ApplySceneLayerVisible(sceneTag);
        isActive = true;
    }

    /// <summary>The first one in the main object: the top of a scene file carries no components.</summary>
    public SceneRoot? GetSceneRoot()
    {
        var roots = new List<SceneRoot>();
        SceneObj?.GetAll(roots, includeChildren: true, includeInactive: true);
        return roots is [var first, ..] ? first : null;
    }

    public void Dispose()
    {
        SceneVisibleBuffTypes.Clear();
        SubSceneVisibleBuffTypes.Clear();
    }

    private static void ShowSceneObject(SceneObject? scene, string? path)
    {
        if (scene != null)
            scene.Active = true;
        else
            LogMissingPrefab(path);
    }

    private static void LogMissingPrefab(string? path) => GameLog.LogError("load scene prefab is null:" + path);

    /// <summary>The global constant of that name, a list of buff types.</summary>
    private static List<int> GetBuffTypes(string? name) =>
        !string.IsNullOrEmpty(name)
        && typeof(BattleGlobalConfig).GetField(name)?.GetValue(DataManager.GetContainer<BattleGlobalsConfig>().Global) is int[] types ? [.. types] : [];

    private SceneObject? LoadSceneObject(string? path)
    {
        if (ResourcesManager.Instance.LoadGameObject(path)?.Instantiate() is not { } scene)
        {
            LogMissingPrefab(path);
            return null;
        }
        scene.Position = Data.Position;
        scene.Scale = Data.SceneData.LocalScale;
        // In a file that does not set its scenery apart, all is scenery.
        (scene.Find("Obj") ?? scene).SetLayer(Layers.GetIndex(LayerDefine.LAYER_SCENE), true);
        if ((scene.Find("Obj/Effect") ?? scene.Find("Effect")) is { } effects && !GameLuaBridge.SceneEffectEnabled())
            effects.Active = false;
        return scene;
    }
}
