namespace Frameward.Presentation.Widgets;

/// <summary>Reports to a script which link in its label was clicked.</summary>
public sealed class LinkTextListener : Component, ICallbackHolder
{
    public VoidLinkDelegate? onLinkClick;

    public void Clear() => onLinkClick = null;

    protected override void OnCreate() => Object.GetOrAdd<PointerEvents>().Click.Add(pointer =>
    {
        if (Object.Get<Label>()?.LinkAt(pointer.Position) is { } link)
            onLinkClick?.Invoke(link);
    });
}

public delegate void VoidLinkDelegate(string linkId);

/// <summary>Opens the link that was clicked in its label.</summary>
public sealed class LinkClickHandler : Component
{
    protected override void OnCreate() => Object.GetOrAdd<PointerEvents>().Click.Add(pointer =>
    {
        if (Object.Get<Label>()?.LinkAt(pointer.Position) is { } address)
            Application.OpenUrl(address);
    });
}
