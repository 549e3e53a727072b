namespace Frameward.Game.Update;

// The move at start-up, by which a newly installed package wins over older downloads.
public partial class ResourcesUpdater
{
    /// <summary>The digest of the packaged list beside which the local files were laid.</summary>
    private const string PackageKey = "UpdatePackage";

    private bool m_IsMovingRes;
    private double m_MoveStartTime;

    /// <summary>Brings the local resources in line with the packaged ones. Whatever fails, <see cref="MoveResFinishedEvent"/> follows.</summary>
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
    /// Downloads only complete the package for which they were fetched. Version numbers cannot tell whether that is still the one
    /// installed, and the move knows nothing of late files; so beside another package, downloads wait for the next check.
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

    /// <summary>With a lost list nobody knows of which version the downloads are, until the next check has looked at them.</summary>
    private IEnumerator<Wait> CopyPackagedList(bool isListLost) => ReadPackagedList(call => TryWrite(() =>
    {
        if (isListLost)
            MarkUnfinished();
        WriteList(call.Bytes);
    }));

    /// <summary>The list is written last, so a move that is interrupted is done again at the next start.</summary>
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
