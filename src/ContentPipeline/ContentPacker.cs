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

/// <summary>Packs the content sources into the archive that the game loads. Adds generated files, such as the configuration database.</summary>
public static class ContentPacker
{
    /// <summary>The folder in the package that contains the asset bundles.</summary>
    public const string BundleFolder = "assets/abfiles/";

    /// <summary>The file that lists the assets to download after the installation. Each entry is a path prefix.</summary>
    public const string DeferredDownloadListFile = "LateResources.json";

    /// <summary>
    /// Registers the application's classes with the Lua runtime that checks scripts. If null, only battle scripts are checked for unknown globals.
    /// </summary>
    public static Action<LuaRuntime>? BindClientClasses { get; set; }

    private const string DatabaseFile = "Config/DB/ConfigDB.bytes";
    private const string TableLoadSettingsFile = "Config/DBLoad.json";
    private const string WarningsFile = "Warnings.json"; // shown again at the next start if the package is still up to date
    private const string SourceHashFile = "Sources.txt"; // contains the hash of the sources from which the package was built

    /// <summary>Packs a content folder and returns all errors and warnings. If there are errors, an existing package remains unchanged.</summary>
    public static IReadOnlyList<ContentIssue> Pack(string contentFolder, string packageFile,
        SkillActionSerializeType skillFileFormat = SkillActionSerializeType.Json) => Pack(contentFolder, packageFile, skillFileFormat, sourceHash: null);

    private static IReadOnlyList<ContentIssue> Pack(string contentFolder, string packageFile, SkillActionSerializeType skillFileFormat, string? sourceHash)
    {
        var errors = CheckAndCollectEntries(contentFolder, skillFileFormat, out var entries);
        if (!errors.All(error => error.IsWarning))
            return errors;
        if (errors.Count > 0)
            entries.Add(WarningsFile, () => Encoding.UTF8.GetBytes(JsonConvert.SerializeObject(errors)));
        if (sourceHash != null)
            entries.Add(SourceHashFile, () => Encoding.UTF8.GetBytes(sourceHash));
        return TryWriteArchive(packageFile, entries) ? errors
            : [new ContentIssue(packageFile, 1, "", "the file is in use. Close all other games and servers that use it, and try again.")];
    }

    /// <summary>Checks a content folder and returns all errors and warnings. If there are no errors, also returns the package's files, keyed by name.</summary>
    public static IReadOnlyList<ContentIssue> CheckAndCollectEntries(string contentFolder, SkillActionSerializeType skillFileFormat,
        out SortedDictionary<string, Func<byte[]>> entries)
    {
        entries = new(StringComparer.Ordinal);
        string[] files = GetSourceFiles(contentFolder);
        var checker = new ContentChecker(contentFolder, files, skillFileFormat);
        checker.Run();
        foreach (string generatedFile in (string[])[DatabaseFile, TableLoadSettingsFile, ScriptBundler.BundlePath, WarningsFile, SourceHashFile])
            if (files.Contains(generatedFile))
                checker.Issues.Add(new ContentIssue(generatedFile, 1, "", "the packer creates this file itself"));
        ContentIssue[] errors = [.. checker.Issues.OrderBy(error => error.File, StringComparer.Ordinal).ThenBy(error => error.Line)];
        if (!errors.All(error => error.IsWarning))
            return errors;

        foreach (string file in files.Where(file => !checker.MessagePackTimelinesByFile.ContainsKey(file)))
            entries.Add(file, () => File.ReadAllBytes(Path.Combine(contentFolder, file)));
        foreach (var (file, record) in checker.MessagePackTimelinesByFile)
            entries.Add(ResourceDefine.CONFIG_SKILL_BYTES + Path.ChangeExtension(file[ResourceDefine.CONFIG_SKILL_JSON.Length..], ".bytes"),
                () => RecordCodec.Write(record));
        foreach (string file in checker.MissingTableFiles)
            entries.Add(file, () => "[]"u8.ToArray());
        entries.Add(DatabaseFile, () => Zlib.Compress(DatabaseWriter.Serialize(checker.Tables))!);
        entries.Add(TableLoadSettingsFile, () => Encoding.UTF8.GetBytes(CreateTableLoadSettingsJson(skillFileFormat)));
        entries.Add(ScriptBundler.BundlePath, () => checker.ScriptBundle);
        return errors;
    }

