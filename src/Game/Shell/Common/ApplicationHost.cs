namespace Frameward.Game.Shell.Common;

public partial class ApplicationHost : Component
{
}
