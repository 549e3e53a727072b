using System.Text;
using Newtonsoft.Json;

namespace Frameward.Game.Update;

// Reads and writes version lists and the installation data.
public partial class ResourcesUpdater
{
    /// <summary>The file name of a version list.</summary>
    public const string RVL = "ResVersion.xml";

    public const string TEMPRVL = "TempResVersion.xml", INSTALLDATA = "IVD.json", SUBPACK_UNZIPFILE = "patch.zip", SUBPACK_FILELIST = "flleList.txt";

    /// <summary>The name of the version list file. Only read by unused functions.</summary>
    public string RVL_B = RVL;

    /// <summary>The total size of all patch archives in KiB.</summary>
    public int m_LateUpdateZipSize;

    private OrderedMap<string, VersionAssetData>? m_LocalRVLDic, m_StreamRVLDic, m_ServerRVLDic, m_LateUpdateZipList;

    private string LocalVersionListPath => $"{m_LocalResRootPath}/{RVL}";
    private string PackagedVersionListPath => $"{m_StreamResRootPath}/{RVL}";
    private string InstallDataPath => $"{m_PackageDataRootPath}/{INSTALLDATA}";

    /// <summary>Parses a version list and returns its files, keyed by path. If a path occurs twice, the first entry is used.</summary>
    /// <exception cref="FormatException">The list is corrupted.</exception>
    public static OrderedMap<string, VersionAssetData> ParserResVersionList(string xml, out string version) =>
        VersionListSerializer.ToMapById(VersionListSerializer.Read(xml, VersionListSerializer.AssetElementName, out version));

    /// <summary>Returns whether version `a` is the same as or newer than version `b`. A missing version counts as outdated.</summary>
    public static bool CompareVersion(string? a, string? b) =>
        !string.IsNullOrEmpty(a) && (string.IsNullOrEmpty(b) || System.Version.Parse(a) >= System.Version.Parse(b));

    /// <summary>Finds the version in the text of a version list, without parsing the XML.</summary>
    public static string? ParseVersionFromByte(string? text)
    {
        const string versionPrefix = "Version=\"";
        int start = text?.IndexOf(versionPrefix, StringComparison.Ordinal) ?? -1;
        int end = start < 0 ? -1 : text!.IndexOf('"', start += versionPrefix.Length);
        return end < 0 ? null : text![start..end];
    }

    /// <summary>Returns the version from the first line of a version list file, or null if it cannot be read.</summary>
    public static string? ParseVersionFromXML(string path)
    {
        try
        {
            using Stream? stream = VirtualFileSystem.Open(path);
            return stream == null ? null : ParseVersionFromByte(new StreamReader(stream).ReadLine());
        }
        catch (Exception e) when (AtomicFile.IsFileSystemError(e))
        {
            return null;
        }
    }

    private static bool IsValidVersion(string? text) => System.Version.TryParse(text, out _);

    private static IEnumerable<VersionAssetData> GetEntries(OrderedMap<string, VersionAssetData>? list) => list?.Select(pair => pair.Value) ?? [];

    private string GetAssetLocalPath(string id) => VirtualFileSystem.ResolvePathInFolder(m_LocalResRootPath, id)
        ?? throw new FormatException($"\"{id}\" is not a valid resource path.");

    private string GetAssetServerPath(string id) => m_IsMovingRes ? $"{m_StreamResRootPath}/{id}" : Http.BuildUrl(m_ServerResRootPath, id);

    private OrderedMap<string, VersionAssetData> ParserVersionZipList(string xml, out string version)
    {
        var zips = VersionListSerializer.Read(xml, VersionListSerializer.ZipElementName, out version);
        m_LateUpdateZipSize = zips.Sum(zip => zip.Size);
        return VersionListSerializer.ToMapById(zips);
    }

    /// <summary>Returns the list if its version, file sizes and paths are valid. Otherwise throws a <see cref="FormatException"/>.</summary>
    private OrderedMap<string, VersionAssetData> ValidateList(OrderedMap<string, VersionAssetData> list, string version)
    {
        if (!IsValidVersion(version))
            throw new FormatException($"\"{version}\" is not a valid version number.");
        if (GetEntries(list).Any(entry => entry.Size < 0) || GetEntries(list).Sum(entry => (long)entry.Size) > int.MaxValue)
            throw new FormatException("The version list contains invalid file sizes.");
        foreach (var (id, _) in list)
            GetAssetLocalPath(id);
        return list;
    }

    private IEnumerator<Wait> GetLocalRVL()
    {
        string path = LocalVersionListPath;
        if (!File.Exists(path))
        {
            Log.Error("GetLocalRVL Fail " + path);
            path = PackagedVersionListPath;
        }
        yield return Wait.NextFrame;
        m_LocalVersion = ValidateVersion(ParseVersionFromXML(path), "GetLocalRVL Fail " + path);
    }

