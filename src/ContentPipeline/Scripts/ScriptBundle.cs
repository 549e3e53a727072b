using Frameward.Game.Shell.LuaHost;

namespace Frameward.ContentPipeline;

/// <summary>The one bundle in which all Lua scripts of the content travel.</summary>
internal static class ScriptBundle
{
    /// <summary>Its name in the package.</summary>
    public static string File => ContentPacker.BundleFolder + LuaLoader.BundleFile;

    public static Script[] Read(string root, IEnumerable<string> files) =>
        [.. files.Where(file => file.StartsWith(LuaLoader.Folder) && file.EndsWith(".lua")).Select(file => new Script(root, file))];

    /// <summary>Names scripts that do not compile, and those whose name another one has.</summary>
    public static IEnumerable<SourceMistake> Check(IEnumerable<Script> scripts)
    {
        var owners = new Dictionary<string, string>();
        foreach (var script in scripts)
        {
            string name = LuaLoader.StoredName(script.File);
            if (!owners.TryAdd(name, script.File))
                yield return new SourceMistake(script.File, 1, "", $"the name is taken by {owners[name]}: scripts are found without their folder");
            if (script.Mistake is { } mistake)
                yield return mistake;
        }
    }

    public static byte[] Write(IEnumerable<Script> scripts) =>
        AssetPackWriter.ToBytes(LuaLoader.BundleFile, scripts.Select(script => (LuaLoader.StoredName(script.File), script.File, script.Data)));
}
