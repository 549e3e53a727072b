namespace Frameward.Engine;

/// <summary>A request to load another scene.</summary>
[ScriptAccessible]
public sealed class SceneLoadRequest
{
    private readonly AssetRequest<Prefab>? _request;
    private readonly long _requestFrame = Clock.FrameNumber;

    internal SceneLoadRequest(string name, AssetRequest<Prefab>? request = null)
    {
        Name = name;
        _request = request;
    }

    public string Name { get; }

    /// <summary>The progress: 0 while the scene is loading, 0.9 when it is loaded, and 1 when it is active.</summary>
    public float Progress => IsDone ? 1 : _request is { IsDone: false } ? 0 : 0.9f;

    /// <summary>Whether the scene is activated as soon as it is loaded. Set this to false to delay the activation.</summary>
    public bool AllowSceneActivation { get; set; } = true;

    public bool IsDone { get; private set; }

    internal bool IsReady => AllowSceneActivation && _requestFrame < Clock.FrameNumber && _request is not { IsDone: false };

    internal static string GetScenePath(string scene) => "Scene/" + scene;

    /// <summary>Creates the objects of the scene. The top-level objects of the file become root objects.</summary>
    internal void InstantiateScene()
    {
        IsDone = true;
        Prefab? prefab = _request != null ? _request.Result : Assets.LoadReferencedAsset<Prefab>(GetScenePath(Name));
        if (prefab == null)
            return;
        using (new ConstructionScope())
        {
            SceneObject scene = prefab.Instantiate();
            while (scene.Children.Count > 0)
                scene.Children[0].SetParent(null);
            if (scene.Get<Component>() == null)
                scene.DestroyNow();
        }
    }
}