    /// <summary>
    /// Packs the content if the sources or the C# code have changed. Returns all errors and warnings, even if nothing has changed. Only replaces packages that
    /// this method has created: published programs must keep their content, even if they are inside a source checkout.
    /// </summary>
    public static IReadOnlyList<ContentIssue> PackIfChanged(string contentFolder, string packageFile)
    {
        string sourceHash = ComputeSourceHash(contentFolder);
        if (File.Exists(packageFile))
            using (var package = new ArchiveSource(packageFile))
                if (package.Read(SourceHashFile) is not { } packed || Encoding.UTF8.GetString(packed) == sourceHash)
                    return ReadWarnings(package);
        return Pack(contentFolder, packageFile, SkillActionSerializeType.Json, sourceHash);
    }

    /// <summary>Returns whether a folder contains an unpacked package instead of sources.</summary>
    public static bool IsUnpackedPackage(string folder) => File.Exists(Path.Combine(folder, TableLoadSettingsFile));

    /// <summary>Returns a hash that changes whenever a source file or the C# code changes.</summary>
    private static string ComputeSourceHash(string contentFolder)
    {
        var text = new StringBuilder();
        foreach (var type in (Type[])[typeof(ContentPacker), typeof(ConfigContainer), typeof(Assets)])
            text.Append(type.Module.ModuleVersionId).Append('\n');
        text.Append(BindClientClasses?.Method.Module.ModuleVersionId).Append('\n');
        foreach (string file in GetSourceFiles(contentFolder))
        {
            var source = new FileInfo(Path.Combine(contentFolder, file));
            text.Append($"{file}|{source.Length}|{source.LastWriteTimeUtc.Ticks}\n");
        }
        return Convert.ToHexString(MD5.HashData(Encoding.UTF8.GetBytes(text.ToString())));
    }

    /// <summary>Returns the warnings that were reported when the package was built.</summary>
    public static IReadOnlyList<ContentIssue> ReadWarnings(string packageFile)
    {
        using var package = new ArchiveSource(packageFile);
        return ReadWarnings(package);
    }

    private static ContentIssue[] ReadWarnings(ArchiveSource package) =>
        package.Read(WarningsFile) is { } warnings ? JsonConvert.DeserializeObject<ContentIssue[]>(Encoding.UTF8.GetString(warnings))! : [];

    /// <summary>Returns settings that load all tables before a battle, because database queries during a battle are too slow.</summary>
    private static string CreateTableLoadSettingsJson(SkillActionSerializeType skillFileFormat) => JsonConvert.SerializeObject(new DBLoadInfo
    {
        isDbConfig = true,
        json = [],
        dbTableInitAllBin = DataManager.InitList.Select(type => type.Name).ToList(),
        skillActionType = (int)skillFileFormat,
    }, Formatting.Indented);

    /// <summary>Returns the relative paths of all source files except hidden ones.</summary>
    private static string[] GetSourceFiles(string contentFolder) =>
        Directory.EnumerateFiles(contentFolder, "*", SearchOption.AllDirectories)
            .Select(path => Path.GetRelativePath(contentFolder, path).Replace('\\', '/'))
            .Where(name => !name.Split('/').Any(part => part.StartsWith('.')))
            .Order(StringComparer.Ordinal)
            .ToArray();

    /// <summary>Writes an archive. The same entries always produce identical bytes. Returns false if the existing file is in use and cannot be replaced.</summary>
    public static bool TryWriteArchive(string packageFile, SortedDictionary<string, Func<byte[]>> entries)
    {
        string temporaryFile = $"{packageFile}.{Environment.ProcessId}";
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(packageFile))!);
        try
        {
            using (var archive = new ZipArchive(File.Create(temporaryFile), ZipArchiveMode.Create))
            {
                foreach (var (name, read) in entries)
                {
                    var entry = archive.CreateEntry(name);
                    entry.LastWriteTime = new DateTimeOffset(2000, 1, 1, 0, 0, 0, TimeSpan.Zero);
                    using var stream = entry.Open();
                    stream.Write(read());
                }
            }
            AtomicFile.FlushToDisk(temporaryFile);
            return AtomicFile.TryReplace(temporaryFile, packageFile);
        }
        finally
        {
            File.Delete(temporaryFile);
        }
    }
}
