using System.Text;
using Frameward.Game.Config.Database;

namespace Frameward.Game.Update;

/// <summary>
/// Decides whether a resource file is read from the downloads or from the package. If a required file is missing or corrupted, battles are blocked until the
/// next update, because they could desync.
/// </summary>
public static class InstalledFiles
{
    /// <summary>Folders whose files are not required for battles, because they only contain sounds and images.</summary>
    private static readonly string[] _optionalFolders =
        ["audio/", "effect/", "ui/atlas/", "ui/background/", "ui/buff/", "ui/face/", "ui/skill/", "ui/sprite/"];

    private static volatile Task<VersionLists>? _versionLists;

    /// <summary>True if a corrupted file has been found since the last update or restart.</summary>
    public static bool HasCorruptedRequiredFile { get; private set; }

    private static string Root => GameUtil.GetRuntimeResPath();
    private static string LocalVersionListPath => $"{Root}/{ResourcesUpdater.RVL}";
    private static string PackagedVersionListPath => $"{GameUtil.GetStreamingLoadUrl()}/{ResourcesUpdater.RVL}";

    /// <summary>Returns the path to read a resource file from, or null if `file` is not a valid relative path. The file may not exist.</summary>
    public static string? ResolvePath(string file)
    {
        if (VirtualFileSystem.ResolvePathInFolder(Root, file) is not { } local)
            return null;
        string packaged = $"{GameUtil.GetStreamingLoadUrl()}/{file}";
        bool isDownloaded = File.Exists(local);
        // When the game runs from a source checkout, ignore updates that an installed game has downloaded to the same folder.
        if (!GameUtil.ASSETBUNDLE_LOAD)
            return isDownloaded && !File.Exists(LocalVersionListPath) ? local : packaged;

        VersionLists lists = (_versionLists ??= Task.FromResult(new VersionLists())).Result;
        if (isDownloaded && lists.IsDownloadValid(file, local))
            return local;
        if (isDownloaded || !lists.IsPackagedFileCurrent(file))
            ScheduleFileRepair(file, isDownloaded && lists.IsLocalListReadable ? local : null);
        return packaged;
    }

    /// <summary>Deletes all downloads, so that the game uses its packaged resources again. Returns false if a file operation fails.</summary>
    public static bool DeleteDownloads()
    {
        Log.Warn("Deleting all downloaded resources.");
        try
        {
            byte[] list = VirtualFileSystem.Read(PackagedVersionListPath) ?? throw new FileNotFoundException("The package has no version list.");
            DBService.Instance.CloseDB();
            if (Directory.Exists(Root))
                Directory.Delete(Root, recursive: true);
            DeleteConflictingPaths(LocalVersionListPath);
            AtomicFile.Write(LocalVersionListPath, list);
            ResourcesUpdater.SetInstalledReleaseToPackage(list);
        }
        catch (Exception e) when (AtomicFile.IsFileSystemError(e))
        {
            Log.Exception(e);
            return false;
        }
        ResourcesUpdater.ForgetDownloads();
        InvalidateVersionLists();
        return true;
    }

    /// <summary>Returns whether the file is required for battles. Only sounds and images are optional.</summary>
    internal static bool IsRequired(string file) => !_optionalFolders.Any(folder => file.StartsWith(folder, StringComparison.OrdinalIgnoreCase));

    /// <summary>Deletes files and folders that prevent the creation of a file at the given path.</summary>
    internal static void DeleteConflictingPaths(string path)
    {
        if (Directory.Exists(path))
            Directory.Delete(path, recursive: true);
        for (string? folder = Path.GetDirectoryName(path); folder?.Length >= Root.Length; folder = Path.GetDirectoryName(folder))
        {
            if (File.Exists(folder))
                File.Delete(folder);
        }
    }

    /// <summary>Returns the MD5 digest of a file, or an empty string if the file cannot be read.</summary>
    internal static string GetDigest(string path)
    {
        try
        {
            return AtomicFile.ComputeMd5(path);
        }
        catch (Exception e) when (AtomicFile.IsFileSystemError(e))
        {
            Log.Warn(e.Message);
            return "";
        }
    }

    /// <summary>Starts reading the version lists on a worker thread, so that parsing them does not delay startup.</summary>
    internal static void PreloadVersionLists() => _versionLists = Task.Run(static () => new VersionLists());

    /// <summary>Discards the loaded version lists, so that they are read again when the next file is requested.</summary>
    internal static void InvalidateVersionLists() => (_versionLists, HasCorruptedRequiredFile) = (null, false);

    private static void ScheduleFileRepair(string file, string? damagedPath)
    {
        Log.Warn($"The resource file {file} does not match the version list. The next update will replace it.");
        bool isRequired = IsRequired(file);
        if (isRequired && !HasCorruptedRequiredFile)
            ApplicationHost.Instance?.RequestResourceRepair();
        HasCorruptedRequiredFile |= isRequired;
        if (ResourcesUpdater.IsUpdateRequired)
            return; // the version list may be outdated
        if (isRequired)
            ResourcesUpdater.BlockBattlesUntilUpdate();
        else
            ResourcesUpdater.SetMissingFilesFlag();
        try
        {
            if (damagedPath != null)
                File.Delete(damagedPath);
        }
        catch (Exception e) when (AtomicFile.IsFileSystemError(e))
        {
            Log.Exception(e);
        }
    }

    /// <summary>The version lists of the downloaded files and of the packaged files.</summary>
    private sealed class VersionLists
    {
        private readonly OrderedMap<string, VersionAssetData>? _localVersionList = Read(LocalVersionListPath);
        private readonly OrderedMap<string, VersionAssetData> _packagedVersionList = Read(PackagedVersionListPath) ?? new();

        public bool IsLocalListReadable => _localVersionList != null;

        /// <summary>
        /// Returns whether a download matches the local version list. Files that are not in the list are accepted, because assets that are downloaded on demand
        /// are not added to it.
        /// </summary>
        public bool IsDownloadValid(string file, string path) =>
            IsLocalListReadable && (!_localVersionList!.TryGetValue(file, out VersionAssetData? entry) || GetDigest(path) == entry.LocalFileMd5);

        public bool IsPackagedFileCurrent(string file) => IsLocalListReadable && (!_localVersionList!.TryGetValue(file, out VersionAssetData? entry)
            || _packagedVersionList.TryGetValue(file, out VersionAssetData? packaged) && packaged.Md5 == entry.Md5);

        /// <summary>Reads a version list. Returns an empty list if the file does not exist, or null if it is corrupted or cannot be read.</summary>
        private static OrderedMap<string, VersionAssetData>? Read(string location)
        {
            try
            {
                return VirtualFileSystem.Read(location) is { } data ? ResourcesUpdater.ParserResVersionList(Encoding.UTF8.GetString(data), out _) : new();
            }
            catch (Exception e) when (e is FormatException || AtomicFile.IsFileSystemError(e))
            {
                Log.Warn($"{location}: {e.Message}");
                return null;
            }
        }
    }
}
