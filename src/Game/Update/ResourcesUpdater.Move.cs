using System.Text;

namespace Frameward.Game.Update;

public partial class ResourcesUpdater
{
    /// <summary>
    /// The preference key for the digest of the version list that is shipped with the game. A changed digest means that a new game package has been installed.
    /// </summary>
    private const string PackageDigestKey = "UpdatePackage";

    private const string InstalledReleaseKey = "UpdateRelease";

    /// <summary>
    /// The version of the release from which the installed files come. Levels that are downloaded later do not count. Not valid while <see cref="IsUpdateRequired"/>
    /// is true. Empty if the release is unknown, or if the game runs from source files.
    /// </summary>
    public static string InstalledRelease => GameUtil.ASSETBUNDLE_LOAD ? Preferences.GetString(InstalledReleaseKey) : "";

    private bool m_IsMovingRes;
    private double m_MoveStartTime;

    /// <summary>
    /// Deletes downloaded files that are older than the files in the game package. <see cref="MoveResFinishedEvent"/> is always raised at the end, even after
    /// an error.
    /// </summary>
    public void PrepareResource()
    {
        m_MoveStartTime = Clock.RealTime;
        ResetCounters();
        InstalledFiles.PreloadVersionLists();
        StartCoroutine(MovePackagedAssets());
    }

    private IEnumerator<Wait> MovePackagedAssets()
    {
        yield return Wait.NextFrame;
        yield return Wait.For(AcquireUpdateLock());
        bool hasList = File.Exists(LocalVersionListPath);
        if (hasList)
        {
            yield return Wait.For(GetLocalRVL());
            yield return Wait.For(GetStreamRVL());
        }
        else if (!HasDownloads())
        {
            ForgetDownloads(); // the player may have deleted the folder
        }
        if (!hasList || !CompareVersion(m_LocalVersion, m_StreamVersion))
        {
            Preferences.Delete(PackageDigestKey);
            Preferences.Save();
            if (hasList)
                yield return Wait.For(ParserLocalRVL());
            yield return Wait.For(m_LocalRVLDic == null ? CreateLocalVersionList(isListLost: hasList) : DeleteOutdatedDownloads());
        }
        byte[]? packagedList = null;
        yield return Wait.For(ReadPackagedVersionList(call => packagedList = call.ResponseBody));
        if (packagedList != null)
            yield return Wait.For(HandlePackageChange(packagedList));
        MoveResFinished(false);
    }

    /// <summary>
    /// Checks whether a new game package has been installed. Deletes downloads that are older than the package. If the downloads differ from the package in another
    /// way, blocks battles until the next update.
    /// </summary>
    private IEnumerator<Wait> HandlePackageChange(byte[] packagedList)
    {
        string package = GameUtil.GetMd5(packagedList);
        if (Preferences.GetString(PackageDigestKey) == package || !File.Exists(LocalVersionListPath))
            yield break;
        if (m_LocalRVLDic == null)
            SyncParseLocalRVL();
        string release = ReadRelease(packagedList);
        bool isInstalled;
        if (m_LocalRVLDic == null || GetEntries(m_LocalRVLDic).Any(entry => File.Exists(GetAssetLocalPath(entry.ID))))
        {
            yield return Wait.For(ParserStreamRVL());
            string? downloadedRelease = FindDownloadedRelease();
            bool areListsReliable = m_LocalRVLDic != null && m_StreamRVLDic != null && !IsUpdateRequired;
            bool areDownloadsOlder = areListsReliable && downloadedRelease != null && !CompareVersion(downloadedRelease, release);
            if (areDownloadsOlder)
                yield return Wait.For(DeleteOutdatedDownloads());
            else
                release = downloadedRelease ?? release;
            // If the player has received the release as an update before installing the new program, all files are already the same.
            isInstalled = areDownloadsOlder || areListsReliable && GetEntries(m_StreamRVLDic).All(MatchesLocalVersion);
        }
        else
        {
            isInstalled = TryWrite(() => ReplaceLocalVersionList(packagedList));
        }
        // Files that are not in the package may be outdated, even if the package has the same version as the server.
        if (IsPatchMerged)
            SetMissingFilesFlag();
        Preferences.Set(PackageDigestKey, package);
        if (isInstalled)
            Preferences.Set(InstalledReleaseKey, release);
        else
            BlockBattlesUntilUpdate();
        Preferences.Save();
    }

