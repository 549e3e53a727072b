namespace Frameward.App.DebugViews;

public partial class Test0 : Component
{
}
