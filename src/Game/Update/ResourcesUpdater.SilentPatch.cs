using Frameward.Game.Shell.LuaHost;
using Frameward.Game.Shell.Sdk;

namespace Frameward.Game.Update;

// What a fresh installation lacks comes while the game goes on: as one archive (the silent patch), or file by file (the late update).
public partial class ResourcesUpdater
{
    /// <summary>How far the silent patch has got. It is stored, so that the next start goes on from there.</summary>
    public enum SilentState
    {
        None = 0,
        DownLoadFinish = 1,
        UnZipFinish = 2,
        UpLoaclRVLFinish = 3,
        UpServerRVLFinish = 4,
        GetRewardFinish = 5,
    }

    private const int ArchivePackage = 3, LocalNetwork = 1;

    /// <summary>Of the silent patch, from its download to the merge.</summary>
    private static readonly HomeFolderLock _patchLock = new("patch.lock");

    /// <summary>Who hears of the running extraction: the last updater that asked for it.</summary>
    private static ResourcesUpdater? _unzippingUpdater;

    /// <summary>The last updater that began a check. The local list is its alone, so it alone merges the patch.</summary>
    private static ResourcesUpdater? _newestUpdater;

    /// <summary>The server's files, against which the merge holds the patch. Unlike the server list they outlast the updater's removal.</summary>
    private VersionAssetData[] _expectedFiles = [];

    private List<VersionAssetData>? m_LateUpdateResList;
    private int m_SubUpdateTotalSize;
    private bool m_autoDownloadLateRes = true, m_IsSubpackage, m_isLateUpdating, wasPaused;
    private ErrorState _mergeError;

    public event Action? OnUnZipStart;

    /// <summary>From 0 to 1.</summary>
    public event Action<float>? OnUnZipEvent;

    public event Action? OnUnZipEnd;

    public bool IsSubpackage => m_IsSubpackage;
    public bool IsLateUpdating => m_isLateUpdating;

    /// <summary>The size of the patch archive.</summary>
    public int UpdateSubTotalSize => m_SubUpdateTotalSize;

    /// <summary>Why the silent patch has come to a halt. It raises no event for that, since the player may be in a battle.</summary>
    public ErrorState PatchError => GetSlientStep() switch
    {
        SilentState.None when !GetSilentDownLoadState() =>
            BackgroundDownload.Instance.Failure is not ErrorState.None and var failure ? failure : AsyncZipExtractor.Instance.Failure,
        SilentState.UnZipFinish => _mergeError,
        _ => ErrorState.None,
    };

    private static bool IsPatchMerged => GetSlientStep() >= SilentState.UpLoaclRVLFinish;

    private string ArchivePath => $"{m_LocalResRootPath}/{SUBPACK_UNZIPFILE}";

    /// <summary>Runs the silent patch from its stored step to the merge.</summary>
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

    /// <summary>Fetches the patch archive. A download that is running is taken over.</summary>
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
        BackgroundDownload.Instance.StartDownload(url, ArchivePath, total => m_SubUpdateTotalSize = total, OnArchiveProgress, OnArchiveDownloaded, archive.Md5,
            archive.MaxBytes);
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

    /// <summary>Forbids <see cref="StartLateUpdate"/>; one that runs goes on.</summary>
    public void PauseLateUpdate() => m_autoDownloadLateRes = false;

    public void ResumeLateUpdate() => m_autoDownloadLateRes = true;

    public bool IsLateResUpdateFinish() => m_UpdatedResNumber >= (m_LateUpdateResList?.Count ?? 0);

    /// <summary>Away from a local network the scripts ask the player first.</summary>
    internal void CheckNetWork(Action callback)
    {
        if (GameSdkManager.GetNetworkType() == LocalNetwork)
            callback();
        else
            GameLuaBridge.ShowDownSilentTips(m_LateUpdateZipSize);
    }

    /// <summary>Makes all that the local list lacks the late list, and fetches it.</summary>
    internal void UpdateServerRVL()
    {
        SyncParseLocalRVL();
        m_LateUpdateResList = [.. GetEntries(m_ServerRVLDic).Where(entry => entry.PackageIndex != ArchivePackage && !IsStored(entry))];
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
        if (GetSlientStep() != SilentState.DownLoadFinish)
            return;
        Log.Info("ReStart DownLoad");
        StartSilentDownLoad();
    }

