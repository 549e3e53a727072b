namespace Frameward.VerifyServer;

// Verifies jobs from files, either in local mode or to re-run a job after a cheat was detected.
public sealed partial class VerifyMain
{
    private const string otherSavedRecord = "otherSavedRecord";
    private const string LocalSampleFolder = "localSample";

    private readonly Queue<string> m_CheckRecordList = new();

    public bool IsLocalMode { get; private set; }
    public bool IsLocalLoopRunRecord { get; private set; }

    /// <summary>The only file to verify in local mode. If it is empty, all files in the folder are verified.</summary>
    public string LocalFileName { get; private set; } = "";

    private static string JobFolder => $"{GameUtil.GetRecordPath()}/{otherSavedRecord}";

    /// <summary>Verifies a job file in local mode. Does nothing if the file does not exist.</summary>
    public void VerifyLocalFile(string? name)
    {
        if (!IsLocalMode)
            return;
        if (string.IsNullOrEmpty(name))
            GameLog.Log("No Local Record Run");
        else if (VirtualFileSystem.ResolveInside(JobFolder, name + ".log") is { } path && File.Exists(path))
            VerifyLocal(path);
    }

    /// <summary>Verifies a job from a file. If the file cannot be parsed, the job fails.</summary>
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
            Log.Exception(e, filePath);
        }
        ReqVerifyBattle(job);
    }

    private static string GetLocalSampleFolder() => $"{GameUtil.GetRecordPath()}/{LocalSampleFolder}";

    private static void ResetLocalSampleFolder()
    {
        if (Directory.Exists(GetLocalSampleFolder()))
            Directory.Delete(GetLocalSampleFolder(), recursive: true);
        Directory.CreateDirectory(GetLocalSampleFolder());
    }

    private void QueueLocalRecords()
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

    /// <summary>
    /// Re-runs a job in which a cheat was detected, so that only a confirmed cheat is reported. Returns true if the second run was started.
    /// The job is saved to a file for the second run. If this file already exists, the second run has just finished.
    /// </summary>
    private bool TryRerunToConfirmCheat()
    {
        string sample = $"{GetLocalSampleFolder()}/{BattleUid}";
        try
        {
            if (ContainsDifferent)
                Log.Info("contains diff result!");
            if (File.Exists(sample))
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
            Log.Exception(e, "The sample of battle " + BattleUid);
        }
        return isVerifying;
    }

    private void WriteLocalSample(string path)
    {
        Directory.CreateDirectory(GetLocalSampleFolder());
        File.WriteAllLines(path, [JsonFormatter.Default.Format(curSample)]);
    }
}
