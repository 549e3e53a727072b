namespace Frameward.Presentation.Widgets;

public partial class ScrollRectLoop : Component
{
}
