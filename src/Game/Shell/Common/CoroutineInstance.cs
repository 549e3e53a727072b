namespace Frameward.Game.Shell.Common;

public partial class CoroutineInstance : Component
{
}
