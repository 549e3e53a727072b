using Frameward.Game.Shell.LuaHost;

namespace Frameward.Game.Packing;

/// <summary>The one bundle in which all Lua scripts of the content travel.</summary>
internal static class ScriptBundle
{
    /// <summary>Its name in the package.</summary>
    public static string File => ContentPacker.BundleFolder + LuaLoader.BundleFile;

    /// <summary>Names scripts that do not compile, and those whose name another one has.</summary>
    public static IEnumerable<SourceMistake> Check(string root, IEnumerable<string> files)
    {
        var owners = new Dictionary<string, string>();
        foreach (var (name, file, data) in Scripts(root, files))
        {
            if (!owners.TryAdd(name, file))
                yield return new SourceMistake(file, 1, "", $"the name is taken by {owners[name]}: scripts are found without their folder");
            if (LuaRuntime.FindSyntaxError(data) is { } error)
                yield return new SourceMistake(file, error.Line, "", error.Text);
        }
    }

    public static byte[] Write(string root, IEnumerable<string> files) => AssetPackWriter.ToBytes(LuaLoader.BundleFile, Scripts(root, files));

    private static IEnumerable<(string Name, string File, byte[] Data)> Scripts(string root, IEnumerable<string> files) => files
        .Where(file => file.StartsWith(LuaLoader.Folder) && file.EndsWith(".lua"))
        .Select(file => (LuaLoader.StoredName(file), file, System.IO.File.ReadAllBytes(Path.Combine(root, file))));
}
