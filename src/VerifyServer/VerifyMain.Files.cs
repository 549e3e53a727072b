using Frameward.Game.Battle.Flow;

namespace Frameward.VerifyServer;

// Runs verification jobs that are stored in files. In local mode, all jobs come from files instead of the replay server.
public sealed partial class VerifyMain
{
    private const string otherSavedRecord = "otherSavedRecord";
    private const string LocalSampleFolder = "localSample";

    private readonly Queue<string> m_CheckRecordList = new();

    public bool IsLocalMode { get; private set; }
    public bool IsLocalLoopRunRecord { get; private set; }

    /// <summary>The name of the file to verify in local mode, without extension. An empty name selects all files.</summary>
    public string LocalFileName { get; private set; } = "";

    private static string JobFolder => $"{GameUtil.GetRecordPath()}/{otherSavedRecord}";

    /// <summary>Verifies the job file with the given name. Does nothing if the file does not exist or the server is not in local mode.</summary>
    public void VerifyLocalFile(string? name)
    {
        if (!IsLocalMode)
            return;
        if (string.IsNullOrEmpty(name))
            GameLog.Log("No Local Record Run");
        else if (FindJobFile(name) is { } path && File.Exists(path))
            VerifyLocal(path);
    }

    /// <summary>Runs a verification job from a file. If the file cannot be parsed, the job fails.</summary>
    public void VerifyLocal(string filePath)
    {
        if (!File.Exists(filePath))
        {
            GameLog.LogError("no file to verify: " + filePath);
            return;
        }
        var job = new BattleVerifyReqNet();
        try
        {
            job = BattleVerifyReqNet.Parser.ParseJson(File.ReadAllText(filePath));
        }
        catch (Exception e)
        {
            // The error belongs to this job, not to the previous battle.
            (ClientPlayer.PlayerId, BattleUid, m_IsFirstError) = (0, 0, true);
            Log.Exception(e, filePath);
        }
        ReqVerifyBattle(job);
    }

    /// <summary>Returns the path of a job file, or null if the name from the configuration leads outside the folder.</summary>
    private string? FindJobFile(string name) =>
        m_CheckRecordList.Contains(name) // these names come from the folder itself, and may contain characters that the check rejects, such as colons
            ? $"{JobFolder}/{name}.log" : VirtualFileSystem.ResolvePathInFolder(JobFolder, name + ".log");

    private static string GetLocalSampleFolder() => $"{GameUtil.GetRecordPath()}/{LocalSampleFolder}";

    private static void ResetLocalSampleFolder()
    {
        if (Directory.Exists(GetLocalSampleFolder()))
            Directory.Delete(GetLocalSampleFolder(), recursive: true);
        Directory.CreateDirectory(GetLocalSampleFolder());
    }

    private void QueueLocalJobFiles()
    {
        if (LocalFileName != "")
            return;
        var files = Directory.CreateDirectory(JobFolder).GetFiles("*.log").OrderBy(file => file.CreationTimeUtc);
        foreach (string name in files.Select(file => Path.GetFileNameWithoutExtension(file.Name)).Where(name => name != ""))
            m_CheckRecordList.Enqueue(name);
    }

    private string? GetRunRecordName() => LocalFileName != "" ? LocalFileName : m_CheckRecordList.FirstOrDefault();

    private void VerifyNextLocalFile()
    {
        if (LocalFileName == "" && m_CheckRecordList.TryDequeue(out string? done) && IsLocalLoopRunRecord)
            m_CheckRecordList.Enqueue(done);
        if (!IsLocalLoopRunRecord)
            LocalFileName = "";
        VerifyLocalFile(GetRunRecordName());
    }

    /// <summary>Runs the job a second time if the first run detected cheating. Returns whether the second run has started.</summary>
    private bool TryRerunToConfirmCheating()
    {
        string sample = $"{GetLocalSampleFolder()}/{BattleUid}";
        try
        {
            if (ContainsDifferent)
                Log.Info("contains diff result!");
            if (File.Exists(sample)) // the file exists only during the second run
            {
                if (ContainsDifferent)
                    Log.Info("already exist local sample");
                File.Delete(sample);
            }
            else if (ContainsDifferent)
            {
                Log.Info("verify as local sample");
                WriteLocalSample(sample);
                VerifyLocal(sample);
            }
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Exception(e, $"Cannot write or delete the sample of battle {BattleUid}");
        }
        return isVerifying;
    }

    private void WriteLocalSample(string path)
    {
        Directory.CreateDirectory(GetLocalSampleFolder());
        File.WriteAllLines(path, [JsonFormatter.Default.Format(curSample)]);
    }
}
