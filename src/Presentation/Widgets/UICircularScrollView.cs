namespace Frameward.Presentation.Widgets;

public partial class UICircularScrollView : Component
{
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
