namespace Frameward.Game.Shell.LuaHost;

public static partial class GameLuaBridge
{
    public static void SetLoadProgress(int progress) { }

    /// <summary>The text of a language key, or null without a Lua side.</summary>
    public static string? GetLangauge(string key) => null;

    public static string GetConfigVersion() => "";

    public static void CollectAllGC() { }
}
