using Frameward.Game.Shell.Resources;

namespace Frameward.Game.Update;

/// <summary>Updates the local resources to the version on the resource server. This file contains the update check.</summary>
public partial class ResourcesUpdater : Component
{
    public enum ResState
    {
        None = 0,
        NeedMove = 1,
        NeedUpdate = 2,
    }

    public enum ErrorState
    {
        /// <summary>The state after an error has been reported. Further errors are ignored.</summary>
        MaxError = -1,
        None = 0,
        ServerRVLError = 1,
        LocalRVLError = 2,
        WriteFileError = 3,
        DeleteFileError = 4,
        FileMD5InValid = 5,
        NetError = 6,
    }

    private const string UpdateUnfinishedKey = "UpdateUnfinished", MissingFilesKey = "UpdateHasGap";

    /// <summary>The time in seconds after which a request fails if the server sends no data.</summary>
    public static float IdleTimeoutSeconds { get; set; } = 15;

    private string m_LocalResRootPath = "", m_StreamResRootPath = "", m_PackageDataRootPath = "";
    private string? m_ServerResRootPath;
    private string? m_LocalVersion = "", m_StreamVersion = "", m_ServerVersion;
    private List<VersionAssetData>? m_UpdateResList;
    private int m_CurrentUpdateSize, m_UpdatedSize, m_OldUpdatedSize, m_UpdatedResNumber, m_UpdateTotalNumber;
    private int m_IgnoreResVersionCompare;
    private volatile bool m_isThreadAysn;
    private ErrorState m_curErrorState;

    /// <summary>Prevents multiple processes from updating the same files at the same time.</summary>
    private static readonly InterProcessFileLock _updateLock = new("update.lock");

    /// <summary>The digest of the local version list when this process last read or wrote it. Used to detect changes by other processes.</summary>
    private static string _lastKnownVersionListDigest = "";

    private bool _hasUpdateLock;

    /// <summary>Whether at least one file could not be downloaded or saved.</summary>
    private volatile bool _hasFailedFiles;

    public event UpdateStateDelegate? MoveResFinishedEvent;
    public event CheckUpdateDelegate? CheckUpdateEvent;
    public event UpdateErrorDelegate? UpdateErrorEvent;
    public event UpdateStateDelegate? OnUpdatingEvent;

    /// <summary>Whether required files may be outdated or corrupted. If so, battles are blocked until an update is completed.</summary>
    public static bool IsUpdateRequired => Preferences.Has(UpdateUnfinishedKey);

    /// <summary>Whether the local version list may be wrong. If true, the next update check scans the local files instead of relying on the list.</summary>
    private static bool MustScanFiles => IsUpdateRequired || Preferences.Has(MissingFilesKey);

    public string? Version => m_LocalVersion;

    /// <summary>True if another process has updated the files, so the loaded resources are outdated.</summary>
    public bool AreLoadedFilesOutdated { get; private set; }

    /// <summary>The size of the downloaded files in KiB.</summary>
    public int UpdatedSize => m_UpdatedSize;

    public int UpdateTotalSize => m_CurrentUpdateSize;
    public int UpdateTotalNumber => m_UpdateTotalNumber;
    public int UpdatedNumber => m_UpdatedResNumber;

    /// <summary>Sets the URL of the resource server for this updater and for <see cref="ResourcesManager"/>.</summary>
    public void SetResServerUrl(string? url)
    {
        m_ServerResRootPath = url;
        ResourcesManager.Instance.SetResServerUrl(url);
    }

    /// <summary>Sets the version of the files on the server. Must be called before <see cref="CheckUpdater"/>.</summary>
    public void SetServerVersion(string? version) => m_ServerVersion = version;

