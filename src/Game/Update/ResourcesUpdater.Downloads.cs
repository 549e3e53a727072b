namespace Frameward.Game.Update;

// Files are fetched a few at a time on workers, checked, and stored one at a time.
public partial class ResourcesUpdater
{
    private const int MostParallel = 4, ChangesBetweenWrites = 20, LargestFile = 1 << 30;

    /// <summary>Each request has its own time-out, also for a body that stalls, and its own connection: plain servers close them unannounced.</summary>
    private static readonly HttpClient s_httpClient =
        new(new SocketsHttpHandler { PooledConnectionLifetime = TimeSpan.Zero }) { Timeout = Timeout.InfiniteTimeSpan };

    /// <summary>The server's files are LZMA data, and their digests those of that data.</summary>
    public bool IsNeedDecompressLZMA;

    private readonly Lock m_lockObject = new(), m_lockRVLObject = new();
    private readonly SemaphoreSlim m_fileWriteSemaphore = new(1, 1);
    private CancellationTokenSource m_downloadCTS = new();
    private volatile bool m_DownSucSign = true;
    private int m_countWriteRVL;
    private Coroutine? _run;

    private static int ParallelDownloads => Math.Clamp(Environment.ProcessorCount / 2, 1, MostParallel);

    /// <summary>Downloads what the check has found. A call while that is going on does nothing.</summary>
    public void StartUpdate()
    {
        if (m_UpdateResList is { Count: > 0 } && _run is not { IsDone: false })
            _run = StartCoroutine(UpdateNewResWithTask([.. m_UpdateResList]));
    }

    private IEnumerator<Wait> UpdateNewResWithTask(VersionAssetData[] list)
    {
        CancellationToken token = BeginRun();
        Task run = Task.Run(() => HandOut(list, token));
        yield return Wait.For(run);
        if (run.IsFaulted || !m_DownSucSign)
        {
            Log.Error(run.IsFaulted ? $"UpdateNewResWithTask error: {run.Exception.GetBaseException().Message}" : "UpdateNewResWithTask canceled");
            SendErrorCode(ErrorState.NetError);
            RaiseParkedError();
            yield break;
        }
        Log.Info($"UpdateNewResWithTask writeRVL: {m_countWriteRVL}");
        EndRun();
    }

    private CancellationToken BeginRun()
    {
        (m_curErrorState, m_isThreadAysn, m_DownSucSign, _hasMissedFile) = (ErrorState.None, true, true, false);
        m_countWriteRVL = m_UpdatedSize = 0;
        m_downloadCTS = new CancellationTokenSource();
        return m_downloadCTS.Token;
    }

    private void EndRun()
    {
        if (m_countWriteRVL > 0 && !TryWriteLocalRVL())
            return;
        m_countWriteRVL = 0;
        RaiseParkedError();
        if (m_downloadCTS.IsCancellationRequested)
            return; // whoever heard of the error has removed the updater
        if (m_IsMovingRes)
            MoveResFinished(true);
        else
            EndUpdate();
    }

