using System.IO.Compression;
using System.Security.Cryptography;
using System.Text;
using Frameward.Game.Config;
using Frameward.Game.Config.Database;
using Frameward.Game.Shell.LuaHost;
using Frameward.Game.Shell.Resources;
using Frameward.Game.SkillFiles;
using Newtonsoft.Json;

namespace Frameward.ContentPipeline;

/// <summary>
/// Turns the readable sources of the content into the package that the game loads: an archive of the same layout, with the
/// configuration database, the load-mode file and the bundle of the scripts added.
/// </summary>
public static class ContentPacker
{
    /// <summary>Where bundles lie in the package.</summary>
    public const string BundleFolder = "assets/abfiles/";

    /// <summary>A list of beginnings of load paths. What they match comes with the patch of a release.</summary>
    public const string LateList = "LateResources.json";

    /// <summary>Adds the program's own classes to those that every Lua state has, so that the checker finds the members that scripts use.</summary>
    public static Action<LuaRuntime>? BindClasses { get; set; }

    private const string DatabaseFile = "Config/DB/ConfigDB.bytes";
    private const string LoadModeFile = "Config/DBLoad.json";
    private const string WarningsFile = "Warnings.json"; // for the next start, which packs nothing
    private const string SourcesFile = "Sources.txt"; // what that start compares

    /// <summary>Packs a content folder and tells all that is wrong in it. With more than warnings an existing package stays as it was.</summary>
    public static IReadOnlyList<SourceMistake> Pack(string contentFolder, string packageFile,
        SkillActionSerializeType skillFiles = SkillActionSerializeType.Json) => Pack(contentFolder, packageFile, skillFiles, sources: null);

    private static IReadOnlyList<SourceMistake> Pack(string contentFolder, string packageFile, SkillActionSerializeType skillFiles, string? sources)
    {
        var mistakes = Collect(contentFolder, skillFiles, out var entries);
        if (!mistakes.All(mistake => mistake.IsWarning))
            return mistakes;
        if (mistakes.Count > 0)
            entries.Add(WarningsFile, () => Encoding.UTF8.GetBytes(JsonConvert.SerializeObject(mistakes)));
        if (sources != null)
            entries.Add(SourcesFile, () => Encoding.UTF8.GetBytes(sources));
        WriteArchive(packageFile, entries);
        return mistakes;
    }

    /// <summary>Checks a content folder, and hands out the files of its package by name unless it has mistakes that are more than warnings.</summary>
    public static IReadOnlyList<SourceMistake> Collect(string contentFolder, SkillActionSerializeType skillFiles,
        out SortedDictionary<string, Func<byte[]>> entries)
    {
        entries = new(StringComparer.Ordinal);
        string[] files = Files(contentFolder);
        var checker = new ContentChecker(contentFolder, files, skillFiles);
        checker.Run();
        foreach (string made in (string[])[DatabaseFile, LoadModeFile, ScriptBundle.File, WarningsFile, SourcesFile])
            if (files.Contains(made))
                checker.Mistakes.Add(new SourceMistake(made, 1, "", "the packer writes this file itself"));
        SourceMistake[] mistakes = [.. checker.Mistakes.OrderBy(mistake => mistake.File, StringComparer.Ordinal).ThenBy(mistake => mistake.Line)];
        if (!mistakes.All(mistake => mistake.IsWarning))
            return mistakes;

        foreach (string file in files.Where(file => !checker.SkillFiles.ContainsKey(file)))
            entries.Add(file, () => File.ReadAllBytes(Path.Combine(contentFolder, file)));
        foreach (var (file, record) in checker.SkillFiles)
            entries.Add(ResourceDefine.CONFIG_SKILL_BYTES + Path.ChangeExtension(file[ResourceDefine.CONFIG_SKILL_JSON.Length..], ".bytes"),
                () => RecordCodec.Write(record));
        foreach (string file in checker.EmptySources)
            entries.Add(file, () => "[]"u8.ToArray());
        entries.Add(DatabaseFile, () => Zlib.Compress(DatabaseWriter.Write(checker.Tables))!);
        entries.Add(LoadModeFile, () => Encoding.UTF8.GetBytes(LoadMode(skillFiles)));
        entries.Add(ScriptBundle.File, () => checker.Scripts);
        return mistakes;
    }

