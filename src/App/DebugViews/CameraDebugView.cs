namespace Frameward.App.DebugViews;

public partial class CameraDebugView : View
{
}
