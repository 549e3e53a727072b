using Frameward.Game.Shell.LuaHost;

namespace Frameward.App;

/// <summary>Makes the game's classes available to Lua scripts.</summary>
public static class GameLuaBindings
{
    public static void Bind(LuaRuntime lua)
    {
        lua.Bind(typeof(GameMain));
        lua.Bind(typeof(LauncherUI));
        lua.Bind(typeof(LaunchOptions));
        lua.Bind(typeof(GameApi));
        WidgetLuaBindings.Bind(lua);
    }
}
