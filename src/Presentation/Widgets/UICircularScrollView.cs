namespace Frameward.Presentation.Widgets;

public partial class UICircularScrollView : Component, IHoldsCallbacks
{
    public void Clear() { } // UNBUILT
}

public partial class ExpandCircularScrollView : UICircularScrollView
{
}

public partial class ExpandTipsCircularScrollView : UICircularScrollView
{
}

public partial class FlipPageCircularScrollView : UICircularScrollView
{
}
