namespace Frameward.Game.Shell.LuaHost;

public partial class LuaFunctionCaller
{
}
