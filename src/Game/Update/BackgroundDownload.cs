/*
 * Downloads one file at a time into a temporary file, continues from the bytes already there, and
 * moves the result to its final path. StartDownload runs DownloadAndReportFailure around Download,
 * which asks for the size with a HEAD request and then transfers, verifies and saves the file in
 * separate steps. Failure links these steps: each later one runs only while it is None, and the
 * outer coroutine reads it to decide on the failure callback. Paths and requests are kept in
 * fields, which is why a second download is refused while one is running.
 */
using System.Globalization;
using System.Net;
using Frameward.Game.Shell.Resources;
using ErrorState = Frameward.Game.Update.ResourcesUpdater.ErrorState;

namespace Frameward.Game.Update;

/// <summary>Downloads a large file in the background. Interrupted downloads can be resumed.</summary>
public class BackgroundDownload : SingletonBehaviour<BackgroundDownload>
{
    /// <summary>
    /// The counter must exceed this value. It reaches 3 after three frames, is reset to 0 and then
    /// incremented to 1, so later reports come every third frame.
    /// </summary>
    private const int FramesBetweenReports = 2;

    private string downloadUrl = "", savePath = "", tempPath = "";
    /// <summary>
    /// The transfer that StopDownload aborts. It is cleared when the transfer ends by itself,
    /// whereas _lastTransferRequest is kept.
    /// </summary>
    private HttpRequest? downloadRequest;
    private Coroutine? _downloadCoroutine;
    /// <summary>
    /// Makes IsDownloading false as soon as the file is in place, although the coroutine is still
    /// running, so that the completion callback can start another download.
    /// </summary>
    private bool _isFileSaved;

    /// <summary>
    /// The most recent transfer. The next transfer must wait until this one has finished, because even an aborted transfer can still write to the temporary
    /// file.
    /// </summary>
    private HttpRequest? _lastTransferRequest;

    public bool IsDownloading => _downloadCoroutine is { IsDone: false } && !_isFileSaved;

    /// <summary>The reason why the last download failed.</summary>
    public ErrorState Failure { get; private set; }

    private static string Root => FileManager.LocalResRootPath!;

    /// <summary>
    /// Starts the download. The callbacks receive sizes in KiB. The download fails if the file does not match the digest <paramref name="md5"/> or is larger
    /// than <paramref name="maxBytes"/> bytes. <paramref name="onFailure"/> is called when nothing is written to the temporary file any more.
    /// </summary>
    public void StartDownload(string tdownloadUrl, string tsavePath, Action<int> StartCallBack, Action<int>? UpDateCallBack, Action? CompleteCallBack,
        string? md5 = null, long maxBytes = long.MaxValue, Action? onFailure = null)
    {
        // The call is dropped here, and none of its callbacks will be invoked.
        if (IsDownloading)
        {
            Log.Info("Download already in progress.");
            return;
        }
        (downloadUrl, savePath) = (tdownloadUrl, tsavePath);
        // The name comes from the URL, so that a later attempt with the same URL finds the partial
        // file. A URL ending in patch_3.zip gives patch_3_temp.zip.
        tempPath = Path.Combine(Root, Path.GetFileNameWithoutExtension(downloadUrl) + "_temp.zip");
        (Failure, _isFileSaved) = (ErrorState.None, false);
        _downloadCoroutine = StartCoroutine(DownloadAndReportFailure(Download(StartCallBack, UpDateCallBack, CompleteCallBack, md5, maxBytes), onFailure));
    }

    public void StopDownload()
    {
        if (!IsDownloading)
        {
            Log.Info("No download in progress.");
            return;
        }
        // Stopping the coroutine before the abort keeps the abort from being reported through
        // onFailure. The temporary file is not deleted here, so a later start can resume it.
        _downloadCoroutine!.Stop();
        downloadRequest?.Abort();
        Log.Info("Download stopped.");
    }

    private IEnumerator<Wait> DownloadAndReportFailure(IEnumerator<Wait> download, Action? onFailure)
    {
        yield return Wait.For(download);
        if (Failure == ErrorState.None)
            yield break;
        // The HEAD request can also fail while an aborted transfer of an earlier download is still
        // running, so this wait is needed even if this download has transferred nothing.
        if (_lastTransferRequest is { IsDone: false })
            yield return Wait.For(_lastTransferRequest);
        onFailure?.Invoke();
    }

