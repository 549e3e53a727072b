namespace Frameward.Engine;

/// <summary>A scene on its way.</summary>
[Scripted]
public sealed class SceneLoad
{
    private readonly AssetRequest<Template>? _request;
    private readonly long _askedFrame = Clock.Frame;

    internal SceneLoad(string name, AssetRequest<Template>? request = null)
    {
        Name = name;
        _request = request;
    }

    public string Name { get; }

    /// <summary>0 to 0.9 while it loads, 1 when the scene stands.</summary>
    public float Progress => Done ? 1 : _request is { Done: false } ? 0 : 0.9f;

    /// <summary>Whether it may take the place of the current scene once it is loaded.</summary>
    public bool MaySwitch { get; set; } = true;

    public bool Done { get; private set; }

    internal bool IsDue => MaySwitch && _askedFrame < Clock.Frame && _request is not { Done: false };

    internal static string PathOf(string scene) => "Scene/" + scene;

    /// <summary>Makes the objects of the scene: those of its file become roots.</summary>
    internal void Open()
    {
        Done = true;
        Template? template = _request != null ? _request.Result : Assets.Link<Template>(PathOf(Name));
        if (template == null)
            return;
        using (new Construction())
        {
            SceneObject scene = template.Make();
            while (scene.Children.Count > 0)
                scene.Children[0].SetParent(null);
            if (scene.Get<Component>() == null)
                scene.DestroyNow();
        }
    }
}
