using Frameward.Game.Shell.LuaHost;
using Frameward.Game.Shell.Sdk;

namespace Frameward.Game.Update;

// Downloads missing files in the background, in one of two ways: the silent patch downloads a single archive, and the late update downloads the files one by
// one.
public partial class ResourcesUpdater
{
    /// <summary>
    /// The last completed step of the silent patch, which downloads missing files in the background. The next launch continues after this step.
    /// </summary>
    public enum SilentState
    {
        None = 0,
        DownLoadFinish = 1,
        UnZipFinish = 2,
        UpLoaclRVLFinish = 3,
        UpServerRVLFinish = 4,
        GetRewardFinish = 5,
    }

    private const int ArchivePackageIndex = 3, WifiOrEthernetNetworkType = 1;

    /// <summary>The maximum size of the patch archive. Larger downloads are aborted, so that they cannot fill the disk.</summary>
    private const long MaxArchiveBytes = 16L << 30;

    /// <summary>Prevents multiple processes from applying the silent patch at the same time. Held until the patch is merged or a step fails.</summary>
    private static readonly InterProcessFileLock _patchLock = new("patch.lock");

    /// <summary>The updater that currently reports the extraction progress. A newer updater can take over this role.</summary>
    private static ResourcesUpdater? _extractionProgressReporter;

    /// <summary>
    /// The updater that last started a check. Only this updater may merge the patch, because the version lists of older updaters are outdated.
    /// </summary>
    private static ResourcesUpdater? _newestUpdater;

    /// <summary>A copy of the server's version list. The silent patch uses this copy to find missing or outdated files.</summary>
    private VersionAssetData[] _expectedFiles = [];

    private List<VersionAssetData>? m_LateUpdateResList;
    private int m_SubUpdateTotalSize;
    private bool m_autoDownloadLateRes = true, m_IsSubpackage, m_isLateUpdating, wasPaused;
    private ErrorState _mergeError;

    public event Action? OnUnZipStart;

    /// <summary>Reports the progress of the extraction, from 0 to 1.</summary>
    public event Action<float>? OnUnZipEvent;

    public event Action? OnUnZipEnd;

    public bool IsSubpackage => m_IsSubpackage;
    public bool IsLateUpdating => m_isLateUpdating;

    /// <summary>The size of the patch archive in KiB.</summary>
    public int UpdateSubTotalSize => m_SubUpdateTotalSize;

    /// <summary>The error that stopped the background update. No event is raised for it, because the player may be in a battle.</summary>
    public ErrorState PatchError => GetSlientStep() switch
    {
        SilentState.None when !GetSilentDownLoadState() =>
            BackgroundDownload.Instance.Failure is not ErrorState.None and var failure ? failure : AsyncZipExtractor.Instance.Failure,
        SilentState.DownLoadFinish when !AsyncZipExtractor.Instance.IsUnzipping => AsyncZipExtractor.Instance.Failure,
        SilentState.UnZipFinish => _mergeError,
        _ => ErrorState.None,
    };

    private static bool IsPatchMerged => GetSlientStep() >= SilentState.UpLoaclRVLFinish;

    private string ArchivePath => $"{m_LocalResRootPath}/{SUBPACK_UNZIPFILE}";

    /// <summary>Resumes the silent patch (the background download of missing files) where it left off.</summary>
    public void StartSilentDownLoad()
    {
        if (m_LateUpdateResList == null)
        {
            Log.Error("m_LateUpdateResList is Null");
            return;
        }
        if (m_LateUpdateResList.Count == 0)
        {
            Log.Info("DownLoad Finished!");
            return;
        }
        Log.Info("Start DownLoad!");
        if (GetSlientStep() < SilentState.DownLoadFinish)
            SetSlientStep(SilentState.None);
        DoSilentSteps();
    }

    /// <summary>Downloads the patch archive. If an earlier updater is already downloading the archive, this updater takes over the download.</summary>
    public void StartDownload()
    {
        Log.Info($"m_LateUpdateResList {m_LateUpdateResList?.Count}");
        if (m_LateUpdateResList is not [var archive, ..])
            return;
        GameUtil.SetDownloadState(false);
        string url = GetAssetServerPath(archive.ID);
        Log.Info("downloadUrl ===> " + url);
        Log.Info("savePath " + ArchivePath);
        if (GetSilentDownLoadState())
            StopDownLoad();
        BackgroundDownload.Instance.StartDownload(url, ArchivePath, total => m_SubUpdateTotalSize = total, OnArchiveDownloadProgress, OnArchiveDownloaded,
            archive.Md5, MaxArchiveBytes, onFailure: _patchLock.Release);
    }

