namespace Frameward.Game.Update;

// Downloads several files in parallel on worker threads, but saves only one file at a time.
public partial class ResourcesUpdater
{
    private const int MaxParallelDownloads = 4, MaxUnsavedListChanges = 20, MaxFileBytes = 1 << 30;

    /// <summary>
    /// No overall timeout, because each request has an idle timeout. Connections are not reused, because some servers close idle connections without notice.
    /// </summary>
    private static readonly HttpClient s_httpClient =
        new(new SocketsHttpHandler { PooledConnectionLifetime = TimeSpan.Zero }) { Timeout = Timeout.InfiniteTimeSpan };

    /// <summary>Whether the files on the server are LZMA-compressed. If so, the digests in the version list are those of the compressed data.</summary>
    public bool IsNeedDecompressLZMA;

    private readonly Lock m_lockObject = new(), m_lockRVLObject = new();
    private readonly SemaphoreSlim m_fileWriteSemaphore = new(1, 1);
    private CancellationTokenSource m_downloadCTS = new();
    private volatile bool m_DownSucSign = true;
    private int m_countWriteRVL;
    private Coroutine? _updateCoroutine;

    private static int ParallelDownloadCount => Math.Clamp(Environment.ProcessorCount / 2, 1, MaxParallelDownloads);

    /// <summary>Downloads the files that the last update check found. Does nothing if a download is already running.</summary>
    public void StartUpdate()
    {
        if (m_UpdateResList is { Count: > 0 } && _updateCoroutine is not { IsDone: false })
            _updateCoroutine = StartCoroutine(UpdateNewResWithTask([.. m_UpdateResList]));
    }

    private IEnumerator<Wait> UpdateNewResWithTask(VersionAssetData[] list)
    {
        CancellationToken token = PrepareDownloads();
        Task run = Task.Run(() => DownloadInParallel(list, token));
        yield return Wait.For(run);
        if (run.IsFaulted || !m_DownSucSign)
        {
            Log.Error(run.IsFaulted ? $"UpdateNewResWithTask error: {run.Exception.GetBaseException().Message}" : "UpdateNewResWithTask canceled");
            SendErrorCode(ErrorState.NetError);
            RaisePendingError();
            yield break;
        }
        Log.Info($"UpdateNewResWithTask writeRVL: {m_countWriteRVL}");
        OnDownloadsFinished();
    }

    private CancellationToken PrepareDownloads()
    {
        (m_curErrorState, m_isThreadAysn, m_DownSucSign, _hasFailedFiles) = (ErrorState.None, true, true, false);
        m_countWriteRVL = m_UpdatedSize = 0;
        m_downloadCTS = new CancellationTokenSource();
        return m_downloadCTS.Token;
    }

    private void OnDownloadsFinished()
    {
        if (m_countWriteRVL > 0 && !TryWriteLocalVersionList())
            return;
        m_countWriteRVL = 0;
        RaisePendingError();
        if (m_downloadCTS.IsCancellationRequested)
            return; // a listener of the error event has removed the updater
        if (m_IsMovingRes)
            MoveResFinished(true);
        else
            EndUpdate();
    }

    /// <summary>Downloads the files in parallel. Waits for all workers, so that they cannot interfere with a retry.</summary>
    private async Task DownloadInParallel(VersionAssetData[] list, CancellationToken token)
    {
        using var slots = new SemaphoreSlim(ParallelDownloadCount);
        var workers = new List<Task>();
        foreach (VersionAssetData entry in list)
        {
            await slots.WaitAsync();
            if (token.IsCancellationRequested)
                break;
            workers.Add(Task.Run(() => DownloadAndReleaseSlotAsync(entry)));
        }
        await Task.WhenAll(workers);

        async Task DownloadAndReleaseSlotAsync(VersionAssetData entry)
        {
            try
            {
                await DownloadAndSaveOneAsync(entry, token);
            }
            finally
            {
                slots.Release();
            }
        }
    }

    private async Task DownloadAndSaveOneAsync(VersionAssetData entry, CancellationToken token)
    {
        if (!m_DownSucSign || token.IsCancellationRequested)
            return;
        string url = GetAssetServerPath(entry.ID);
        try
        {
            byte[] bytes = await ReadOrDownloadFile(url, entry, token);
            if (!CheckDataValid(entry, bytes))
            {
                FailDownload();
                return;
            }
            await SaveFile(entry, bytes, token);
            lock (m_lockObject)
                m_UpdatedSize += entry.Size;
        }
        catch (OperationCanceledException)
        {
            _hasFailedFiles = true;
            if (!token.IsCancellationRequested)
                SendErrorCode(ErrorState.NetError);
        }
        catch (Exception e)
        {
            Log.Error($"Download error: {url}\n{e.Message}");
            FailDownload();
            throw;
        }
    }

