using Frameward.Game.Shell.Resources;
using Frameward.Game.Update;
using Newtonsoft.Json;

namespace Frameward.Packer;

/// <summary>
/// The packaging steps that run after the bundles are built. They create the version lists, the mini package (installed with the game) and the patch archive
/// (downloaded later).
/// </summary>
public static partial class AceUtils
{
    public const string ASSETNAME = "AssetBundleManifest", AB_FILES = "abfiles", ABFILES_PRODUCT = "abfiles_product";
    public const string MINI_DIRECTORY = "mini", PATCH_DIRECTORY = "patch";
    public const string RESVERSIONXML_NAME = ResourcesUpdater.RVL, PATCH_FILELIST = ResourcesUpdater.SUBPACK_FILELIST;

    /// <summary>The error message for a path that <see cref="IsPortablePath"/> rejects.</summary>
    public const string InvalidPathMessage =
        "this path cannot be used in an update: it contains a comma or one of : * ? \" < > | \\, or a part of it ends with a dot or a space";

    private const int BasePackageIndex = 1, DeferredDownloadPackageIndex = 2, ArchivePackageIndex = 3;

    /// <summary>The output folder of the build. An empty path means the current folder.</summary>
    public static string localAssetBundlePath { get; set; } = "";

    /// <summary>The data folder of the project, which contains the package lists.</summary>
    public static string ProjectDataPath { get; set; } = ".";

    public static string assetBundlespath => Path.Combine(localAssetBundlePath, AB_FILES);
    public static string assetBundlespathMd5 => Path.Combine(localAssetBundlePath, ABFILES_PRODUCT);
    public static string resVersionXml => Path.Combine(assetBundlespathMd5, RESVERSIONXML_NAME);
    public static string outputBundlespath => Path.Combine(localAssetBundlePath, MINI_DIRECTORY);

    /// <summary>Creates the mini package, using the command-line arguments of this process. Returns false and logs the reason on failure.</summary>
    public static bool CiGenerateMiniPackage() => DoGenerateMiniPackage(GetCommandLineArgs(Environment.GetCommandLineArgs()));

    /// <summary>Parses the argument "buildArgs-{...}". The JSON text must not contain hyphens.</summary>
    public static CommandLineArgs GetCommandLineArgs(string[] arguments)
    {
        var command = new CommandLineArgs();
        Log.Info($"CommandLineArgs {command}");
        if (Array.Find(arguments, argument => argument.StartsWith("buildArgs", StringComparison.Ordinal)) is not { } found)
            return command;
        string json = found.Split('-').ElementAtOrDefault(1)?.Replace('\\', '/') ?? "";
        Log.Info("参数 " + json);
        return JsonConvert.DeserializeObject<CommandLineArgs>(json) ?? throw new JsonException("buildArgs does not contain a JSON object.");
    }

    /// <summary>Updates the version list, and creates the mini package (installed with the game) and the patch archive (downloaded later).</summary>
    public static bool DoGenerateMiniPackage(CommandLineArgs command)
    {
        localAssetBundlePath = Path.Combine(command.assetBundlePath, command.buildTarget);
        if (File.Exists(resVersionXml))
            JustXml();
        return GenerateZipPackage(command.assetBundlePath, ABFILES_PRODUCT, command.buildTarget, command.buildName);
    }

