namespace Frameward.Game.Shell.Logging;

public partial class GameDebug
{
}
