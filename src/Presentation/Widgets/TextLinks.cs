namespace Frameward.Presentation.Widgets;

/// <summary>Notifies a script when a link in a label is clicked.</summary>
public sealed class LinkTextListener : Component, ICallbackHolder
{
    public VoidLinkDelegate? onLinkClick;

    public void Clear() => onLinkClick = null;

    protected override void OnCreate() => SceneObject.GetOrAdd<PointerEvents>().Click.Add(pointer =>
    {
        if (EnabledInScene && SceneObject.Get<Label>()?.GetLinkAt(pointer.Position) is { } link)
            onLinkClick?.Invoke(link);
    });
}

public delegate void VoidLinkDelegate(string linkId);

/// <summary>Opens a link in the browser when it is clicked.</summary>
public sealed class LinkClickHandler : Component
{
    protected override void OnCreate() => SceneObject.GetOrAdd<PointerEvents>().Click.Add(pointer =>
    {
        if (EnabledInScene && SceneObject.Get<Label>()?.GetLinkAt(pointer.Position) is { } address)
            Application.OpenUrl(address);
    });
}
