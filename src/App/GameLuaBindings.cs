using Frameward.Game.Shell.LuaHost;

namespace Frameward.App;

/// <summary>What the scripts of the game reach besides the classes that every Lua state has.</summary>
public static class GameLuaBindings
{
    public static void Bind(LuaRuntime lua)
    {
        lua.Bind(typeof(GameMain));
        lua.Bind(typeof(LauncherUI));
        lua.Bind(typeof(Launch));
        lua.Bind(typeof(Content));
        LuaWidgets.Bind(lua);
    }
}