    /// <summary>
    /// Packs the content when its package was made of other files, or by another program. Tells what is wrong in it either way. A file may
    /// have become older: somebody has put back an earlier one.
    /// </summary>
    public static IReadOnlyList<SourceMistake> PackIfChanged(string contentFolder, string packageFile)
    {
        string sources = Describe(contentFolder);
        if (File.Exists(packageFile))
            using (var package = new ArchiveSource(packageFile))
                if (package.Read(SourcesFile) is { } packed && Encoding.UTF8.GetString(packed) == sources)
                    return WarningsOf(package);
        return Pack(contentFolder, packageFile, SkillActionSerializeType.Json, sources);
    }

    /// <summary>Whether a folder holds what a package does, and not its sources.</summary>
    public static bool IsPacked(string folder) => File.Exists(Path.Combine(folder, LoadModeFile));

    /// <summary>One line that differs when a source or the program that reads it does.</summary>
    private static string Describe(string contentFolder)
    {
        var text = new StringBuilder();
        foreach (var program in (Type[])[typeof(ContentPacker), typeof(ConfigContainer), typeof(Assets)])
            text.Append(program.Module.ModuleVersionId).Append('\n');
        foreach (string file in Files(contentFolder))
        {
            var source = new FileInfo(Path.Combine(contentFolder, file));
            text.Append($"{file}|{source.Length}|{source.LastWriteTimeUtc.Ticks}\n");
        }
        return Convert.ToHexString(MD5.HashData(Encoding.UTF8.GetBytes(text.ToString())));
    }

    /// <summary>What was not quite right in the content of a package.</summary>
    public static IReadOnlyList<SourceMistake> WarningsOf(string packageFile)
    {
        using var package = new ArchiveSource(packageFile);
        return WarningsOf(package);
    }

    private static SourceMistake[] WarningsOf(ArchiveSource package) =>
        package.Read(WarningsFile) is { } warnings ? JsonConvert.DeserializeObject<SourceMistake[]>(Encoding.UTF8.GetString(warnings))! : [];

    /// <summary>Rows could be fetched one by one, but a query inside a logic step would cost more than reading every table at start.</summary>
    private static string LoadMode(SkillActionSerializeType skillFiles) => JsonConvert.SerializeObject(new DBLoadInfo
    {
        isDbConfig = true,
        json = [],
        dbTableInitAllBin = DataManager.InitList.Select(type => type.Name).ToList(),
        skillActionType = (int)skillFiles,
    }, Formatting.Indented);

    /// <summary>All files by their name in the package, except hidden ones.</summary>
    private static string[] Files(string contentFolder) =>
        Directory.EnumerateFiles(contentFolder, "*", SearchOption.AllDirectories)
            .Select(path => Path.GetRelativePath(contentFolder, path).Replace('\\', '/'))
            .Where(name => !name.Split('/').Any(part => part.StartsWith('.')))
            .Order(StringComparer.Ordinal)
            .ToArray();

    /// <summary>The same content gives the same bytes, and nobody ever sees half a package.</summary>
    public static void WriteArchive(string packageFile, SortedDictionary<string, Func<byte[]>> entries)
    {
        string unfinished = $"{packageFile}.{Environment.ProcessId}";
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(packageFile))!);
        try
        {
            using (var archive = new ZipArchive(File.Create(unfinished), ZipArchiveMode.Create))
            {
                foreach (var (name, read) in entries)
                {
                    var entry = archive.CreateEntry(name);
                    entry.LastWriteTime = new DateTimeOffset(2000, 1, 1, 0, 0, 0, TimeSpan.Zero);
                    using var stream = entry.Open();
                    stream.Write(read());
                }
            }
            WholeFile.Place(unfinished, packageFile);
        }
        finally
        {
            File.Delete(unfinished);
        }
    }
}
