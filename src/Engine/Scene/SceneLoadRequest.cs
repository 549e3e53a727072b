namespace Frameward.Engine;

/// <summary>A request to load another scene.</summary>
[Scripted]
public sealed class SceneLoadRequest
{
    private readonly AssetRequest<Prefab>? _request;
    private readonly long _askedFrame = Clock.FrameNumber;

    internal SceneLoadRequest(string name, AssetRequest<Prefab>? request = null)
    {
        Name = name;
        _request = request;
    }

    public string Name { get; }

    /// <summary>The progress: 0 to 0.9 while the scene loads, and 1 when it is active.</summary>
    public float Progress => IsDone ? 1 : _request is { IsDone: false } ? 0 : 0.9f;

    /// <summary>Whether the scene may replace the current scene after it has loaded.</summary>
    public bool AllowSceneChange { get; set; } = true;

    public bool IsDone { get; private set; }

    internal bool IsReady => AllowSceneChange && _askedFrame < Clock.FrameNumber && _request is not { IsDone: false };

    internal static string PathOf(string scene) => "Scene/" + scene;

    /// <summary>Creates the objects of the scene. The top-level objects of its file become root objects.</summary>
    internal void Activate()
    {
        IsDone = true;
        Prefab? template = _request != null ? _request.Result : Assets.LoadReference<Prefab>(PathOf(Name));
        if (template == null)
            return;
        using (new ConstructionScope())
        {
            SceneObject scene = template.Instantiate();
            while (scene.Children.Count > 0)
                scene.Children[0].SetParent(null);
            if (scene.Get<Component>() == null)
                scene.DestroyNow();
        }
    }
}