    /// <summary>Splits the packaged files into the mini package and the patch archive, and adds the archive to the version list.</summary>
    public static bool GenerateZipPackage(string assetBundlePath, string abfiles_product, string buildTarget, string buildName)
    {
        string target = Path.Combine(assetBundlePath, buildTarget), product = Path.Combine(target, abfiles_product);
        string mini = Path.Combine(target, MINI_DIRECTORY), patch = Path.Combine(target, PATCH_DIRECTORY), list = Path.Combine(product, RESVERSIONXML_NAME);
        if (!File.Exists(list))
            return LogFailureAndReturnFalse("[Error] File Not Found:" + list);
        List<VersionAssetData> entries = ReadEntries(list, out string version);
        if (version != buildName)
            return LogFailureAndReturnFalse($"[Error] Build Code Error: {version} != {buildName}");

        if (entries.Find(entry => !IsPortablePath(entry.ID)) is { } stuck)
            return LogFailureAndReturnFalse($"[Error] {stuck.ID}: {InvalidPathMessage}");

        // Delete the old output only now. With wrong arguments, these could be other folders with the same names.
        DeleteFolder(patch);
        DeleteFolder(mini);
        var first = CopyExistingFiles(mini, product, entries.Where(entry => entry.PackageIndex < DeferredDownloadPackageIndex));
        var deferred = CopyExistingFiles(patch, product, entries.Where(entry => entry.PackageIndex >= DeferredDownloadPackageIndex));
        Log.Info($"Copy Finish: {deferred.Count}");
        GenerateUpdateInfo(product, first.Select(entry => Path.Combine(product, entry.ID)), ReduceVersion(version), mini, release: version);
        File.WriteAllLines(Path.Combine(patch, PATCH_FILELIST), deferred.Select(entry => entry.ToString()));

        string name = $"patch_{version}.zip", archive = Path.Combine(product, name);
        Log.Info("正在压缩文件 " + name);
        if (!AsyncZipExtractor.CompressDirectory(patch, archive))
            return false;
        int size = (int)(new FileInfo(archive).Length >> 10);
        var zip = new VersionZipData { ID = name, Md5 = AtomicFile.ComputeMd5(archive), Size = size, PackageIndex = ArchivePackageIndex };
        WriteResVersionConfig(product, entries, [zip], version, list);
        return true;
    }

    /// <summary>
    /// Returns whether a path is valid on all operating systems and contains no comma. Commas separate the values in the file list of the patch archive.
    /// </summary>
    public static bool IsPortablePath(string path) =>
        !path.Any(c => c is ',' or ':' or '*' or '?' or '"' or '<' or '>' or '|' or '\\' || char.IsControl(c)) && !path.Split('/')
            .Any(part => part.EndsWith('.') || part.EndsWith(' '));

    /// <summary>Writes a version list that assigns all files to package 1, the base package that is required at startup.</summary>
    /// <param name="release">The release from which the files come, if it differs from the version.</param>
    public static void GenerateUpdateInfo(string path, IEnumerable<string> fileList, string version, string outPath, string? release = null)
    {
        List<VersionAssetData> entries = [.. fileList.Select(file => GetVersionData(path, file))];
        entries.ForEach(entry => entry.PackageIndex = BasePackageIndex);
        VersionListSerializer.Write(Path.Combine(outPath, RESVERSIONXML_NAME), version, entries, [], release: release);
    }

    public static void WriteResVersionConfig(string path, List<VersionAssetData> versionList, List<VersionZipData> zipList, string version, string outPath) =>
        VersionListSerializer.Write(outPath == "" ? $"{path}/{RESVERSIONXML_NAME}" : outPath, version, versionList, zipList);

    /// <summary>Parses a version list. Unlike the parser in the game, it requires a package number for every entry.</summary>
    public static OrderedMap<string, VersionAssetData> ParserResVersionList(string xml, out string version) =>
        VersionListSerializer.ToMapById(VersionListSerializer.Read(xml, VersionListSerializer.AssetElementName, out version, requirePackageIndex: true));

    public static VersionAssetData GetVersionData(string parentPath, string file) => new()
    {
        ID = GetRelativePath(parentPath, file),
        Md5 = AtomicFile.ComputeMd5(file),
        Size = (int)MathF.Ceiling(new FileInfo(file).Length * (1f / 1024)),
    };

    public static string GetMd5(byte[] bytes) => GameUtil.GetMd5(bytes);

