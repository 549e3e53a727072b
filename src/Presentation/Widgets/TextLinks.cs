namespace Frameward.Presentation.Widgets;

public partial class LinkTextListener : Component
{
}

public delegate void VoidLinkDelegate(string linkId);

/// <summary>Opens the link of its label that the player taps.</summary>
public sealed class LinkClickHandler : Component
{
    protected override void WhenCreated() => Object.GetOrAdd<Touch>().Click.Add(pointer =>
    {
        if (Object.Get<Label>()?.LinkAt(pointer.At) is { } address)
            Application.OpenUrl(address);
    });
}