    private static SilentState GetSlientStep() => GameUtil.GetSilentState();

    private static void SetSlientStep(SilentState step)
    {
        Log.Info($"SetSlientStep {step}");
        Preferences.Set(GameUtil.SilentStateKey, (int)step);
        Preferences.Save();
        if (IsPatchMerged)
            _patchLock.Release();
    }

    /// <summary>Whoever has waited for another program finds the patch merged, unless that one was ended before.</summary>
    private IEnumerator<Wait> WaitForPatchLock()
    {
        yield return Wait.For(_patchLock.WaitAndAcquire());
        if (_newestUpdater != this)
            yield break;
        SyncParseLocalRVL();
        if (_expectedFiles.Length > 0 && _expectedFiles.All(IsStored))
            SetSlientStep(SilentState.UpLoaclRVLFinish);
        else
            DoSilentSteps();
    }

    private void DoSilentSteps()
    {
        if (!IsPatchMerged && !_patchLock.TryAcquire())
        {
            BackgroundDownload.Instance.StartCoroutine(WaitForPatchLock()); // which outlasts this updater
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

    private void OnArchiveProgress(int size)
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
            // The program ended after the extraction had deleted the archive, and before its step was stored.
            SetSlientStep(SilentState.None);
            DoSilentSteps();
            return;
        }
        if (extractor.IsUnzipping && _unzippingUpdater == this)
            return;
        _unzippingUpdater = this;
        Log.Info("[更新] " + ArchivePath);
        OnUnZipStart?.Invoke();
        if (!extractor.IsUnzipping)
            extractor.StartAsyncUnzip(ArchivePath, m_LocalResRootPath, static progress => _unzippingUpdater.OnUnZipEvent?.Invoke(progress), OnUnzipped);
    }

    private static void OnUnzipped(bool isSuccess)
    {
        ResourcesUpdater updater = _unzippingUpdater!;
        _unzippingUpdater = null;
        if (!isSuccess)
            return;
        SetSlientStep(SilentState.UnZipFinish);
        GameUtil.SetDownloadState(true);
        updater.OnUnZipEnd?.Invoke();
        updater.DoSilentSteps();
    }

    private void UpdateUnzipLocalRVL()
    {
        try
        {
            MergePatch(File.ReadAllLines($"{m_LocalResRootPath}/{SUBPACK_FILELIST}"));
        }
        catch (Exception e) when (e is FormatException or OverflowException || AtomicFile.IsDiskError(e))
        {
            Log.Exception(e, SUBPACK_FILELIST);
            _mergeError = e is FormatException or OverflowException or FileNotFoundException ? ErrorState.ServerRVLError : ErrorState.WriteFileError;
            return;
        }
        SetSlientStep(SilentState.UpLoaclRVLFinish);
        DoSilentSteps();
    }

    private void MergePatch(string[] lines)
    {
        Log.Info($"[Test] Count: {lines.Length}");
        VersionAssetData[] patchFiles = [.. lines.Select(VersionAssetData.Parse)];
        foreach (VersionAssetData entry in patchFiles)
            GetAssetLocalPath(entry.ID);
        SyncParseLocalRVL();
        m_LocalRVLDic ??= new();
        foreach (VersionAssetData entry in patchFiles)
            m_LocalRVLDic[entry.ID] = entry;
        // An archive that was fetched under an earlier version has brought old files, which the next check must replace.
        if (!_expectedFiles.All(IsStored))
            MarkUnfinished();
        else if (m_ServerRVLDic != null && !_hasMissedFile)
            m_LocalVersion = m_ServerVersion;
        WriteLocalRVL();
    }

    private IEnumerator<Wait> UpdateLateRes()
    {
        yield return Wait.For(DownloadEach([.. m_LateUpdateResList ?? []], marksUnfinished: false));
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
        if (!TryWriteLocalRVL())
            return;
        CheckUpdateEvent?.Invoke(ResState.None);
        ApplicationHost.Instance?.EndLateUpdate();
        RemoveUpdater();
    }
}
