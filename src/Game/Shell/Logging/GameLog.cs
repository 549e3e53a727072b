namespace Frameward.Game.Shell.Logging;

public static partial class GameLog
{
}
