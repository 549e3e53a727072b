namespace Frameward.Engine;

/// <summary>The scene: its objects, and the change to another one.</summary>
[Scripted]
public static class World
{
    private static readonly List<SceneObject> _tagged = [];
    private static List<object> _destroyQueue = [], _destroying = [];
    private static SceneLoadRequest? _nextScene;

    /// <summary>The name of the scene; empty before the first.</summary>
    public static string SceneName { get; private set; } = "";

    /// <summary>Another scene has taken the place of the old one: their names, the old one first.</summary>
    public static event Action<string, string>? SceneChanged;

    public static IReadOnlyList<SceneObject> Roots => RootList;

    /// <summary>Sky, fog and light. Scenes set them, code may change them.</summary>
    public static SceneEnvironment Environment { get; private set; } = new();

    /// <summary>The first running camera whose object is tagged "MainCamera".</summary>
    public static Camera? MainCamera
    {
        get
        {
            foreach (SceneObject o in _tagged)
            {
                if (o.Tag == "MainCamera" && o.Get<Camera>() is { EnabledInScene: true } camera)
                    return camera;
            }
            return null;
        }
    }

    internal static List<SceneObject> RootList { get; } = [];

    /// <summary>Puts a scene in place of the current one in the next frame. Root objects that are kept stay, all others go.</summary>
    public static void Load(string scene) => _nextScene = new SceneLoadRequest(scene);

    /// <summary>Loads a scene in the background and puts it in place when it is allowed to.</summary>
    public static SceneLoadRequest LoadAsync(string scene) =>
        _nextScene = new SceneLoadRequest(scene, new(() => Assets.LoadReference<Prefab>(SceneLoadRequest.PathOf(scene))));

    /// <summary>The active object at a path of names from the root, such as "UI/UIRoot".</summary>
    public static SceneObject? Find(string path) => SceneObject.Find(RootList, path, includeInactive: false);

    /// <summary>The first active object with a tag.</summary>
    public static SceneObject? FindByTag(string tag)
    {
        foreach (SceneObject o in _tagged)
        {
            if (o.ActiveInScene && o.Tag == tag)
                return o;
        }
        return null;
    }

    /// <summary>Some component of the scene that is a T, also an inactive one.</summary>
    public static T? FindComponent<T>() where T : class
    {
        var found = new List<T>();
        foreach (SceneObject root in RootList)
        {
            root.Collect(found, includeChildren: true, includeInactive: true);
            if (found.Count > 0)
                return found[0];
        }
        return null;
    }

    public static Component? FindComponent(Type type) => RootList.SelectMany(root => root.GetAll(type, includeChildren: true, includeInactive: true))
        .FirstOrDefault();

    internal static void UpdateTag(SceneObject o)
    {
        _tagged.Remove(o);
        if (o.Tag != "")
            _tagged.Add(o);
    }

    internal static void QueueDestroy(object objectOrComponent) => _destroyQueue.Add(objectOrComponent);

    /// <summary>Destroys all that was given to <c>Destroy</c> so far.</summary>
    internal static void DestroyQueued()
    {
        if (_destroyQueue.Count > 0)
        {
            (_destroyQueue, _destroying) = (_destroying, _destroyQueue);
            foreach (object gone in _destroying)
            {
                if (gone is SceneObject o)
                    o.DestroyNow();
                else
                    ((Component)gone).DestroyNow();
            }
            _destroying.Clear();
        }
        ComponentEvents.RemoveDestroyed();
    }

    internal static void RemoveTag(SceneObject o)
    {
        if (o.Tag != "")
            _tagged.Remove(o);
    }

    /// <summary>Carries out a change of scene that was asked for in an earlier frame.</summary>
    internal static void ChangeScene()
    {
        if (_nextScene is not { IsReady: true } load)
            return;
        _nextScene = null;
        string old = SceneName;
        foreach (SceneObject root in new SnapshotEnumerator<SceneObject>(RootList))
        {
            if (!root.KeepOnSceneChange)
                root.DestroyNow();
        }
        Environment = new SceneEnvironment();
        SceneName = load.Name;
        try
        {
            load.Activate();
        }
        catch (Exception e)
        {
            Log.Exception(e, $"Scene {SceneName}");
        }
        foreach (Action<string, string> listener in Delegate.EnumerateInvocationList(SceneChanged))
        {
            try
            {
                listener(old, SceneName);
            }
            catch (Exception e)
            {
                Log.Exception(e, nameof(SceneChanged));
            }
        }
    }

    internal static void DestroyAll()
    {
        // What the last events create goes too, but they cannot keep the program from ending.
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
        _tagged.Clear();
        _destroyQueue.Clear();
        _destroying.Clear();
        _nextScene = null;
        SceneName = "";
        SceneChanged = null;
        Environment = new SceneEnvironment();
    }
}
