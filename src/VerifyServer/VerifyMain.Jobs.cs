using System.Diagnostics;
using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Flow.Entrances;
using static Frameward.Game.Battle.Flow.Entrances.VerifyBattleEntrance;

namespace Frameward.VerifyServer;

// Runs a job, sends its result and pauses briefly before the next job.
public sealed partial class VerifyMain
{
    private const float PauseBetweenJobsSeconds = 2;

    private BattleVerifyReqNet? curSample;
    private bool isVerifying;
    private bool isPreparing;

    /// <summary>The start time of the job. This is a Stopwatch timestamp, because the frame clock does not follow real time during a job.</summary>
    private long startVerifyTime;

    /// <summary>True if the last run detected a cheat.</summary>
    public bool ContainsDifferent { get; private set; }

    /// <summary>The uid of the battle that is being verified or was verified last.</summary>
    public long BattleUid { get; private set; }

    /// <summary>The time limit for a job. A normal job takes a second or less.</summary>
    public TimeSpan MaxJobTime { get; set; } = TimeSpan.FromSeconds(60);

    private TimeSpan ElapsedJobTime => Stopwatch.GetElapsedTime(startVerifyTime);

    /// <summary>Starts a job. If another one is still running, reports that the server is busy.</summary>
    public void ReqVerifyBattle(BattleVerifyReqNet verifyReqNet)
    {
        isReqJobAgain = false;
        if (isVerifying || isPreparing)
        {
            Log.Warn("battle verify already busy!");
            NetLogicVerify.Instance.SendVerifyResult(new BattleVerifyRspNet { RetCode = (int)VerificationStatus.Busy, VerifyId = Uid });
            return;
        }
        BattleUid = verifyReqNet.RecordInfo?.BattleUid ?? 0;
        Log.Info("start verify battle battleUid: " + BattleUid);
        startVerifyTime = Stopwatch.GetTimestamp();
        ApplyFrameSyncSettings();
        Log.ClearRepetitionCounts(); // otherwise, an exception that many jobs have in common would be missing from the files of later jobs
        (isVerifying, m_IsFirstError, ContainsDifferent, curSample) = (true, true, false, verifyReqNet);
        MainLoop.Timing = JobTiming;
        Assets.KeepUnusedAssets = true; // otherwise each job would run additional garbage collections and reload its animation clips
        BattleManager.Instance.VerifyBattle(verifyReqNet, OnVerifyFinished);
    }

    public void OnVerifyFinished(BattleVerifyRspNet? result)
    {
        CollectBattle();
        isVerifying = false;
        if (result != null)
            HandleResult(result);
        if (!isVerifying) // isVerifying is true if the job was restarted to confirm a cheat
            StartCoroutine(NextVerify());
    }

    private static void CollectBattle()
    {
        World.Load(EmptySceneName);
        try
        {
            BattleManager.Instance.Dispose();
        }
        catch (Exception e)
        {
            // Shut down the server, because data left over from this battle could change the result of the next one.
            Log.Exception(e, "Cannot unload the battle");
            QuitWithError("The last battle cannot be unloaded: " + e.Message);
        }
        VerifyServerEnv.Instance?.CollectGC();
        GC.Collect();
        Log.Info("collect battle finish...");
    }

    /// <summary>Fails the job if its battle could not start or the time limit is exceeded.</summary>
    private void FailJobIfStalled()
    {
        if (!isVerifying)
            return;
        if (!BattleManager.Instance.IsVerifyEntrace())
            FailJob(VerificationStatus.Failed);
        else if (ElapsedJobTime > MaxJobTime)
            FailJob(VerificationStatus.TimedOut);
    }

    private void FailJob(VerificationStatus reason) => OnVerifyFinished(new BattleVerifyRspNet
    {
        RetCode = (int)reason,
        BattleUid = BattleUid,
        LevelId = curSample!.RecordInfo?.BattleInfo?.LevelInfo?.LevelId ?? 0,
        VerifyType = curSample.VerifyType,
        SourceInfo = curSample,
    });

    private void HandleResult(BattleVerifyRspNet result)
    {
        (result.VerifyId, result.ReplayServerId, result.VerifyVersion) = (Uid, ReplayServerId, verifyVersion);
        ContainsDifferent = result.ResultInfos.Any(one => one.Result == (int)VerifyResultType.MemoryCheat);
        Log.Info($"verify battle, send result, cost time: {(float)ElapsedJobTime.TotalSeconds}s battleUid: {result.BattleUid}");
        Log.Info($"battle {result.BattleUid}: {FormatResults(result)}");
        if (IsLocalMode || TryRerunToConfirmCheating() || Config.isStopSendResult)
            return;
        Log.Info("send verify result to reply server");
        NetLogicVerify.Instance.SendVerifyResult(result);
    }

    private IEnumerator<Wait> NextVerify()
    {
        isPreparing = true;
        yield return Wait.Seconds(PauseBetweenJobsSeconds);
        isPreparing = false;
        MainLoop.Timing = IdleTiming;
        if (IsLocalMode)
            VerifyNextLocalFile();
        else
            ReqVerifyJobToReplay();
    }
}
