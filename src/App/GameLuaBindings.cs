using Frameward.Game.Shell.LuaHost;

namespace Frameward.App;

/// <summary>Binds the game's own classes to Lua, in addition to those that every Lua state has.</summary>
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
