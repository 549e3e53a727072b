namespace Frameward.Game.Shell.LuaHost;

/// <summary>The globals that scripts find.</summary>
internal static class LuaGlobals
{
    /// <summary>What stands ready before the first script.</summary>
    public static IEnumerable<string> Given()
    {
        using var lua = new LuaRuntime(static _ => null, static _ => { }, static _ => { });
        return
        [
            .. lua.Globals.Select(entry => entry.Key.ToString()), "Frames", "System",
            "GameMain", "VerifyServerEnv", // by which a script tells where it runs
            .. LuaClasses.ByOwnName.Select(type => type.Name), .. typeof(SceneObject).Assembly.GetExportedTypes().Select(type => type.Name),
        ];
    }
}