    /// <summary>
    /// Downloads a file, or reads it from the package while packaged files are being installed. Downloads that exceed the size limit are truncated and
    /// therefore fail the digest check.
    /// </summary>
    private async Task<byte[]> ReadOrDownloadFile(string url, VersionAssetData entry, CancellationToken token)
    {
        if (m_IsMovingRes)
            return VirtualFileSystem.Read(url) ?? throw new FileNotFoundException($"{url} does not exist.");
        TimeSpan idleTimeout = TimeSpan.FromSeconds(IdleTimeoutSeconds);
        using var idleCancellation = CancellationTokenSource.CreateLinkedTokenSource(token);
        idleCancellation.CancelAfter(idleTimeout);
        using HttpResponseMessage response = await s_httpClient.GetAsync(url, HttpCompletionOption.ResponseHeadersRead, idleCancellation.Token);
        await using Stream body = await response.EnsureSuccessStatusCode().Content.ReadAsStreamAsync(idleCancellation.Token);
        var content = new MemoryStream();
        byte[] buffer = new byte[64 << 10];
        for (int count; content.Length <= MaxFileBytes
            && (count = await body.ReadAsync(buffer, idleCancellation.Token)) > 0; idleCancellation.CancelAfter(idleTimeout))
            content.Write(buffer, 0, count);
        return content.ToArray();
    }

    private async Task SaveFile(VersionAssetData entry, byte[] bytes, CancellationToken token)
    {
        await m_fileWriteSemaphore.WaitAsync(token);
        try
        {
            token.ThrowIfCancellationRequested();
            WriteAssetOnLocal(entry, bytes);
            Interlocked.Increment(ref m_countWriteRVL);
        }
        finally
        {
            m_fileWriteSemaphore.Release();
        }
    }

    private void FailDownload()
    {
        _hasFailedFiles = true;
        if (!m_DownSucSign)
            return;
        m_DownSucSign = false;
        SendErrorCode(ErrorState.NetError);
        m_downloadCTS.Cancel();
    }

    /// <summary>Cancels all downloads and waits until no worker is writing to a file.</summary>
    private void CancelDownloads()
    {
        m_downloadCTS.Cancel();
        m_fileWriteSemaphore.Wait();
        m_fileWriteSemaphore.Release();
    }

    private bool CheckDataValid(VersionAssetData entry, byte[] bytes)
    {
        if (GameUtil.GetMd5(bytes) == entry.Md5)
            return true;
        Log.Info("Md5 invalid: id@" + entry.ID);
        _hasFailedFiles = true;
        SendErrorCode(ErrorState.FileMD5InValid);
        return false;
    }

    private void WriteAssetOnLocal(VersionAssetData entry, byte[] bytes, bool markUnfinished = true)
    {
        try
        {
            byte[] unpacked = IsNeedDecompressLZMA ? GameUtil.DeCompressBytesLZMA(ref bytes) : bytes;
            entry.UnpackedMd5 = IsNeedDecompressLZMA ? GameUtil.GetMd5(unpacked) : null;
            string path = GetAssetLocalPath(entry.ID);
            InstalledFiles.DeleteConflictingPaths(path);
            AtomicFile.Write(path, stream => stream.Write(unpacked), _ =>
            {
                if (markUnfinished && InstalledFiles.IsRequired(entry.ID))
                    MarkUpdateUnfinished();
                else if (markUnfinished)
                    SetMissingFilesFlag();
                return true;
            });
            lock (m_lockRVLObject)
                UpdateLocalRVL(entry);
        }
        catch (Exception e) when (e is InvalidDataException || AtomicFile.IsFileSystemError(e))
        {
            Log.Error("WriteAssetOnLocal error " + e.Message);
            _hasFailedFiles = true;
            SendErrorCode(ErrorState.WriteFileError);
        }
    }

    private void UpdateLocalRVL(VersionAssetData entry)
    {
        (m_LocalRVLDic ??= new())[entry.ID] = entry;
        if (++m_countWriteRVL < MaxUnsavedListChanges)
            return;
        m_countWriteRVL = 0;
        WriteLocalRVL();
    }

    /// <summary>Downloads the files one after another on the main thread. If one fails, stops and sets <see cref="m_DownSucSign"/> to false.</summary>
    private IEnumerator<Wait> DownloadSequentially(VersionAssetData[] list, bool markUnfinished)
    {
        m_DownSucSign = true;
        foreach (VersionAssetData entry in list)
        {
            yield return Wait.For(DownloadAssetBundle(entry, markUnfinished));
            if (!m_DownSucSign)
                yield break;
            m_UpdatedResNumber++;
            m_UpdatedSize += entry.Size;
        }
    }

    private IEnumerator<Wait> DownloadAssetBundle(VersionAssetData entry, bool markUnfinished)
    {
        using HttpRequest call = Http.Get(GetAssetServerPath(entry.ID)).SetIdleTimeout(IdleTimeoutSeconds).SetMaxResponseBytes(MaxFileBytes);
        yield return Wait.For(call);
        if (call.Error != "")
        {
            Log.Error($"{call.Error} -file not found id-:{entry.ID}");
            _hasFailedFiles = true;
            SendErrorCode(ErrorState.NetError);
        }
        m_DownSucSign = call.Error == "" && CheckDataValid(entry, call.ResponseBody);
        if (m_DownSucSign)
            WriteAssetOnLocal(entry, call.ResponseBody, markUnfinished);
    }
}