    /// <summary>Checks for updates. Reports the result through <see cref="CheckUpdateEvent"/>, or an error through <see cref="UpdateErrorEvent"/>.</summary>
    public void CheckUpdater()
    {
        if (string.IsNullOrEmpty(m_ServerResRootPath))
        {
            Log.Error("Resources Server Url is null...");
            return;
        }
        ResetCounters();
        (m_isThreadAysn, m_curErrorState, _hasFailedFiles) = (false, ErrorState.None, false);
        (m_LocalVersion, _newestUpdater) = (null, this);
        m_IgnoreResVersionCompare = GameChannelConfig.Load()?.id?.Contains("trunkInner") == true ? 1 : 0;
        Log.Info($"ResourcesUpdater,trunkInner IgnoreResVersionCompare = {m_IgnoreResVersionCompare}");
        StartCoroutine(OnUpdateVersionResFast());
    }

    /// <summary>Destroys this updater and cancels its downloads. The background patch (see <see cref="SilentState"/>) is not cancelled and continues.</summary>
    public void RemoveUpdater()
    {
        Log.Info("RemoveUpdater");
        CancelDownloads();
        StopCoroutines();
        ReleaseUpdateLock();
        (m_LocalRVLDic, m_UpdateResList, m_ServerRVLDic) = (null, null, null);
        Destroy();
    }

    protected override void OnCreate()
    {
        m_LocalResRootPath = GameUtil.GetRuntimeResPath();
        m_StreamResRootPath = GameUtil.GetStreamingLoadUrl();
        m_PackageDataRootPath = Application.UserDataFolder + "/idata";
    }

    protected override void OnUpdate()
    {
        if (m_UpdatedSize != m_OldUpdatedSize)
        {
            m_OldUpdatedSize = m_UpdatedSize;
            OnUpdatingEvent?.Invoke();
        }
        RaisePendingError();
    }

    protected override void OnDestroy()
    {
        CancelDownloads();
        ReleaseUpdateLock();
        // The patch download continues in the background, but must not call scripts that no longer exist.
        (OnUpdatingEvent, UpdateErrorEvent, OnUnZipStart, OnUnZipEvent, OnUnZipEnd) = (null, null, null, null, null);
    }

    private void ResetCounters() => m_CurrentUpdateSize = m_UpdatedSize = m_OldUpdatedSize = m_UpdatedResNumber = m_UpdateTotalNumber = 0;

    private IEnumerator<Wait> AcquireUpdateLock()
    {
        if (!_updateLock.TryAcquire())
        {
            Log.Info("Waiting for another process that is updating the same files.");
            yield return Wait.For(_updateLock.Acquire());
            InstalledFiles.PreloadVersionLists();
        }
        _hasUpdateLock = true;
    }

    private void ReleaseUpdateLock()
    {
        if (_hasUpdateLock)
            _updateLock.Release();
        _hasUpdateLock = false;
    }

    private IEnumerator<Wait> OnUpdateVersionResFast()
    {
        yield return Wait.For(AcquireUpdateLock());
        AreLoadedFilesOutdated = InstalledFiles.GetDigest(LocalVersionListPath) != _lastKnownVersionListDigest;
        yield return Wait.For(GetLocalRVL());
        bool hasSlientResource = !IsPatchMerged;
        Log.Info($"isSlientFinish: {GetSlientStep()}");
        if (!string.IsNullOrEmpty(m_ServerVersion) && !IsValidVersion(m_ServerVersion))
        {
            SendErrorCode(ErrorState.ServerRVLError);
            yield break;
        }
        if (!hasSlientResource && IsUpToDate())
        {
            EndUpdate();
            yield break;
        }
        yield return Wait.For(ParserLocalRVL());
        yield return Wait.For(ParserServerRVL());
        if (m_ServerRVLDic == null)
            yield break;
        yield return Wait.For(CompareWithRVL());
        if (hasSlientResource)
        {
            Log.Info(m_LateUpdateZipList == null ? "m_LateUpdateZipList is null" : $"m_LateUpdateZipList: {m_LateUpdateZipList.Count}");
            m_LateUpdateResList!.AddRange(GetEntries(m_LateUpdateZipList));
            _expectedFiles = [.. GetEntries(m_ServerRVLDic)];
        }
        FinishUpdateCheck();
    }

