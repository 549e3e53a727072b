namespace Frameward.Presentation.Widgets;

public partial class RadarMap : Component
{
}