    private IEnumerator<Wait> Download(Action<int> onStart, Action<int>? onProgress, Action? onComplete, string? md5, long maxBytes)
    {
        Log.Info($"下载地址:{downloadUrl},下载路径：{tempPath}");
        long total;
        using (HttpRequest head = Http.Head(downloadUrl).SetIdleTimeout(ResourcesUpdater.IdleTimeoutSeconds))
        {
            yield return Wait.For(head);
            // NumberStyles.None accepts digits only, so a length with a sign or spaces counts as a
            // network error, like a failed request.
            if (head.Error != "" || !long.TryParse(head.GetResponseHeader("Content-Length"), NumberStyles.None, CultureInfo.InvariantCulture, out total))
            {
                Log.Error("获取下载的文件大小失败");
                Failure = ErrorState.NetError;
                yield break;
            }
        }
        Log.Info("获取大小" + total);
        // Checked before the GET request, so that an oversized file is not transferred at all.
        if (total > maxBytes)
        {
            Log.Error($"{downloadUrl} has {total} bytes, which is more than expected");
            Failure = ErrorState.FileMD5InValid;
            yield break;
        }
        // The shift divides by 1024 and rounds down: 5000 bytes are reported as 4 KiB.
        onStart((int)(total >> 10));
        // Must come before DownloadToTempFile, which takes the resume position from the length of
        // the temporary file.
        if (_lastTransferRequest is { IsDone: false })
            yield return Wait.For(_lastTransferRequest);
        yield return Wait.For(DownloadToTempFile(total, onProgress));
        if (Failure == ErrorState.None && md5 != null)
            yield return Wait.For(VerifyOrDeleteTempFile(md5));
        // If saving fails, the method has already set Failure, so the outer coroutine reports it.
        if (Failure == ErrorState.None && SaveDownloadAndDeleteOldArchives())
            onComplete?.Invoke();
    }

    private IEnumerator<Wait> DownloadToTempFile(long total, Action<int>? onProgress)
    {
        long fileLength = File.Exists(tempPath) ? new FileInfo(tempPath).Length : 0;
        Log.Info($"文件总共大小:{fileLength},totalLength={total}");
        // A complete file from an earlier attempt goes straight to verification. The existence
        // check matters when the total is 0: a missing file also has length 0 here, but still has
        // to be created.
        if (fileLength >= total && File.Exists(tempPath))
            yield break;
        using HttpRequest call = Http.Get(downloadUrl).SetRange(fileLength).SetOutputFile(tempPath).SetIdleTimeout(ResourcesUpdater.IdleTimeoutSeconds)
            .SetMaxResponseBytes(total);
        downloadRequest = _lastTransferRequest = call;
        call.Send();
        for (int updateNum = 0; !call.IsDone; updateNum++)
        {
            if (updateNum > FramesBetweenReports)
            {
                // Status 200 means that the server ignored the range and sends the whole file, so
                // the old bytes do not count. With 3000 bytes on disk and 2000 received, the sum
                // is 2000 for status 200 and 5000 for a partial response.
                long resumedBytes = call.Status == (int)HttpStatusCode.OK ? 0 : fileLength;
                onProgress?.Invoke((int)((resumedBytes + call.ReceivedBytes) >> 10));
                updateNum = 0;
            }
            yield return Wait.NextFrame;
        }
        downloadRequest = null;
        if (call.Error == "")
            yield break;
        Log.Info("Download Error: " + call.Error);
        Failure = call.HasFileWriteError ? ErrorState.WriteFileError : ErrorState.NetError;
    }

    private IEnumerator<Wait> VerifyOrDeleteTempFile(string md5)
    {
        // A local copy, because a new download may change tempPath while the worker is still
        // computing the digest.
        string file = tempPath;
        Task<string> digest = Task.Run(() =>
        {
            AtomicFile.FlushToDisk(file); // on the worker thread, because writing to the disk would block the main thread
            return AtomicFile.ComputeMd5(file);
        });
        yield return Wait.For(digest);
        // The comparison is case-sensitive, so the expected digest must be written as ComputeMd5
        // writes it. A digest that could not be computed counts as a mismatch.
        if (digest.IsCompletedSuccessfully && digest.Result == md5)
            yield break;
        Log.Error("Md5 invalid: id@" + Path.GetFileName(downloadUrl));
        Failure = ErrorState.FileMD5InValid;
        // If the file stayed, the next attempt would find its full length, skip the transfer and
        // fail again.
        Delete(file);
    }

    private bool SaveDownloadAndDeleteOldArchives()
    {
        try
        {
            AtomicFile.FlushAndMove(tempPath, savePath);
        }
        catch (Exception e) when (AtomicFile.IsFileSystemError(e))
        {
            Log.Exception(e);
            Failure = ErrorState.WriteFileError;
            return false;
        }
        _isFileSaved = true;
        // Removes every other zip directly in the root folder, including partial downloads of
        // other URLs. Full paths are compared because the same file may be spelled differently in
        // savePath.
        foreach (string file in Directory.GetFiles(Root))
        {
            if (file.EndsWith(".zip", StringComparison.OrdinalIgnoreCase) && Path.GetFullPath(file) != Path.GetFullPath(savePath))
                Delete(file);
        }
        return true;
    }

    /// <summary>
    /// A failed deletion is only printed, so a leftover archive does not make a finished download
    /// fail.
    /// </summary>
    private static void Delete(string file)
    {
        try
        {
            File.Delete(file);
        }
        catch (Exception e) when (AtomicFile.IsFileSystemError(e))
        {
            Console.WriteLine($"Error deleting {file}: {e.Message}");
        }
    }
}
