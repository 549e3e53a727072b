namespace Frameward.App.DebugViews;

public partial class UnitPropertyDebug : Component
{
}