    /// <summary>Ends when no worker is left, so that a retry never meets one of the run before.</summary>
    private async Task HandOut(VersionAssetData[] list, CancellationToken token)
    {
        using var places = new SemaphoreSlim(ParallelDownloads);
        var workers = new List<Task>();
        foreach (VersionAssetData entry in list)
        {
            await places.WaitAsync();
            if (token.IsCancellationRequested)
                break;
            workers.Add(Task.Run(() => Work(entry)));
        }
        await Task.WhenAll(workers);

        async Task Work(VersionAssetData entry)
        {
            try
            {
                await DownloadAndSaveOneAsync(entry, token);
            }
            finally
            {
                places.Release();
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
            byte[] bytes = await Fetch(url, entry, token);
            if (!CheckDataValid(entry, bytes))
            {
                FailDownload();
                return;
            }
            await Store(entry, bytes, token);
            lock (m_lockObject)
                m_UpdatedSize += entry.Size;
        }
        catch (OperationCanceledException)
        {
            _hasMissedFile = true;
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

    /// <summary>What is longer than its entry says is broken off, and has the wrong digest then.</summary>
    private async Task<byte[]> Fetch(string url, VersionAssetData entry, CancellationToken token)
    {
        if (m_IsMovingRes)
            return FileLocations.Read(url) ?? throw new FileNotFoundException($"{url} does not exist.");
        TimeSpan patience = TimeSpan.FromSeconds(LongestSilence);
        using var silence = CancellationTokenSource.CreateLinkedTokenSource(token);
        silence.CancelAfter(patience);
        using HttpResponseMessage answer = await s_httpClient.GetAsync(url, HttpCompletionOption.ResponseHeadersRead, silence.Token);
        await using Stream body = await answer.EnsureSuccessStatusCode().Content.ReadAsStreamAsync(silence.Token);
        var whole = new MemoryStream();
        byte[] piece = new byte[64 << 10];
        long most = Math.Min(entry.MostBytes, LargestFile);
        for (int count; whole.Length <= most && (count = await body.ReadAsync(piece, silence.Token)) > 0; silence.CancelAfter(patience))
            whole.Write(piece, 0, count);
        return whole.ToArray();
    }

    private async Task Store(VersionAssetData entry, byte[] bytes, CancellationToken token)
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
        _hasMissedFile = true;
        if (!m_DownSucSign)
            return;
        m_DownSucSign = false;
        SendErrorCode(ErrorState.NetError);
        m_downloadCTS.Cancel();
    }

    /// <summary>When it returns, no worker writes any more.</summary>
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
        _hasMissedFile = true;
        SendErrorCode(ErrorState.FileMD5InValid);
        return false;
    }

    private void WriteAssetOnLocal(VersionAssetData entry, byte[] bytes, bool marksUpdate = true)
    {
        try
        {
            byte[] plain = IsNeedDecompressLZMA ? GameUtil.DeCompressBytesLZMA(ref bytes) : bytes;
            entry.UnpackedMd5 = IsNeedDecompressLZMA ? GameUtil.GetMd5(plain) : null;
            string path = GetAssetLocalPath(entry.ID);
            InstalledFiles.ClearWay(path);
            AtomicFile.Write(path, stream => stream.Write(plain), _ =>
            {
                if (marksUpdate && InstalledFiles.IsAwaited(entry.ID))
                    MarkUnfinished();
                else if (marksUpdate)
                    NoteGap();
                return true;
            });
            lock (m_lockRVLObject)
                UpdateLocalRVL(entry);
        }
        catch (Exception e) when (e is InvalidDataException || AtomicFile.IsDiskError(e))
        {
            Log.Error("WriteAssetOnLocal error " + e.Message);
            _hasMissedFile = true;
            SendErrorCode(ErrorState.WriteFileError);
        }
    }

    private void UpdateLocalRVL(VersionAssetData entry)
    {
        (m_LocalRVLDic ??= new())[entry.ID] = entry;
        if (++m_countWriteRVL < ChangesBetweenWrites)
            return;
        m_countWriteRVL = 0;
        WriteLocalRVL();
    }

    /// <summary>Fetches files one after the other on the main thread. It stops at the first that fails, with <see cref="m_DownSucSign"/> cleared.</summary>
    private IEnumerator<Wait> DownloadEach(VersionAssetData[] list, bool marksUpdate)
    {
        m_DownSucSign = true;
        foreach (VersionAssetData entry in list)
        {
            yield return Wait.For(DownloadAssetBundle(entry, marksUpdate));
            if (!m_DownSucSign)
                yield break;
            m_UpdatedResNumber++;
            m_UpdatedSize += entry.Size;
        }
    }

    private IEnumerator<Wait> DownloadAssetBundle(VersionAssetData entry, bool marksUpdate)
    {
        using HttpRequest call = Http.Get(GetAssetServerPath(entry.ID)).SetIdleTimeout(LongestSilence).SetMaxBytes(entry.MostBytes);
        yield return Wait.For(call);
        if (call.Error != "")
        {
            Log.Error($"{call.Error} -file not found id-:{entry.ID}");
            _hasMissedFile = true;
            SendErrorCode(ErrorState.NetError);
        }
        m_DownSucSign = call.Error == "" && CheckDataValid(entry, call.Bytes);
        if (m_DownSucSign)
            WriteAssetOnLocal(entry, call.Bytes, marksUpdate);
    }
}
