namespace Frameward.Game.Shell.LuaHost;

/// <summary>The globals that scripts find.</summary>
public static class LuaGlobals
{
    /// <summary>Those of the language. To ask a new <see cref="LuaRuntime"/> instead would take the packer as long as all that it checks in scripts.</summary>
    public static IReadOnlyList<string> Library { get; } =
    [
        "_G", "_VERSION", "assert", "bit32", "collectgarbage", "coroutine", "debug", "dofile", "error", "getfenv", "getmetatable", "int64", "ipairs", "load",
        "loadfile", "loadstring", "math", "module", "next", "os", "package", "pairs", "pcall", "print", "rawequal", "rawget", "rawlen", "rawset", "require",
        "select", "setfenv", "setmetatable", "string", "table", "tonumber", "tostring", "type", "unpack", "xpcall",
    ];

    /// <summary>What stands ready before the first script.</summary>
    internal static IEnumerable<string> Given() =>
    [
        .. Library, "Frames", "System",
        "GameMain", "VerifyServerEnv", // by which a script tells where it runs
        .. LuaClasses.ByOwnName.Select(type => type.Name), .. typeof(SceneObject).Assembly.GetExportedTypes().Select(type => type.Name),
    ];
}
