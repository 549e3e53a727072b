namespace Frameward.Game.Shell.LuaHost;

public static partial class GameLuaBridge
{
}
