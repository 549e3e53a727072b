namespace Frameward.App;

public partial class PrivaceView : Component
{
}
