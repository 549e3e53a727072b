namespace Frameward.Presentation.Widgets;

public partial class GameGraphicRaycaster : Component
{
}