    private IEnumerator<Wait> GetStreamRVL()
    {
        string errorMessage = "GetStreamRVL Fail " + PackagedVersionListPath;
        if (string.IsNullOrEmpty(m_StreamVersion))
            yield return Wait.For(ReadPackagedVersionList(call =>
                m_StreamVersion = ValidateVersion(ParseVersionFromByte(call.Text), errorMessage)));
    }

    private string? ValidateVersion(string? version, string errorMessage)
    {
        if (IsValidVersion(version))
            return version;
        Log.Error(errorMessage);
        SendErrorCode(ErrorState.LocalRVLError);
        return null;
    }

    private IEnumerator<Wait> ReadPackagedVersionList(Action<HttpRequest> onRead)
    {
        using HttpRequest call = Http.Get(PackagedVersionListPath);
        yield return Wait.For(call);
        if (call.Error == "")
            onRead(call);
        else
            Log.Error($"Load PackagedAssets failed: {call.Error}\n{PackagedVersionListPath}");
    }

    private IEnumerator<Wait> ParserLocalRVL()
    {
        SyncParseLocalRVL();
        yield return Wait.NextFrame;
    }

    private IEnumerator<Wait> ParserStreamRVL()
    {
        ReadVersionList(PackagedVersionListPath, ref m_StreamRVLDic, ref m_StreamVersion);
        yield return Wait.NextFrame;
    }

    private void SyncParseLocalRVL() => ReadVersionList(LocalVersionListPath, ref m_LocalRVLDic, ref m_LocalVersion);

    /// <summary>Reads a version list. Keeps the old values if the file does not exist, and sets them to null if the file is corrupted.</summary>
    private void ReadVersionList(string location, ref OrderedMap<string, VersionAssetData>? list, ref string? version)
    {
        try
        {
            if (VirtualFileSystem.Read(location) is not { } data)
                return;
            list = ValidateList(ParserResVersionList(Encoding.UTF8.GetString(data), out string read), read);
            version = read;
        }
        catch (Exception e) when (e is FormatException || AtomicFile.IsFileSystemError(e))
        {
            (list, version) = (null, null);
            Log.Error($"Read Local RVL failed: {e.Message}");
            SendErrorCode(ErrorState.LocalRVLError);
        }
    }

    /// <summary>Downloads the server's version list. If this fails, <see cref="m_ServerRVLDic"/> is null.</summary>
    private IEnumerator<Wait> ParserServerRVL()
    {
        m_ServerRVLDic = null;
        string url = $"{m_ServerResRootPath!.TrimEnd('/')}/{RVL}";
        using HttpRequest call = Http.Get(url).SetIdleTimeout(IdleTimeoutSeconds);
        yield return Wait.For(call);
        if (call.Error != "")
            Log.Error($"Compressed RVL load failed: {call.Error}\nURL: {url}");
        if (call.Error != "" || !TryParseServerVersionList(call.Text))
            SendErrorCode(ErrorState.ServerRVLError);
    }

    private bool TryParseServerVersionList(string xml)
    {
        try
        {
            var files = ValidateList(ParserResVersionList(xml, out string version), version);
            m_LateUpdateZipList = ValidateList(ParserVersionZipList(xml, out _), version);
            (m_ServerRVLDic, m_ServerVersion) = (files, version);
            return true;
        }
        catch (Exception e) when (e is FormatException or OverflowException)
        {
            Log.Error(e.Message);
            return false;
        }
    }

    /// <summary>Writes the local version list. An unknown version is written as 0.0, so that it is older than any other.</summary>
    private void WriteLocalRVL()
    {
        InstalledFiles.DeleteConflictingPaths(LocalVersionListPath);
        if (m_LocalRVLDic is { Count: > 0 })
            VersionListSerializer.Write(LocalVersionListPath, IsValidVersion(m_LocalVersion) ? m_LocalVersion! : "0.0", GetEntries(m_LocalRVLDic), [],
                isLocal: true);
        _lastKnownVersionListDigest = InstalledFiles.GetDigest(LocalVersionListPath);
        InstalledFiles.InvalidateVersionLists();
    }

    private void ReplaceLocalVersionList(byte[] packagedList)
    {
        InstalledFiles.DeleteConflictingPaths(LocalVersionListPath);
        AtomicFile.Write(LocalVersionListPath, packagedList);
        InstalledFiles.InvalidateVersionLists();
    }

    private bool TryWriteLocalVersionList()
    {
        if (TryWrite(WriteLocalRVL))
            return true;
        RaisePendingError();
        return false;
    }

    private void WriteInstallVersionData(string resVersion, bool isSub)
    {
        DeleteDir(m_PackageDataRootPath);
        var record = new InstallData { AppVersion = Application.Version, ResVersion = resVersion, isSub = isSub };
        AtomicFile.Write(InstallDataPath, Encoding.UTF8.GetBytes(JsonConvert.SerializeObject(record)));
    }
}