    /// <summary>Returns whether the installed files are up to date. The version number alone is not reliable after an interrupted update.</summary>
    private bool IsUpToDate() => CompareVersion(m_LocalVersion, m_ServerVersion) && m_IgnoreResVersionCompare == 0 && !MustScanFiles;

    private void FinishUpdateCheck()
    {
        if (m_UpdateResList is { Count: > 0 })
            CheckUpdateEvent?.Invoke(ResState.NeedUpdate);
        else
            EndUpdate();
    }

    private IEnumerator<Wait> CompareWithRVL()
    {
        Log.Info("CompareWithRVL");
        if (MustScanFiles)
            yield return Wait.For(RebuildLocalVersionList());
        if (m_LocalRVLDic != null && m_ServerRVLDic != null)
            yield return Wait.For(DeleteLowVersionRes([.. GetEntries(m_LocalRVLDic).Select(entry => entry.ID).Where(id => !m_ServerRVLDic.ContainsKey(id))]));
        m_UpdateResList = [.. GetEntries(m_ServerRVLDic).Where(MustDownloadNow)];
        m_LateUpdateResList = [];
        m_CurrentUpdateSize = m_UpdateResList.Sum(entry => entry.Size);
        m_UpdatedSize = 0;
        GameLog.Log($"m_ServerRVLDic = {m_ServerRVLDic?.Count}, m_LocalRVLDic = {m_LocalRVLDic?.Count} m_UpdateResList = {m_UpdateResList.Count}");
        m_UpdateTotalNumber = m_UpdateResList.Count;
    }

    /// <summary>
    /// Returns whether this update must download the file. Missing files that are not required at startup are downloaded later in the background.
    /// </summary>
    private bool MustDownloadNow(VersionAssetData entry) =>
        m_LocalRVLDic?.ContainsKey(entry.ID) == true ? !MatchesLocalVersion(entry) : IsPatchMerged || entry.PackageIndex <= 1;

    private bool MatchesLocalVersion(VersionAssetData entry) =>
        m_LocalRVLDic != null && m_LocalRVLDic.TryGetValue(entry.ID, out var local) && local.Md5 == entry.Md5;

    /// <summary>Creates the local version list from the existing files. After an interrupted update, the saved list may be outdated.</summary>
    private IEnumerator<Wait> RebuildLocalVersionList()
    {
        yield return Wait.For(ParserStreamRVL());
        OrderedMap<string, VersionAssetData>? listed = m_LocalRVLDic;
        VersionAssetData[] known = [.. GetEntries(m_ServerRVLDic).Concat(GetEntries(m_LocalRVLDic))];
        var scan = Task.Run(() => VersionListSerializer.ToMapById(known.DistinctBy(entry => entry.ID).Select(Find).OfType<VersionAssetData>()));
        yield return Wait.For(scan);
        m_LocalRVLDic = scan.IsCompletedSuccessfully ? scan.Result : null;

        VersionAssetData? Find(VersionAssetData entry)
        {
            string path = GetAssetLocalPath(entry.ID);
            if (File.Exists(path))
            {
                string md5 = InstalledFiles.GetDigest(path);
                return listed != null && listed.TryGetValue(entry.ID, out var old) && old.LocalFileMd5 == md5
                    ? old : new VersionAssetData { ID = entry.ID, Md5 = md5, Size = entry.Size };
            }
            return m_StreamRVLDic != null && m_StreamRVLDic.TryGetValue(entry.ID, out var packaged) ? packaged : null;
        }
    }

    private IEnumerator<Wait> DeleteLowVersionRes(string[] ids)
    {
        if (ids.Length > 0)
            Log.Info("Delete low version resources...");
        foreach (string id in ids)
        {
            DeleteAsset(GetAssetLocalPath(id), markUnfinished: true);
            m_LocalRVLDic!.Remove(id);
        }
        yield return Wait.NextFrame;
    }