    public void StopDownLoad() => BackgroundDownload.Instance.StopDownload();

    public bool GetSilentDownLoadState() => BackgroundDownload.Instance.IsDownloading;

    public void SetSlientGetReward() => SetSlientStep(SilentState.GetRewardFinish);

    public void ForceChangeToFullPackage() => m_IsSubpackage = false;

    public void StartLateUpdate()
    {
        if (m_LateUpdateResList is not { Count: > 0 } || !m_autoDownloadLateRes)
            return;
        m_UpdatedResNumber = m_UpdatedSize = m_OldUpdatedSize = 0;
        m_isLateUpdating = true;
        StartCoroutine(UpdateLateRes());
    }

    public void RestartLateUpdate()
    {
        if (m_isLateUpdating || IsLateResUpdateFinish())
            return;
        m_isLateUpdating = true;
        StartCoroutine(UpdateLateRes());
    }

    /// <summary>Prevents <see cref="StartLateUpdate"/> from starting an update. An update that is already running continues.</summary>
    public void PauseLateUpdate() => m_autoDownloadLateRes = false;

    public void ResumeLateUpdate() => m_autoDownloadLateRes = true;

    public bool IsLateResUpdateFinish() => m_UpdatedResNumber >= (m_LateUpdateResList?.Count ?? 0);

    /// <summary>
    /// Calls the callback if the device uses Wi-Fi or Ethernet. Otherwise, only notifies the scripts, which can ask the player whether to download over mobile
    /// data.
    /// </summary>
    internal void CheckNetWork(Action callback)
    {
        if (GameSdkManager.GetNetworkType() == WifiOrEthernetNetworkType)
            callback();
        else
            GameLuaBridge.ShowDownSilentTips(m_LateUpdateZipSize);
    }

    /// <summary>Downloads all files that are missing or outdated according to the local version list, except the patch archive.</summary>
    internal void UpdateServerRVL()
    {
        SyncParseLocalRVL();
        m_LateUpdateResList = [.. GetEntries(m_ServerRVLDic).Where(entry => entry.PackageIndex != ArchivePackageIndex && !MatchesLocalVersion(entry))];
        m_UpdatedResNumber = m_UpdatedSize = 0;
        m_CurrentUpdateSize += m_LateUpdateResList.Sum(entry => entry.Size);
        StartCoroutine(UpdateLateRes());
    }

    protected override void OnPauseChanged(bool paused)
    {
        if (paused)
            Log.Info("BackGround");
        bool isResumed = wasPaused && !paused;
        wasPaused = paused;
        if (!isResumed)
            return;
        Log.Info("Front");
        if (_hasUpdateLock || GetSlientStep() != SilentState.DownLoadFinish)
            return; // a running update continues the patch when it has ended
        Log.Info("ReStart DownLoad");
        StartSilentDownLoad();
    }

    private static SilentState GetSlientStep() => GameUtil.GetSilentState();

    private static void SetSlientStep(SilentState step)
    {
        Log.Info($"SetSlientStep {step}");
        Preferences.Set(GameUtil.SilentPatchStateKey, (int)step);
        Preferences.Save();
        if (IsPatchMerged)
            _patchLock.Release();
    }

    /// <summary>Waits for the patch lock. Then continues the silent patch, unless another process has already completed it.</summary>
    private IEnumerator<Wait> AcquirePatchLockAndContinue()
    {
        yield return Wait.For(_patchLock.Acquire());
        if (_newestUpdater != this)
            yield break;
        SyncParseLocalRVL();
        if (_expectedFiles.Length > 0 && _expectedFiles.All(MatchesLocalVersion))
            SetSlientStep(SilentState.UpLoaclRVLFinish);
        else
            DoSilentSteps();
    }

