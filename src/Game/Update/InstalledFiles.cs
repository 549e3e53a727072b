using System.Text;
using Frameward.Game.Config.Database;

namespace Frameward.Game.Update;

/// <summary>
/// Decides which copy of a resource file serves: the downloaded one, or that of the package. Either must be the one that the local version
/// list names, since a battle from any other would go its own way in silence. If neither is, the packaged one serves the title and the
/// update, and nothing is played until that has fetched the right one. Sounds and pictures decide nothing, and are not waited for.
/// </summary>
public static class InstalledFiles
{
    /// <summary>Folders with nothing but sounds and pictures.</summary>
    private static readonly string[] _cosmeticFolders =
        ["audio/", "effect/", "ui/atlas/", "ui/background/", "ui/buff/", "ui/face/", "ui/skill/", "ui/sprite/"];

    private static volatile Task<VersionLists>? _lists;

    /// <summary>A file was found damaged, and neither an update nor a restart has come since.</summary>
    public static bool IsDamaged { get; private set; }

    private static string Root => GameUtil.GetRuntimeResPath();
    private static string LocalListPath => $"{Root}/{ResourcesUpdater.RVL}";
    private static string PackagedListPath => $"{GameUtil.GetStreamingLoadUrl()}/{ResourcesUpdater.RVL}";

    /// <summary>Where to read a file, by its path below either root; null when that is no path. There need not be a file.</summary>
    public static string? Locate(string file)
    {
        if (FileLocations.ResolveBelow(Root, file) is not { } local)
            return null;
        string packaged = $"{GameUtil.GetStreamingLoadUrl()}/{file}";
        bool isDownloaded = File.Exists(local);
        // A checkout may share its home with an installed game, whose updates are not meant for it.
        if (!GameUtil.ASSETBUNDLE_LOAD)
            return isDownloaded && !File.Exists(LocalListPath) ? local : packaged;

        VersionLists lists = (_lists ??= Task.FromResult(new VersionLists())).Result;
        if (isDownloaded && lists.MatchesDownload(file, local))
            return local;
        if (isDownloaded || !lists.MatchesPackaged(file))
            HandleWrongFile(file, isDownloaded && lists.IsReadable ? local : null);
        return packaged;
    }

    /// <summary>Drops all downloads: the game is as it was shipped. False when the disk refuses.</summary>
    public static bool Restore()
    {
        Log.Warn("All downloads are dropped.");
        try
        {
            byte[] list = FileLocations.Read(PackagedListPath) ?? throw new FileNotFoundException("The package has no version list.");
            DBService.Instance.CloseDB();
            if (Directory.Exists(Root))
                Directory.Delete(Root, recursive: true);
            RemoveBlockingEntries(LocalListPath);
            AtomicFile.Write(LocalListPath, list);
        }
        catch (Exception e) when (AtomicFile.IsDiskError(e))
        {
            Log.Exception(e);
            return false;
        }
        Preferences.Delete(GameUtil.SilentStateKey);
        ResourcesUpdater.MarkFinished();
        ResetLists();
        return true;
    }

    /// <summary>Whether nothing may be played without the right copy of a file.</summary>
    internal static bool IsRequired(string file) => !_cosmeticFolders.Any(folder => file.StartsWith(folder, StringComparison.OrdinalIgnoreCase));

    /// <summary>
    /// Makes room for a file below the root. A folder may stand in its place, or a file in that of a folder, and neither gives way by itself.
    /// </summary>
    internal static void RemoveBlockingEntries(string path)
    {
        if (Directory.Exists(path))
            Directory.Delete(path, recursive: true);
        for (string? folder = Path.GetDirectoryName(path); folder?.Length >= Root.Length; folder = Path.GetDirectoryName(folder))
        {
            if (File.Exists(folder))
                File.Delete(folder);
        }
    }

    /// <summary>The digest of a file; of one that cannot be read, empty, which is that of none.</summary>
    internal static string GetDigest(string path)
    {
        try
        {
            return AtomicFile.ComputeMd5(path);
        }
        catch (Exception e) when (AtomicFile.IsDiskError(e))
        {
            Log.Warn(e.Message);
            return "";
        }
    }

    /// <summary>Reads the lists on a worker. The first XML document of a run takes longer than all digests of the start.</summary>
    internal static void PreloadLists() => _lists = Task.Run(static () => new VersionLists());

    /// <summary>The next file is held against the lists as they are then.</summary>
    internal static void ResetLists() => (_lists, IsDamaged) = (null, false);

    private static void HandleWrongFile(string file, string? damagedPath)
    {
        Log.Warn($"The resource file {file} is not the one that was installed. An update will replace it.");
        bool isRequired = IsRequired(file);
        if (isRequired && !IsDamaged)
            ApplicationHost.Instance?.RequestRepair();
        IsDamaged |= isRequired;
        if (ResourcesUpdater.IsUnfinished)
            return; // the list may be older than the file
        if (isRequired)
            ResourcesUpdater.BlockBattles();
        else
            ResourcesUpdater.MarkMissingFiles();
        try
        {
            if (damagedPath != null)
                File.Delete(damagedPath);
        }
        catch (Exception e) when (AtomicFile.IsDiskError(e))
        {
            Log.Exception(e);
        }
    }

    /// <summary>The version lists of the downloads and of the package.</summary>
    private sealed class VersionLists
    {
        private readonly OrderedMap<string, VersionAssetData>? _local = Read(LocalListPath);
        private readonly OrderedMap<string, VersionAssetData> _packaged = Read(PackagedListPath) ?? new();

        public bool IsReadable => _local != null;

        /// <summary>A file without an entry was fetched by itself, and is taken as it is.</summary>
        public bool MatchesDownload(string file, string path) =>
            IsReadable && (!_local!.TryGetValue(file, out VersionAssetData? entry) || GetDigest(path) == entry.StoredMd5);

        public bool MatchesPackaged(string file) => IsReadable && (!_local!.TryGetValue(file, out VersionAssetData? entry)
            || _packaged.TryGetValue(file, out VersionAssetData? packaged) && packaged.Md5 == entry.Md5);

        /// <summary>Empty when there is none, null when it is damaged.</summary>
        private static OrderedMap<string, VersionAssetData>? Read(string location)
        {
            try
            {
                return FileLocations.Read(location) is { } data ? ResourcesUpdater.ParserResVersionList(Encoding.UTF8.GetString(data), out _) : new();
            }
            catch (Exception e) when (e is FormatException || AtomicFile.IsDiskError(e))
            {
                Log.Warn($"{location}: {e.Message}");
                return null;
            }
        }
    }
}