    /// <summary>Returns the MD5 hash of a bundle's name. The folder and the extension are ignored.</summary>
    public static string FileNameToMD5(string fullPath) =>
        GameUtil.GetStrMd5(Path.GetFileNameWithoutExtension(fullPath.Replace('\\', '/').ToLowerInvariant().Replace(AB_FILES, ABFILES_PRODUCT)));

    /// <summary>Returns the packaged path of a bundle.</summary>
    public static string GetFileInfo(string fullName)
    {
        string name = GetRelativePath(assetBundlespath, fullName).ToLowerInvariant();
        return name == AB_FILES ? AssetBundleManager.ManifestFileName : $"{name[..(name.LastIndexOf('/') + 1)]}{FileNameToMD5(name)}.w";
    }

    /// <summary>
    /// Decreases the minor version number, unless it is 0. The mini package gets this lower version, so that a fresh install detects an available update.
    /// </summary>
    public static string ReduceVersion(string version)
    {
        string[] parts = version.Split('.');
        if (parts.Length > 1 && int.TryParse(parts[1], out int minor) && minor > 0)
            parts[1] = (minor - 1).ToString();
        return string.Join('.', parts);
    }

    /// <summary>Updates the package number of each file in the version list to match "SilentFiles.txt". Keeps a backup of the original list.</summary>
    public static void JustXml()
    {
        var packages = ReadPackageAssetsConfig();
        List<VersionAssetData> entries = ReadEntries(resVersionXml, out string version);
        foreach (VersionAssetData entry in entries)
            entry.PackageIndex = packages.GetValueOrDefault(entry.ID, entry.PackageIndex == ArchivePackageIndex ? ArchivePackageIndex : BasePackageIndex);
        if (!File.Exists(resVersionXml + ".just.bak"))
            File.Move(resVersionXml, resVersionXml + ".just.bak");
        VersionListSerializer.Write(resVersionXml, version, entries, []);
        Log.Info(resVersionXml);
    }

    /// <summary>
    /// Updates the version list: assigns the files in "SilentFiles.txt" to package 2, and all others to package 1. Also sets the build folder for all later
    /// packaging steps.
    /// </summary>
    public static void ModifyResversionXml(string localAssetBundlePath, string abfiles_product)
    {
        AceUtils.localAssetBundlePath = localAssetBundlePath;
        string list = Path.Combine(localAssetBundlePath, abfiles_product, RESVERSIONXML_NAME);
        var packages = ReadPackageAssetsConfig();
        List<VersionAssetData> entries = ReadEntries(list, out string version);
        foreach (VersionAssetData entry in entries)
            entry.PackageIndex = packages.ContainsKey(entry.ID) ? DeferredDownloadPackageIndex : BasePackageIndex;
        VersionListSerializer.Write(list, version, entries, []);
        Log.Info(list);
    }

    private static List<VersionAssetData> ReadEntries(string list, out string version) =>
        [.. ParserResVersionList(File.ReadAllText(list), out version).Select(pair => pair.Value)];

    /// <summary>Copies the files of the given entries. Returns the entries whose files exist.</summary>
    private static List<VersionAssetData> CopyExistingFiles(string folder, string product, IEnumerable<VersionAssetData> entries)
    {
        CreateDirectory(folder);
        var copied = new List<VersionAssetData>();
        foreach (VersionAssetData entry in entries)
        {
            string source = Path.Combine(product, entry.ID), copy = VirtualFileSystem.ResolvePathInFolder(folder, entry.ID)
                ?? throw new FormatException($"{entry.ID} is not a valid path.");
            if (!File.Exists(source))
            {
                Log.Warn($"{source} is in the version list, but does not exist.");
                continue;
            }
            CreateDirectory(Path.GetDirectoryName(copy)!);
            File.Copy(source, copy, overwrite: true);
            copied.Add(entry);
        }
        return copied;
    }

    private static string GetRelativePath(string folder, string file) => Path.GetRelativePath(folder, file.Replace('\\', '/')).Replace('\\', '/');

    private static bool LogFailureAndReturnFalse(string reason)
    {
        Log.Error(reason);
        return false;
    }
}
