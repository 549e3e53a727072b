namespace Frameward.Game.Shell.Sdk;

public static partial class GameSdkManager
{
}
