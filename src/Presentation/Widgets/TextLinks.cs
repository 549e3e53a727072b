namespace Frameward.Presentation.Widgets;

/// <summary>Tells a script which link of its label the player taps.</summary>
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

/// <summary>Opens the link of its label that the player taps.</summary>
public sealed class LinkClickHandler : Component
{
    protected override void OnCreate() => Object.GetOrAdd<PointerEvents>().Click.Add(pointer =>
    {
        if (Object.Get<Label>()?.LinkAt(pointer.Position) is { } address)
            Application.OpenUrl(address);
    });
}
