namespace Frameward.Presentation.Widgets;

public partial class EquipDot : Component
{
}