    /// <summary>
    /// Returns the release from which the downloads come, or null if it is unknown. Older versions of the game did not store it. The version in the local list is
    /// only reliable after the patch has been merged.
    /// </summary>
    private string? FindDownloadedRelease() => Preferences.GetString(InstalledReleaseKey) is { Length: > 0 } release ? release : IsPatchMerged ? m_LocalVersion : null;

    /// <summary>Returns the release in a packaged version list, or an empty string if the list is corrupted.</summary>
    private static string ReadRelease(byte[] packagedList)
    {
        try
        {
            return VersionListSerializer.ReadRelease(Encoding.UTF8.GetString(packagedList)) is var release && IsValidVersion(release) ? release : "";
        }
        catch (FormatException)
        {
            return "";
        }
    }

    /// <summary>
    /// Resets the stored state of updates. Must be called when all downloads have been deleted. If the player has already received the reward for the silent
    /// patch, the patch does not run again. Instead, the next update downloads all missing files.
    /// </summary>
    internal static void ForgetDownloads()
    {
        bool isRewardGranted = GetSlientStep() == SilentState.GetRewardFinish;
        if (!isRewardGranted)
            Preferences.Delete(GameUtil.SilentPatchStateKey);
        MarkUpdateFinished();
        if (isRewardGranted)
            SetMissingFilesFlag();
    }

    /// <summary>Must be called when all downloads have been deleted.</summary>
    internal static void SetInstalledReleaseToPackage(byte[] packagedList) => Preferences.Set(InstalledReleaseKey, ReadRelease(packagedList));

    private bool HasDownloads() =>
        Directory.Exists(m_LocalResRootPath) && Directory.EnumerateFiles(m_LocalResRootPath, "*", SearchOption.AllDirectories).Any();

    /// <summary>Creates the local version list from the packaged one. If isListLost is true, the next update check scans for downloaded files.</summary>
    private IEnumerator<Wait> CreateLocalVersionList(bool isListLost) => ReadPackagedVersionList(call => TryWrite(() =>
    {
        if (isListLost)
            MarkUpdateUnfinished();
        ReplaceLocalVersionList(call.ResponseBody);
    }));

    /// <summary>Deletes outdated downloads and then updates the version list. If the game is closed in between, the next launch repeats the deletion.</summary>
    private IEnumerator<Wait> DeleteOutdatedDownloads()
    {
        yield return Wait.For(ParserStreamRVL());
        if (m_StreamRVLDic == null)
            yield break;
        foreach (var (id, local) in m_LocalRVLDic!)
        {
            if (!m_StreamRVLDic.TryGetValue(id, out var packaged) || packaged.Md5 == local.Md5)
                continue;
            (local.Md5, local.UnpackedMd5, local.Size) = (packaged.Md5, null, packaged.Size);
            DeleteAsset(GetAssetLocalPath(id), markUnfinished: false);
        }
        foreach (var (id, packaged) in m_StreamRVLDic)
            m_LocalRVLDic.TryAdd(id, packaged);
        m_LocalVersion = m_StreamVersion;
        yield return Wait.NextFrame;
        TryWriteLocalVersionList();
    }

    private void MoveResFinished(bool dirty)
    {
        Log.Info($"Move Finished... Total time: {(float)(Clock.RealTime - m_MoveStartTime)}");
        if (!CompareVersion(m_LocalVersion, m_ServerVersion) && !_hasFailedFiles)
            m_LocalVersion = m_ServerVersion;
        if (dirty && TryWriteLocalVersionList() && !_hasFailedFiles)
            MarkUpdateFinished();
        _lastKnownVersionListDigest = InstalledFiles.GetDigest(LocalVersionListPath);
        ReleaseUpdateLock();
        MoveResFinishedEvent?.Invoke();
        (m_ServerRVLDic, m_UpdateResList, m_IsMovingRes) = (null, null, false);
    }
}