    private void DoSilentSteps()
    {
        if (!IsPatchMerged && !_patchLock.TryAcquire())
        {
            BackgroundDownload.Instance.StartCoroutine(AcquirePatchLockAndContinue()); // runs on another component, because this updater may be removed
            return;
        }
        SilentState step = GetSlientStep();
        Log.Info("Silent State " + step);
        if (step == SilentState.None)
            StartDownload();
        else if (step == SilentState.DownLoadFinish)
            StartAsyncUnzip();
        else if (step == SilentState.UnZipFinish && _newestUpdater == this)
            UpdateUnzipLocalRVL();
    }

    private void OnArchiveDownloadProgress(int size)
    {
        m_UpdatedSize = size;
        OnUpdatingEvent?.Invoke();
    }

    private void OnArchiveDownloaded()
    {
        OnUpdatingEvent?.Invoke();
        Log.Info("Download: Finished");
        GameUtil.SetDownloadState(true);
        SetSlientStep(SilentState.DownLoadFinish);
        DoSilentSteps();
    }

    private void StartAsyncUnzip()
    {
        AsyncZipExtractor extractor = AsyncZipExtractor.Instance;
        if (!extractor.IsUnzipping && !File.Exists(ArchivePath))
        {
            // The previous run deleted the archive, but exited before saving its progress. Restart the patch.
            SetSlientStep(SilentState.None);
            DoSilentSteps();
            return;
        }
        if (extractor.IsUnzipping && _extractionProgressReporter == this)
            return;
        _extractionProgressReporter = this;
        Log.Info("[更新] " + ArchivePath);
        OnUnZipStart?.Invoke();
        if (!extractor.IsUnzipping)
            extractor.StartAsyncUnzip(ArchivePath, m_LocalResRootPath, static progress => _extractionProgressReporter.OnUnZipEvent?.Invoke(progress),
                OnUnzipFinished);
    }

    private static void OnUnzipFinished(bool isSuccess)
    {
        ResourcesUpdater updater = _extractionProgressReporter!;
        _extractionProgressReporter = null;
        if (!isSuccess)
        {
            _patchLock.Release();
            return;
        }
        SetSlientStep(SilentState.UnZipFinish);
        GameUtil.SetDownloadState(true);
        updater.OnUnZipEnd?.Invoke();
        updater.DoSilentSteps();
    }

    private void UpdateUnzipLocalRVL()
    {
        try
        {
            MergePatchIntoLocalVersionList(File.ReadAllLines($"{m_LocalResRootPath}/{SUBPACK_FILELIST}"));
        }
        catch (Exception e) when (e is FormatException or OverflowException || AtomicFile.IsFileSystemError(e))
        {
            Log.Exception(e, SUBPACK_FILELIST);
            _mergeError = e is FormatException or OverflowException or FileNotFoundException ? ErrorState.ServerRVLError : ErrorState.WriteFileError;
            _patchLock.Release();
            return;
        }
        SetSlientStep(SilentState.UpLoaclRVLFinish);
        DoSilentSteps();
    }

    private void MergePatchIntoLocalVersionList(string[] lines)
    {
        Log.Info($"[Test] Count: {lines.Length}");
        VersionAssetData[] patchFiles = [.. lines.Select(VersionAssetData.Parse)];
        foreach (VersionAssetData entry in patchFiles)
            GetAssetLocalPath(entry.ID);
        SyncParseLocalRVL();
        m_LocalRVLDic ??= new();
        foreach (VersionAssetData entry in patchFiles)
            m_LocalRVLDic[entry.ID] = entry;
        // If files are still missing or outdated, mark the update as unfinished, so that the next update downloads them.
        if (!_expectedFiles.All(MatchesLocalVersion))
            MarkUpdateUnfinished();
        else if (m_ServerRVLDic != null && !_hasFailedFiles)
            m_LocalVersion = m_ServerVersion;
        WriteLocalRVL();
    }

    private IEnumerator<Wait> UpdateLateRes()
    {
        yield return Wait.For(DownloadSequentially([.. m_LateUpdateResList ?? []], markUnfinished: false));
        if (!m_DownSucSign)
            yield break;
        yield return Wait.EndOfFrame;
        m_isLateUpdating = false;
        if (IsLateResUpdateFinish())
            EndLateUpdate();
    }

    private void EndLateUpdate()
    {
        m_IsSubpackage = false;
        if (!TryWriteLocalVersionList())
            return;
        CheckUpdateEvent?.Invoke(ResState.None);
        ApplicationHost.Instance?.EndLateUpdate();
        RemoveUpdater();
    }
}
