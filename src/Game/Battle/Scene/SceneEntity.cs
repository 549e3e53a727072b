namespace Frameward.Game.Battle.Scene;

/// <summary>A room and the objects that show it: a main one and, in rooms with two layers, a second.</summary>
public sealed class SceneEntity
{
    private bool isActive;

    public SceneEntity(LevelRoomData data)
    {
        Data = data;
        // These decide in which layer a monster lives, so they never wait for what is shown.
        SceneVisibleBuffTypes = BuffTypes(data.SceneData.SceneVisibleType);
        SubSceneVisibleBuffTypes = BuffTypes(data.SceneData.SubSceneVisibleType);

        SceneObj = Load(data.SceneData.ResPath);
        if (!string.IsNullOrEmpty(data.SceneData.SubResPath))
            SubSceneObj = Load(data.SceneData.SubResPath);
        Disable();
    }

    /// <summary>A room whose main object stands already.</summary>
    public SceneEntity(LevelRoomData data, SceneObject scenePrefab)
    {
        Data = data;
        SceneObj = scenePrefab;
        scenePrefab.Scale = data.SceneData.LocalScale;
    }

    public LevelRoomData Data { get; }
    public SceneObject? SceneObj { get; }
    public SceneObject? SubSceneObj { get; }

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
            Show(SceneObj, true);
    }

    public void Disable()
    {
        Show(SceneObj, false);
        Show(SubSceneObj, false);
        isActive = false;
    }

    /// <summary>Shows the look of a layer.</summary>
    public void SetSceneVisible(LayerSceneTag sceneTag)
    {
        bool second = sceneTag >= LayerSceneTag.Layer2;
        Show(SceneObj, !second);
        Show(SubSceneObj, second);
        BattleView.Camera.ApplySceneLayerVisible(sceneTag);
        isActive = true;
    }

    public SceneRoot? GetSceneRoot() => SceneObj?.Get<SceneRoot>();

    public void Dispose()
    {
        SceneVisibleBuffTypes.Clear();
        SubSceneVisibleBuffTypes.Clear();
    }

    private static void Show(SceneObject? scene, bool isShown)
    {
        if (scene != null)
            scene.Active = isShown;
    }

    /// <summary>The global constant of that name, a list of buff types.</summary>
    private static List<int> BuffTypes(string? name) =>
        !string.IsNullOrEmpty(name)
        && typeof(BattleGlobalConfig).GetField(name)?.GetValue(DataManager.GetContainer<BattleGlobalsConfig>().Global) is int[] types ? [.. types] : [];

    private SceneObject? Load(string? path)
    {
        if (ResourcesManager.Instance.LoadGameObject(path)?.Make() is not { } scene)
        {
            GameLog.LogError("load scene prefab is null:" + path);
            return null;
        }
        scene.At = Data.Position;
        scene.Scale = Data.SceneData.LocalScale;
        scene.Find("Obj")?.SetLayer(Layers.Number(LayerDefine.LAYER_SCENE), true);
        return scene;
    }
}