    private void DeleteAsset(string path, bool markUnfinished) => Delete(() =>
    {
        if (!File.Exists(path))
            return;
        if (markUnfinished)
            MarkUpdateUnfinished();
        File.Delete(path);
    });

    private void DeleteDir(string dir) => Delete(() =>
    {
        if (Directory.Exists(dir))
            Directory.Delete(dir, recursive: true);
    });

    private void Delete(Action deletion) => TryRunFileOperation(deletion, ErrorState.DeleteFileError);

    private bool TryWrite(Action write) => TryRunFileOperation(write, ErrorState.WriteFileError);

    private bool TryRunFileOperation(Action operation, ErrorState failure)
    {
        try
        {
            operation();
            return true;
        }
        catch (Exception e) when (AtomicFile.IsFileSystemError(e))
        {
            Log.Error(e.Message);
            SendErrorCode(failure);
            return false;
        }
    }

    /// <summary>Marks the update as unfinished. Must be called before a file is changed. Throws an exception if the preferences cannot be saved.</summary>
    private static void MarkUpdateUnfinished()
    {
        if (IsUpdateRequired)
            return;
        Preferences.Set(UpdateUnfinishedKey, 1);
        if (Preferences.Save())
            return;
        Preferences.Delete(UpdateUnfinishedKey);
        throw new IOException("The update cannot start, because the preferences cannot be saved.");
    }

    /// <summary>Blocks battles until the next update. If the preferences cannot be saved, the block only lasts until the application is closed.</summary>
    internal static void BlockBattlesUntilUpdate()
    {
        Preferences.Set(UpdateUnfinishedKey, 1);
        Preferences.Save();
    }

    /// <summary>Records that sounds or images may be missing. The next update check then scans the local files.</summary>
    internal static void SetMissingFilesFlag()
    {
        if (Preferences.Has(MissingFilesKey))
            return;
        Preferences.Set(MissingFilesKey, 1);
        Preferences.Save();
    }

    internal static void MarkUpdateFinished()
    {
        Preferences.Delete(UpdateUnfinishedKey);
        Preferences.Delete(MissingFilesKey);
        Preferences.Save();
    }

    private void EndUpdate()
    {
        // If files are missing, keep the old version number, so that the next update check compares all files again.
        if (IsPatchMerged && !_hasFailedFiles)
            m_LocalVersion = m_ServerVersion;
        if (!TryWriteLocalVersionList())
            return;
        if (!_hasFailedFiles)
        {
            Preferences.Set(InstalledReleaseKey, m_ServerVersion ?? "");
            MarkUpdateFinished();
        }
        ReleaseUpdateLock();
        CheckUpdateEvent?.Invoke(ResState.None);
        if (m_LateUpdateResList is { Count: > 0 })
            StartSilentDownLoad();
        else
            RemoveUpdater();
        ApplicationHost.Instance?.DestroyLauncher();
    }

    /// <summary>Reports an error. During a parallel download, reports only the first error, and does so on the main thread.</summary>
    private void SendErrorCode(ErrorState state)
    {
        Log.Error(state.ToString());
        if (m_isThreadAysn)
            Interlocked.CompareExchange(ref m_curErrorState, state, ErrorState.None);
        else
            UpdateErrorEvent?.Invoke(state);
    }

    private void RaisePendingError()
    {
        ErrorState pendingError = m_curErrorState;
        if (!m_isThreadAysn || pendingError is ErrorState.None or ErrorState.MaxError)
            return;
        m_curErrorState = ErrorState.MaxError;
        UpdateErrorEvent?.Invoke(pendingError);
    }
}

public delegate void UpdateStateDelegate();

public delegate void CheckUpdateDelegate(ResourcesUpdater.ResState state);

public delegate void UpdateErrorDelegate(ResourcesUpdater.ErrorState state);
