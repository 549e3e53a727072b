using Frameward.Game.Shell.LuaHost;

namespace Frameward.ContentPipeline;

/// <summary>Creates the bundle that contains all Lua scripts of a package.</summary>
internal static class ScriptBundler
{
    /// <summary>The path of the bundle in the package.</summary>
    public static string BundlePath => ContentPacker.BundleFolder + LuaLoader.BundleFileName;

    public static Script[] ReadScripts(string root, IEnumerable<string> files) =>
        [.. files.Where(file => file.StartsWith(LuaLoader.ScriptFolder) && file.EndsWith(".lua")).Select(file => new Script(root, file))];

    /// <summary>Reports scripts with syntax errors, and scripts in different folders that have the same file name.</summary>
    public static IEnumerable<ContentIssue> Check(IEnumerable<Script> scripts)
    {
        var filesByStoredName = new Dictionary<string, string>();
        foreach (var script in scripts)
        {
            string name = LuaLoader.GetScriptNameInBundle(script.RelativePath);
            if (!filesByStoredName.TryAdd(name, script.RelativePath))
                yield return new ContentIssue(script.RelativePath, 1, "",
                    $"{filesByStoredName[name]} has the same name. Rename one of them, because the package stores scripts without their folders");
            if (script.SyntaxError is { } error)
                yield return error;
        }
    }

    public static byte[] Serialize(IEnumerable<Script> scripts) =>
        AssetPackWriter.Serialize(LuaLoader.BundleFileName,
            scripts.Select(script => (LuaLoader.GetScriptNameInBundle(script.RelativePath), script.RelativePath, script.Data)));
}
