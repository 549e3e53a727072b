namespace Frameward.Presentation.Widgets;

public partial class ScrollRectLoop : Component, IHoldsCallbacks
{
    public void Clear() { } // UNBUILT
}
