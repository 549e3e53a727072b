namespace Frameward.Engine;

/// <summary>Provides access to the current scene and its objects, and loads other scenes.</summary>
[ScriptAccessible]
public static class World
{
    private static readonly List<SceneObject> _taggedObjects = [];
    private static List<object> _destroyQueue = [], _destroying = [];
    private static SceneLoadRequest? _nextScene;

    /// <summary>The name of the current scene, or an empty string before the first scene.</summary>
    public static string SceneName { get; private set; } = "";

    /// <summary>Raised after the scene has changed, with the names of the old and the new scene.</summary>
    public static event Action<string, string>? SceneChanged;

    public static IReadOnlyList<SceneObject> Roots => RootList;

    /// <summary>The sky, fog and lighting of the current scene.</summary>
    public static SceneEnvironment Environment { get; private set; } = new();

    /// <summary>The first enabled camera whose object has the tag "MainCamera".</summary>
    public static Camera? MainCamera
    {
        get
        {
            foreach (SceneObject o in _taggedObjects)
            {
                if (o.Tag == "MainCamera" && o.Get<Camera>() is { EnabledInScene: true } camera)
                    return camera;
            }
            return null;
        }
    }

    internal static List<SceneObject> RootList { get; } = [];

    /// <summary>Replaces the current scene in the next frame. Root objects with <see cref="SceneObject.KeepOnSceneChange"/> are kept.</summary>
    public static void Load(string scene) => _nextScene = new SceneLoadRequest(scene);

    /// <summary>Loads a scene in the next frame. The scene change waits until <see cref="SceneLoadRequest.AllowSceneActivation"/> is true.</summary>
    public static SceneLoadRequest LoadAsync(string scene) =>
        _nextScene = new SceneLoadRequest(scene, new(() => Assets.LoadReferencedAsset<Prefab>(SceneLoadRequest.GetScenePath(scene))));

    /// <summary>Finds an active object by its full path, such as "UI/UIRoot".</summary>
    public static SceneObject? Find(string path) => SceneObject.Find(RootList, path, includeInactive: false);

    /// <summary>Returns the first active object with the given tag.</summary>
    public static SceneObject? FindByTag(string tag)
    {
        foreach (SceneObject o in _taggedObjects)
        {
            if (o.ActiveInScene && o.Tag == tag)
                return o;
        }
        return null;
    }

    /// <summary>Returns the first component of type T in the scene. Inactive components are included.</summary>
    public static T? FindComponent<T>() where T : class
    {
        var found = new List<T>();
        foreach (SceneObject root in RootList)
        {
            root.CollectComponents(found, includeChildren: true, includeInactive: true);
            if (found.Count > 0)
                return found[0];
        }
        return null;
    }

    public static Component? FindComponent(Type type) => RootList.SelectMany(root => root.GetAll(type, includeChildren: true, includeInactive: true))
        .FirstOrDefault();

    internal static void UpdateTagRegistration(SceneObject o)
    {
        _taggedObjects.Remove(o);
        if (o.Tag != "")
            _taggedObjects.Add(o);
    }

    internal static void QueueDestroy(object objectOrComponent) => _destroyQueue.Add(objectOrComponent);

    /// <summary>Destroys all objects and components for which <c>Destroy</c> was called.</summary>
    internal static void ProcessDestroyQueue()
    {
        if (_destroyQueue.Count > 0)
        {
            (_destroyQueue, _destroying) = (_destroying, _destroyQueue);
            foreach (object target in _destroying)
            {
                if (target is SceneObject o)
                    o.DestroyNow();
                else
                    ((Component)target).DestroyNow();
            }
            _destroying.Clear();
        }
        ComponentEvents.RemoveDestroyedComponents();
    }

    internal static void RemoveFromTaggedObjects(SceneObject o)
    {
        if (o.Tag != "")
            _taggedObjects.Remove(o);
    }

    /// <summary>Switches to the requested scene if it is ready.</summary>
    internal static void ChangeSceneIfReady()
    {
        if (_nextScene is not { IsReady: true } request)
            return;
        _nextScene = null;
        string previousScene = SceneName;
        foreach (SceneObject root in new SnapshotEnumerator<SceneObject>(RootList))
        {
            if (!root.KeepOnSceneChange)
                root.DestroyNow();
        }
        Environment = new SceneEnvironment();
        SceneName = request.Name;
        try
        {
            request.InstantiateScene();
        }
        catch (Exception e)
        {
            Log.Exception(e, $"Scene {SceneName}");
        }
        foreach (Action<string, string> listener in Delegate.EnumerateInvocationList(SceneChanged))
        {
            try
            {
                listener(previousScene, SceneName);
            }
            catch (Exception e)
            {
                Log.Exception(e, nameof(SceneChanged));
            }
        }
    }

    internal static void DestroyAll()
    {
        // Event handlers can create new objects during destruction, so several passes may be needed. The limit prevents an infinite loop.
        for (int round = 0; round < 10 && RootList.Count > 0; round++)
        {
            foreach (SceneObject root in new SnapshotEnumerator<SceneObject>(RootList))
                root.DestroyNow();
        }
    }

    internal static void Reset()
    {
        DestroyAll();
        RootList.Clear();
        _taggedObjects.Clear();
        _destroyQueue.Clear();
        _destroying.Clear();
        _nextScene = null;
        SceneName = "";
        SceneChanged = null;
        Environment = new SceneEnvironment();
    }
}
