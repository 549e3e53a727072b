using Frameward.Game.Battle.Flow.Entrances;
using Frameward.Game.Net;

namespace Frameward.LocalServer;

/// <summary>Stands in for a replay server: keeps won battles as jobs, gives each to a verifier that has asked for one, and logs the verdict.</summary>
internal sealed class VerificationQueue
{
    private const int ServerId = 1;
    private const int MaxJobs = 16;

    /// <summary>With its length and its envelope a job must fit into a verifier's buffer.</summary>
    private const int MaxJobBytes = NetLinkManager.VerifyBufferSize - 64;

    /// <summary>Oldest first.</summary>
    private readonly List<BattleVerifyReqNet> _jobs = [];

    private readonly List<Verifier> _verifiers = [];
    private long _lastVerifierId;

    /// <summary>A job waits, or is with a verifier.</summary>
    public bool HasPendingJobs => _jobs.Count > 0 || _verifiers.Exists(static verifier => verifier.Job != null);

    public void Add(BattleVerifyReqNet job)
    {
        if (job.CalculateSize() > MaxJobBytes)
            Log.Warn($"Server: battle {job.RecordInfo.BattleUid} is too large to be verified");
        else
            InsertJob(job, _jobs.Count);
    }

    /// <summary>To register is to ask for a job. The secret is not looked at: this server has no accounts.</summary>
    public void Register(Connection connection, RegisterVerifyReqNet request)
    {
        if (_verifiers.Find(one => one.Connection == connection) is not { } verifier)
            _verifiers.Add(verifier = new Verifier(connection, request.Id != 0 ? request.Id : ++_lastVerifierId));
        verifier.IsReady = true;
        connection.Send(CSMsgId.ScRegisterVerify, new RegisterVerifyRspNet { ReplayServerId = ServerId, Id = verifier.Id });
    }

    /// <summary>False when that link was never given a job.</summary>
    public bool HandleResult(Connection connection, BattleVerifyRspNet result)
    {
        if (_verifiers.Find(one => one.Connection == connection) is not { HasReceivedJob: true } verifier)
            return false;
        if (result.RetCode != (int)VerifyRetCode.Busy)
            Log.Info($"Server: battle {result.BattleUid}: {VerifyBattleEntrance.Describe(result)}");
        else if (verifier.Job != null)
            InsertJob(verifier.Job, 0);
        verifier.Job = null;
        return true;
    }

    /// <summary>A job goes with a verifier that goes: it may be what has ended that one.</summary>
    public void Update()
    {
        foreach (var verifier in _verifiers)
        {
            if (!verifier.Connection.IsOpen && verifier.Job is { } lostJob)
                Log.Warn($"Server: the verifier of battle {lostJob.RecordInfo.BattleUid} is gone");
            if (!verifier.Connection.IsOpen || !verifier.IsReady || _jobs is not [var job, ..])
                continue;
            _jobs.RemoveAt(0);
            (verifier.Job, verifier.IsReady, verifier.HasReceivedJob) = (job, false, true);
            verifier.Connection.Send(CSMsgId.CsVerifyBattle, job);
        }
        _verifiers.RemoveAll(static verifier => !verifier.Connection.IsOpen);
    }

    private void InsertJob(BattleVerifyReqNet job, int index)
    {
        _jobs.Insert(index, job);
        if (_jobs.Count > MaxJobs)
            _jobs.RemoveAt(0);
    }

    private sealed record Verifier(Connection Connection, long Id)
    {
        public bool IsReady { get; set; }
        public bool HasReceivedJob { get; set; }

        /// <summary>The last that it was given, until it answers.</summary>
        public BattleVerifyReqNet? Job { get; set; }
    }
}
