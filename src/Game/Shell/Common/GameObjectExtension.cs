namespace Frameward.Game.Shell.Common;

public static partial class GameObjectExtension
{
}
