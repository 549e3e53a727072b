namespace Frameward.Presentation.Widgets;

public partial class LinkTextListener : Component
{
}

public delegate void VoidLinkDelegate(string linkId);

public partial class LinkClickHandler : Component
{
}
