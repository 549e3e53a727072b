namespace Frameward.Game.Update;

public partial class ResourcesUpdater
{
    /// <summary>
    /// The preference key for the digest of the version list that is shipped with the game. A changed digest means that a new game package has been installed.
    /// </summary>
    private const string PackageDigestKey = "UpdatePackage";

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
        if (!hasList || !CompareVersion(m_LocalVersion, m_StreamVersion))
        {
            Preferences.Delete(PackageDigestKey);
            Preferences.Save();
            if (hasList)
                yield return Wait.For(ParserLocalRVL());
            yield return Wait.For(m_LocalRVLDic == null ? CreateLocalVersionList(isListLost: hasList) : DeleteOutdatedDownloads());
        }
        yield return Wait.For(ReadPackagedVersionList(HandlePackageChange));
        MoveResFinished(false);
    }

    /// <summary>
    /// Checks whether a new game package has been installed. If files downloaded for the old package are still present, blocks battles until the next update.
    /// </summary>
    private void HandlePackageChange(HttpRequest packagedList)
    {
        string package = GameUtil.GetMd5(packagedList.ResponseBody);
        if (Preferences.GetString(PackageDigestKey) == package || !File.Exists(LocalVersionListPath))
            return;
        if (m_LocalRVLDic == null)
            SyncParseLocalRVL();
        bool hasDownloads = IsPatchMerged || m_LocalRVLDic == null || GetEntries(m_LocalRVLDic).Any(entry => File.Exists(GetAssetLocalPath(entry.ID)));
        Preferences.Set(PackageDigestKey, package);
        if (hasDownloads || !TryWrite(() => ReplaceLocalVersionList(packagedList.ResponseBody)))
            BlockBattlesUntilUpdate();
        Preferences.Save();
    }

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
