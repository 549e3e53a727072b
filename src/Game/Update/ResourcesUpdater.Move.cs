namespace Frameward.Game.Update;

// The move at startup, which replaces older downloads with the files of a newly installed package.
public partial class ResourcesUpdater
{
    /// <summary>The preference that stores the digest of the packaged version list for which the local files were installed.</summary>
    private const string PackageKey = "UpdatePackage";

    private bool m_IsMovingRes;
    private double m_MoveStartTime;

    /// <summary>
    /// Replaces outdated downloads with the packaged files. <see cref="MoveResFinishedEvent"/> is always raised at the end, even after an error.
    /// </summary>
    public void PrepareResource()
    {
        m_MoveStartTime = Clock.RealNow;
        ResetCounters();
        InstalledFiles.PreloadLists();
        StartCoroutine(MovePackagedAssets());
    }

    private IEnumerator<Wait> MovePackagedAssets()
    {
        yield return Wait.NextFrame;
        yield return Wait.For(WaitForUpdateLock());
        bool hasList = File.Exists(LocalListPath);
        if (hasList)
        {
            yield return Wait.For(GetLocalRVL());
            yield return Wait.For(GetStreamRVL());
        }
        if (!hasList || !CompareVersion(m_LocalVersion, m_StreamVersion))
        {
            Preferences.Delete(PackageKey);
            Preferences.Save();
            if (hasList)
                yield return Wait.For(ParserLocalRVL());
            yield return Wait.For(m_LocalRVLDic == null ? CopyPackagedList(isListLost: hasList) : ApplyPackagedFiles());
        }
        yield return Wait.For(ReadPackagedList(CheckInstalledPackage));
        MoveResFinished(false);
    }

    /// <summary>
    /// Downloads are only valid together with the package for which they were made. The version number cannot show that another package
    /// was installed, so its digest is compared. If it has changed, battles are blocked until the next check.
    /// </summary>
    private void CheckInstalledPackage(HttpRequest packagedList)
    {
        string package = GameUtil.GetMd5(packagedList.Bytes);
        if (Preferences.GetString(PackageKey) == package || !File.Exists(LocalListPath))
            return;
        if (m_LocalRVLDic == null)
            SyncParseLocalRVL();
        bool hasDownloads = IsPatchMerged || m_LocalRVLDic == null || GetEntries(m_LocalRVLDic).Any(entry => File.Exists(GetAssetLocalPath(entry.ID)));
        Preferences.Set(PackageKey, package);
        if (hasDownloads || !TryWrite(() => WriteList(packagedList.Bytes)))
            BlockBattles();
        Preferences.Save();
    }

    /// <summary>Without the old local list, the version of the downloads is unknown until the next check has scanned them.</summary>
    private IEnumerator<Wait> CopyPackagedList(bool isListLost) => ReadPackagedList(call => TryWrite(() =>
    {
        if (isListLost)
            MarkUnfinished();
        WriteList(call.Bytes);
    }));

    /// <summary>The version list is written last, so that an interrupted move is repeated at the next start.</summary>
    private IEnumerator<Wait> ApplyPackagedFiles()
    {
        yield return Wait.For(ParserStreamRVL());
        if (m_StreamRVLDic == null)
            yield break;
        foreach (var (id, local) in m_LocalRVLDic!)
        {
            if (!m_StreamRVLDic.TryGetValue(id, out var packaged) || packaged.Md5 == local.Md5)
                continue;
            (local.Md5, local.UnpackedMd5, local.Size) = (packaged.Md5, null, packaged.Size);
            DeleteAsset(GetAssetLocalPath(id), marksUnfinished: false);
        }
        m_LocalVersion = m_StreamVersion;
        yield return Wait.NextFrame;
        TryWriteLocalRVL();
    }

    private void MoveResFinished(bool dirty)
    {
        Log.Info($"Move Finished... Total time: {(float)(Clock.RealNow - m_MoveStartTime)}");
        if (!CompareVersion(m_LocalVersion, m_ServerVersion) && !_hasMissedFile)
            m_LocalVersion = m_ServerVersion;
        if (dirty && TryWriteLocalRVL() && !_hasMissedFile)
            MarkFinished();
        _knownListDigest = InstalledFiles.GetDigest(LocalListPath);
        ReleaseUpdateLock();
        MoveResFinishedEvent?.Invoke();
        (m_ServerRVLDic, m_UpdateResList, m_IsMovingRes) = (null, null, false);
    }
}
