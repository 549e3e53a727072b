using System.Diagnostics;
using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Flow.Entrances;
using static Frameward.Game.Battle.Flow.Entrances.VerifyBattleEntrance;

namespace Frameward.VerifyServer;

// One job from its arrival to its answer, and the pause after it.
public sealed partial class VerifyMain
{
    private const float JobPauseSeconds = 2;

    private BattleVerifyReqNet? curSample;
    private bool isVerifying;
    private bool isPreparing;

    /// <summary>Of the stopwatch: while a job runs, the clock of the frames counts no true time.</summary>
    private long startVerifyTime;

    /// <summary>The run has found a cheat.</summary>
    public bool ContainsDifferent { get; private set; }

    /// <summary>The battle that is being verified, or was last.</summary>
    public long BattleUid { get; private set; }

    /// <summary>How long a run may take. Honest ones take a second or less.</summary>
    public TimeSpan MaxJobTime { get; set; } = TimeSpan.FromSeconds(60);

    private TimeSpan ElapsedJobTime => Stopwatch.GetElapsedTime(startVerifyTime);

    /// <summary>Takes a job, or answers that there is one already.</summary>
    public void ReqVerifyBattle(BattleVerifyReqNet verifyReqNet)
    {
        isReqJobAgain = false;
        if (isVerifying || isPreparing)
        {
            Log.Warn("battle verify already busy!");
            NetLogicVerify.Instance.SendVerifyResult(new BattleVerifyRspNet { RetCode = (int)VerifyRetCode.Busy, VerifyId = Uid });
            return;
        }
        BattleUid = verifyReqNet.RecordInfo?.BattleUid ?? 0;
        Log.Info("start verify battle battleUid: " + BattleUid);
        startVerifyTime = Stopwatch.GetTimestamp();
        ApplyLogSettings();
        (isVerifying, m_IsFirstError, ContainsDifferent, curSample) = (true, true, false, verifyReqNet);
        MainLoop.Timing = JobTiming;
        Assets.KeepsUnusedAssets = true; // else each job would collect twice more, and read its clips anew
        BattleManager.Instance.VerifyBattle(verifyReqNet, OnVerifyFinished);
    }

    public void OnVerifyFinished(BattleVerifyRspNet? result)
    {
        CollectBattle();
        isVerifying = false;
        if (result != null)
            ReportResult(result);
        if (!isVerifying) // else the same job runs a second time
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
            // What is left of this battle could make an honest player of the next one look like a cheat.
            Log.Exception(e, "Clearing the battle");
            QuitWithError("A battle cannot be cleared away: " + e.Message);
        }
        VerifyServerEnv.Instance?.CollectGC();
        GC.Collect();
        Log.Info("collect battle finish...");
    }

    /// <summary>An entrance that has failed is gone without a word.</summary>
    private void CheckRunningJob()
    {
        if (!isVerifying)
            return;
        if (!BattleManager.Instance.IsVerifyEntrace())
            FailJob(VerifyRetCode.Failed);
        else if (ElapsedJobTime > MaxJobTime)
            FailJob(VerifyRetCode.TimedOut);
    }

    private void FailJob(VerifyRetCode reason) => OnVerifyFinished(new BattleVerifyRspNet
    {
        RetCode = (int)reason,
        BattleUid = BattleUid,
        LevelId = curSample!.RecordInfo?.BattleInfo?.LevelInfo?.LevelId ?? 0,
        VerifyType = curSample.VerifyType,
        SourceInfo = curSample,
    });

    private void ReportResult(BattleVerifyRspNet result)
    {
        (result.VerifyId, result.ReplayServerId, result.VerifyVersion) = (Uid, ReplayServerId, verifyVersion);
        ContainsDifferent = result.ResultInfos.Any(one => one.Result == (int)VerifyResultType.MemoryCheat);
        Log.Info($"verify battle, send result, cost time: {(float)ElapsedJobTime.TotalSeconds}s battleUid: {result.BattleUid}");
        Log.Info($"battle {result.BattleUid}: {Describe(result)}");
        if (IsLocalMode || TryStartSecondRun() || Config.isStopSendResult)
            return;
        Log.Info("send verify result to reply server");
        NetLogicVerify.Instance.SendVerifyResult(result);
    }

    private IEnumerator<Wait> NextVerify()
    {
        isPreparing = true;
        yield return Wait.Seconds(JobPauseSeconds);
        isPreparing = false;
        MainLoop.Timing = IdleTiming;
        if (IsLocalMode)
            VerifyNextLocalFile();
        else
            ReqVerifyJobToReplay();
    }
}
