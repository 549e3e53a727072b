using Frameward.Game.Battle.Levels;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.View;
using Frameward.Game.Config;
using Frameward.Game.Shell.LuaHost;
using Frameward.Game.Shell.Resources;

namespace Frameward.Game.Battle.Scene;

/// <summary>A room and the scene object that displays it. Rooms with two scene layers have a second scene object.</summary>
public sealed class SceneEntity
{
    /// <summary>Whether SetSceneVisible has already set the visibility of the scene objects. If so, Enable does nothing.</summary>
    private bool isActive;

    public SceneEntity(LevelRoomData data)
    {
        Data = data;
        // Buffs of these types determine the scene layer on which a monster fights, so headless battles need them too.
        SceneVisibleBuffTypes = ReadBuffTypesFromGlobalConfig(data.SceneData.SceneVisibleType);
        SubSceneVisibleBuffTypes = ReadBuffTypesFromGlobalConfig(data.SceneData.SubSceneVisibleType);

        SceneObj = LoadSceneObject(data.SceneData.ResPath);
        bool hasSecondLayer = !string.IsNullOrEmpty(data.SceneData.SubResPath);
        if (SceneObj != null && hasSecondLayer)
            SubSceneObj = LoadSceneObject(data.SceneData.SubResPath);
        Valid = (hasSecondLayer ? SubSceneObj : SceneObj) != null;
        Disable();
    }

    /// <summary>Creates the entity from an existing scene object.</summary>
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

    /// <summary>Whether all scene objects of the room were loaded.</summary>
    public bool Valid { get; }

    /// <summary>Monsters that spawn with a buff of one of these types are placed in <see cref="LayerSceneTag.Layer1"/>.</summary>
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

    /// <summary>Shows the scene object of the given layer, hides the other one, and applies the layer's post-processing to the camera.</summary>
    public void SetSceneVisible(LayerSceneTag sceneTag)
    {
        bool isSecondLayer = sceneTag >= LayerSceneTag.Layer2;
        (isSecondLayer ? SceneObj : SubSceneObj)?.Active = false;
        ShowSceneObject(isSecondLayer ? SubSceneObj : SceneObj, isSecondLayer ? Data.SceneData.SubResPath : Data.SceneData.ResPath);
        Data.Own?.ApplyFogSetting();
        BattleView.Camera.ApplySceneLayerVisible(sceneTag);
        isActive = true;
    }

    /// <summary>Returns the first SceneRoot component in the main scene object or its children, or null if there is none.</summary>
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

    /// <summary>Reads the buff types from the global config field with the given name.</summary>
    private static List<int> ReadBuffTypesFromGlobalConfig(string? name) =>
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
        // The node "Obj" contains the scenery. Without this node, the whole scene counts as scenery.
        (scene.Find("Obj") ?? scene).SetLayer(Layers.GetOrAddIndex(LayerDefine.LAYER_SCENE), true);
        if ((scene.Find("Obj/Effect") ?? scene.Find("Effect")) is { } effects && !GameLuaBridge.SceneEffectEnabled())
            effects.Active = false;
        return scene;
    }
}
