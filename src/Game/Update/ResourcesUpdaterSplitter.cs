using System.Net;
using Frameward.Game.Shell.Resources;
using Newtonsoft.Json;

namespace Frameward.Game.Update;

/// <summary>Downloads resource files that have been combined into larger blocks. The normal update process does not use this class.</summary>
public class ResourcesUpdaterSplitter : Singleton<ResourcesUpdaterSplitter>
{
    private const int ChunkSize = 1 << 20, blockSize = 2 << 20;
    private const string BlockIndexFile = "mergerfileinfos.json";

    private readonly byte[] SplitReadCacheBuffer = new byte[blockSize];
    private readonly List<BlockAssetData> updateBlocks = [];
    private Dictionary<string, List<FilePosition>> filePositions = [];
    private List<VersionAssetData> updateResList = [];
    private string? m_ServerResRootPath;
    private Action<List<VersionAssetData>, bool>? call;
    private Action<string, float>? downProgressCall;
    private int size;

    private static string BlockFolder => FileManager.LocalSplitBlockPath!;

    /// <summary>
    /// Sets the URL of the resource server and synchronously downloads the list of resource blocks. If the download fails, the previous list is kept.
    /// </summary>
    public void SetResServerUrl(string? url)
    {
        m_ServerResRootPath = url;
        if (string.IsNullOrEmpty(url))
            return;
        string file = $"{BlockFolder}/{BlockIndexFile}";
        try
        {
            if (!Http.Download($"{url}/{BlockIndexFile}", file, out string error))
                throw new IOException(error);
            var read = JsonConvert.DeserializeObject<Dictionary<string, List<FilePosition>>>(File.ReadAllText(file));
            filePositions = read != null && read.All(IsValidBlock) ? read : throw new JsonException("The merge information contains an invalid block or file.");
        }
        catch (Exception e) when (e is JsonException || AtomicFile.IsFileSystemError(e))
        {
            Console.WriteLine("Error downloading file: " + e.Message);
        }
    }

    /// <summary>
    /// Downloads the blocks that contain the given files, and extracts these files. Files that fail the hash check are skipped. If a download fails, the Error
    /// property of the returned coroutine contains the exception.
    /// </summary>
    /// <param name="finishList">The files to download.</param>
    /// <param name="call">Called after each block. Receives the extracted files and whether this was the last block.</param>
    /// <param name="downProgressCall">Called repeatedly during a download. Receives the block folder and the downloaded fraction of the current block.</param>
    public Coroutine UpdateCallBack(List<VersionAssetData> finishList, Action<List<VersionAssetData>, bool>? call, Action<string, float>? downProgressCall)
    {
        (updateResList, this.call, this.downProgressCall) = (finishList, call, downProgressCall);
        return CoroutineInstance.BeginCoroutine(DownloadAndExtractBlocks());
    }

    private static bool IsValidBlock(KeyValuePair<string, List<FilePosition>> block) => VirtualFileSystem.ResolvePathInFolder(BlockFolder, block.Key) != null
        && block.Value?.TrueForAll(file => file is { StartPosition: >= 0, FileName: not null } && file.EndPosition >= file.StartPosition
            && (file.FileName == "" || VirtualFileSystem.ResolvePathInFolder(GameUtil.GetRuntimeResPath(), file.FileName) != null)) == true;

    private IEnumerator<Wait> DownloadAndExtractBlocks()
    {
        SelectBlocks();
        while (updateBlocks is [var block, ..])
        {
            string path = $"{BlockFolder}/{block.name}";
            yield return Wait.For(Download(Http.BuildUrl(m_ServerResRootPath, block.name), path));
            Task<List<VersionAssetData>> splitTask = Task.Run(() => ExtractFiles(block, path));
            yield return Wait.For(splitTask);
            List<VersionAssetData> callAssetDatas = splitTask.GetAwaiter().GetResult();
            updateBlocks.RemoveAt(0);
            call?.Invoke(callAssetDatas, updateBlocks.Count == 0);
        }
    }

    private void SelectBlocks()
    {
        updateBlocks.Clear();
        var filesByName = filePositions.SelectMany(block => block.Value.Select(file => (Block: block.Key, File: file))).ToLookup(entry => entry.File.FileName);
        foreach (var requestedFiles in updateResList.SelectMany(entry => filesByName[entry.ID].Take(1)).GroupBy(entry => entry.Block, entry => entry.File))
        {
            updateBlocks.Add(new BlockAssetData { name = requestedFiles.Key, res = [.. requestedFiles] });
            foreach (FilePosition file in filePositions[requestedFiles.Key])
                size += file.size;
        }
        GameLog.Log(size.ToString());
    }

    private IEnumerator<Wait> Download(string url, string path)
    {
        using HttpRequest head = Http.Head(url);
        yield return Wait.For(head);
        ThrowIfFailed(head, url);
        long total = long.TryParse(head.GetResponseHeader("Content-Length"), out long length) ? length : -1;
        AtomicFile.Write(path, []);
        for (long offset = 0; offset < total;)
        {
            long end = Math.Min(offset + ChunkSize, total);
            using HttpRequest chunk = Http.Get(url).SetRange(offset, end - 1).SetOutputFile(path);
            yield return Wait.For(chunk);
            ThrowIfFailed(chunk, url);
            // A server without support for range requests sends the complete file.
            offset = chunk.Status == (int)HttpStatusCode.OK ? total : end;
            if (new FileInfo(path).Length != offset)
                throw new IOException($"{url}: the downloaded file has an unexpected length.");
            downProgressCall?.Invoke(BlockFolder, (float)offset / total);
        }
    }

    private static void ThrowIfFailed(HttpRequest request, string url)
    {
        if (request.Error != "")
            throw new IOException($"{url}: {request.Error}");
    }

    private List<VersionAssetData> ExtractFiles(BlockAssetData block, string path)
    {
        GameLog.Log("Block-------Split Block:" + block.name);
        var stored = new List<VersionAssetData>();
        using FileStream source = File.OpenRead(path);
        foreach (FilePosition file in block.res)
        {
            VersionAssetData entry = updateResList.Find(entry => entry.ID == file.FileName)!;
            string target = VirtualFileSystem.ResolvePathInFolder(GameUtil.GetRuntimeResPath(), file.FileName)
                ?? throw new IOException($"The block {block.name} contains a file without a name.");
            GameLog.Log("Block-------SplitAndSaveFileAsync:" + target);
            if (AtomicFile.Write(target, to => Copy(source, file, to), written => AtomicFile.ComputeMd5(written) == entry.Md5))
                stored.Add(entry);
            else
                Log.Error("Md5 invalid: id@" + entry.ID);
        }
        return stored;
    }

    private void Copy(FileStream block, FilePosition file, Stream to)
    {
        block.Position = file.StartPosition;
        int remainingBytes = file.EndPosition - file.StartPosition;
        for (int count; (count = block.Read(SplitReadCacheBuffer, 0, Math.Min(remainingBytes, blockSize))) > 0; remainingBytes -= count)
            to.Write(SplitReadCacheBuffer, 0, count);
    }
}

/// <summary>The position of a file in its block.</summary>
public class FilePosition
{
    public string FileName = "";
    public int StartPosition;

    /// <summary>The position after the last byte.</summary>
    public int EndPosition;

    public int size;
}

/// <summary>A block to download, and the positions of the required files in it.</summary>
public class BlockAssetData
{
    public string name = "";
    public List<FilePosition> res = [];
}
