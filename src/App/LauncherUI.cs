namespace Frameward.App;

public partial class LauncherUI : Component
{
}
