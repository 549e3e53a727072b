namespace Frameward.Engine;

/// <summary>A scene on its way.</summary>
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

    /// <summary>0 to 0.9 while it loads, 1 when the scene stands.</summary>
    public float Progress => IsDone ? 1 : _request is { IsDone: false } ? 0 : 0.9f;

    /// <summary>Whether it may take the place of the current scene once it is loaded.</summary>
    public bool AllowSceneChange { get; set; } = true;

    public bool IsDone { get; private set; }

    internal bool IsReady => AllowSceneChange && _askedFrame < Clock.FrameNumber && _request is not { IsDone: false };

    internal static string PathOf(string scene) => "Scene/" + scene;

    /// <summary>Makes the objects of the scene: those of its file become roots.</summary>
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
