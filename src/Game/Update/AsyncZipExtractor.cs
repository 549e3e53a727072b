/*
 * Unpacks a zip archive in a worker task while a coroutine passes the progress to the caller once
 * per frame, and packs a folder into a zip synchronously on the calling thread. StartAsyncUnzip
 * runs UnzipAndReportProgress, which starts Unzip in the task; Unzip opens the archive and lets
 * Extract write the files. The two sides communicate through fields: the worker writes
 * unZipPercent and Failure, and polls isForceStop. Failure describes the result once the
 * completion callback has received false.
 */
using System.IO.Compression;
using ErrorState = Frameward.Game.Update.ResourcesUpdater.ErrorState;

namespace Frameward.Game.Update;

/// <summary>Extracts a zip archive on a worker thread and reports the progress every frame. Also compresses folders.</summary>
public class AsyncZipExtractor : SingletonBehaviour<AsyncZipExtractor>
{
    /// <summary>
    /// Progress stays below 1 until Unzip has closed the archive and found no stop request.
    /// </summary>
    private const float MaxProgressWhileUnzipping = 0.99f;

    /// <summary>
    /// A zip entry stores a modification time, so a fixed one keeps the archive's bytes independent
    /// of when the files were written.
    /// </summary>
    private static readonly DateTimeOffset _fixedTimestamp = new(2000, 1, 1, 0, 0, 0, TimeSpan.Zero);

    private volatile bool isForceStop;
    private volatile float unZipPercent;

    public bool IsUnzipping { get; private set; }

    /// <summary>The reason why the last extraction failed: a corrupted archive or a disk error.</summary>
    public ErrorState Failure { get; private set; }

    /// <summary>Extracts an archive and deletes it on success.</summary>
    public void StartAsyncUnzip(string zipFilePath, string destinationPath, Action<float> unzipcallback, Action<bool> completecallback) =>
        StartCoroutine(UnzipAndReportProgress(zipFilePath, destinationPath, unzipcallback, completecallback));

    /// <summary>
    /// Only sets a flag that the worker checks before each file, so a file being written is still
    /// completed. The archive is kept, and the completion callback gets false while Failure stays
    /// None. The next extraction resets the flag.
    /// </summary>
    public void StopUnZip() => isForceStop = true;

    /// <summary>
    /// Compresses a folder. Returns false and logs the error if the compression fails. Identical files always result in an identical archive.
    /// </summary>
    public static bool CompressDirectory(string sourceFolderPath, string zipFilePath)
    {
        try
        {
            // Disposing the archive writes its central directory and closes the file, so this must
            // happen before success is reported.
            using (var archive = new ZipArchive(File.Create(zipFilePath), ZipArchiveMode.Create))
                CompressFolder(archive, sourceFolderPath, "");
            Log.Info("Directory compressed successfully!");
            return true;
        }
        catch (Exception e) when (AtomicFile.IsFileSystemError(e))
        {
            Log.Error("Error compressing directory: " + e.Message);
            return false;
        }
    }

    /// <summary>
    /// The worker task is not tied to the life of this object and would otherwise go on unpacking.
    /// </summary>
    protected override void OnDestroy() => StopUnZip();

    /// <summary>
    /// Recurses through the folders. The prefix is the folder's path inside the archive, empty for
    /// the root and otherwise ending in a slash: a file b/c.txt yields the entries "b/" and
    /// "b/c.txt".
    /// </summary>
    private static void CompressFolder(ZipArchive archive, string folder, string prefix)
    {
        // The file system guarantees no order, and the order of entries is part of the archive's
        // bytes.
        foreach (string file in Directory.GetFiles(folder).Order(StringComparer.Ordinal))
        {
            using Stream input = File.OpenRead(file), output = CreateEntry(Path.GetFileName(file)).Open();
            input.CopyTo(output);
        }
        foreach (string subfolder in Directory.GetDirectories(folder).Order(StringComparer.Ordinal))
            CompressFolder(archive, subfolder, CreateEntry(Path.GetFileName(subfolder) + "/").FullName);

        ZipArchiveEntry CreateEntry(string name)
        {
            ZipArchiveEntry entry = archive.CreateEntry(prefix + name, CompressionLevel.SmallestSize);
            // Must be set before the entry is opened, because an archive in Create mode rejects
            // changes to an entry after that.
            entry.LastWriteTime = _fixedTimestamp;
            return entry;
        }
    }

