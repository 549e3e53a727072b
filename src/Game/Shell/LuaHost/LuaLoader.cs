namespace Frameward.Game.Shell.LuaHost;

public partial class LuaLoader
{
}

public static partial class LuaConst
{
}
