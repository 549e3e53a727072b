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
/// Packs the sources of the content into the archive that the game loads. It has the same folders, and also the configuration
/// database, the load-mode file and the bundle of all scripts.
/// </summary>
public static class ContentPacker
{
    /// <summary>The folder of the bundles in the package.</summary>
    public const string BundleFolder = "assets/abfiles/";

    /// <summary>The file that lists path prefixes. Assets whose paths begin with one of them are delivered in the patch of a release.</summary>
    public const string LateList = "LateResources.json";

    /// <summary>Adds the program's own classes to those that every Lua state has, so that the checker finds the members that scripts use.</summary>
    public static Action<LuaRuntime>? BindClasses { get; set; }

    private const string DatabaseFile = "Config/DB/ConfigDB.bytes";
    private const string LoadModeFile = "Config/DBLoad.json";
    private const string WarningsFile = "Warnings.json"; // for the next start, which does not pack again
    private const string SourcesFile = "Sources.txt"; // identifies the sources for that start

    /// <summary>Packs a content folder and returns all errors and warnings. If there are errors, an existing package remains unchanged.</summary>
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

    /// <summary>Checks a content folder, and returns the files of its package by name if there are no errors.</summary>
    public static IReadOnlyList<SourceMistake> Collect(string contentFolder, SkillActionSerializeType skillFiles,
        out SortedDictionary<string, Func<byte[]>> entries)
    {
        entries = new(StringComparer.Ordinal);
        string[] files = Files(contentFolder);
        var checker = new ContentChecker(contentFolder, files, skillFiles);
        checker.Run();
        foreach (string made in (string[])[DatabaseFile, LoadModeFile, ScriptBundle.File, WarningsFile, SourcesFile])
            if (files.Contains(made))
                checker.Mistakes.Add(new SourceMistake(made, 1, "", "the packer creates this file itself"));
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
    /// Packs the content if its sources or this program have changed since the package was written. Returns the errors and warnings in any case.
    /// Compares the times of files for equality, because a restored file can be older.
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

    /// <summary>Returns whether a folder contains an unpacked package instead of sources.</summary>
    public static bool IsPacked(string folder) => File.Exists(Path.Combine(folder, LoadModeFile));

    /// <summary>Returns a hash that changes when a source or the program changes.</summary>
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

    /// <summary>Returns the warnings that were found when a package was written.</summary>
    public static IReadOnlyList<SourceMistake> WarningsOf(string packageFile)
    {
        using var package = new ArchiveSource(packageFile);
        return WarningsOf(package);
    }

    private static SourceMistake[] WarningsOf(ArchiveSource package) =>
        package.Read(WarningsFile) is { } warnings ? JsonConvert.DeserializeObject<SourceMistake[]>(Encoding.UTF8.GetString(warnings))! : [];

    /// <summary>Loads every table at the start, because a query for a single row in a logic step would take too long.</summary>
    private static string LoadMode(SkillActionSerializeType skillFiles) => JsonConvert.SerializeObject(new DBLoadInfo
    {
        isDbConfig = true,
        json = [],
        dbTableInitAllBin = DataManager.InitList.Select(type => type.Name).ToList(),
        skillActionType = (int)skillFiles,
    }, Formatting.Indented);

    /// <summary>Returns the names of all files in the package, without hidden files.</summary>
    private static string[] Files(string contentFolder) =>
        Directory.EnumerateFiles(contentFolder, "*", SearchOption.AllDirectories)
            .Select(path => Path.GetRelativePath(contentFolder, path).Replace('\\', '/'))
            .Where(name => !name.Split('/').Any(part => part.StartsWith('.')))
            .Order(StringComparer.Ordinal)
            .ToArray();

    /// <summary>Writes an archive whose bytes depend only on its entries. It replaces an existing file only once it is complete.</summary>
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
            AtomicFile.MoveIntoPlace(unfinished, packageFile);
        }
        finally
        {
            File.Delete(unfinished);
        }
    }
}