    private IEnumerator<Wait> UnzipAndReportProgress(string zipFilePath, string destinationPath, Action<float> onProgress, Action<bool> onComplete)
    {
        (IsUnzipping, Failure, isForceStop) = (true, ErrorState.None, false);
        yield return Wait.NextFrame;
        Task<bool> worker = Task.Run(() => Unzip(zipFilePath, destinationPath));
        for (bool isDone = false; !isDone;)
        {
            yield return Wait.NextFrame;
            isDone = worker.IsCompleted; // read before the progress, so that the last report is 100 %
            onProgress(unZipPercent);
        }
        // Cleared before the callback, which may therefore see the extraction as finished.
        IsUnzipping = false;
        onComplete(worker.Result);
    }

    private bool Unzip(string zipFilePath, string destinationPath)
    {
        Log.Info("Unzipping: " + zipFilePath);
        try
        {
            // Entries without a name stand for folders and are skipped. The archive is closed at
            // the end of this statement, so that it can be deleted below.
            using (ZipArchive archive = ZipFile.OpenRead(zipFilePath))
                Extract([.. archive.Entries.Where(entry => entry.Name != "")], destinationPath);
        }
        catch (Exception e)
        {
            Log.Error($"Unzip failed: {e.Message}\n{e.StackTrace}");
            Failure = AtomicFile.IsFileSystemError(e) ? ErrorState.WriteFileError : ErrorState.FileMD5InValid;
            // After a write error, such as a full disk, keep the archive and its state, so that the next attempt only repeats the extraction.
            if (Failure == ErrorState.FileMD5InValid)
                Preferences.Set(GameUtil.SilentPatchStateKey, (int)ResourcesUpdater.SilentState.None);
            return false;
        }
        // A stopped Extract returns normally, so without this check a partial extraction would
        // count as success and the archive would be deleted.
        if (isForceStop)
            return false;
        unZipPercent = 1;
        try
        {
            File.Delete(zipFilePath);
        }
        catch (Exception e) when (AtomicFile.IsFileSystemError(e))
        {
            Log.Warn("Failed to delete zip file: " + e.Message);
        }
        return true;
    }

    /// <summary>
    /// Progress counts uncompressed bytes. With files of 3000 and 1000 bytes it is 0.75 after the
    /// first, and after the second 4000 / 4000 is capped at 0.99.
    /// </summary>
    private void Extract(ZipArchiveEntry[] files, string destinationPath)
    {
        long total = files.Sum(entry => entry.Length), written = 0;
        byte[] buffer = new byte[8192];
        foreach (ZipArchiveEntry entry in files.TakeWhile(_ => !isForceStop))
        {
            // An entry name may contain parts such as "..". A name that does not resolve inside
            // the destination aborts the extraction, but files written before it remain.
            string target = VirtualFileSystem.ResolvePathInFolder(destinationPath, entry.FullName)
                ?? throw new InvalidDataException($"\"{entry.FullName}\" is outside the destination folder.");
            using Stream input = entry.Open();
            AtomicFile.Write(target, output =>
            {
                for (int count; (count = input.Read(buffer)) > 0;)
                {
                    output.Write(buffer, 0, count);
                    written += count;
                    if (total > 0)
                        unZipPercent = Math.Min((float)written / total, MaxProgressWhileUnzipping);
                }
            });
        }
    }
}
