using Frameward.Game.Battle.Flow.Entrances;
using Frameward.Game.Net;

namespace Frameward.LocalServer;

/// <summary>Sends won battles to verification servers and logs the results. In production, a separate replay server does this.</summary>
internal sealed class VerificationQueue
{
    private const int ReplayServerId = 1;
    private const int MaxJobs = 16;

    /// <summary>The maximum size of a job. The other 64 bytes of the receive buffer are reserved for the length field and the envelope.</summary>
    private const int MaxJobBytes = NetLinkManager.VerificationBufferSize - 64;

    /// <summary>The waiting jobs, from oldest to newest.</summary>
    private readonly List<BattleVerifyReqNet> _jobs = [];

    private readonly List<Verifier> _verifiers = [];
    private long _lastVerifierId;

    /// <summary>True if a job is waiting or is being verified.</summary>
    public bool HasPendingJobs => _jobs.Count > 0 || _verifiers.Exists(static verifier => verifier.Job != null);

    public void Add(BattleVerifyReqNet job)
    {
        if (job.CalculateSize() > MaxJobBytes)
            Log.Warn($"Server: battle {job.RecordInfo.BattleUid} is too large to be verified");
        else
            InsertJob(job, _jobs.Count);
    }

    /// <summary>Registers a verification server and marks it as ready for a job. The secret in the request is not checked.</summary>
    public void Register(Connection connection, RegisterVerifyReqNet request)
    {
        if (_verifiers.Find(one => one.Connection == connection) is not { } verifier)
            _verifiers.Add(verifier = new Verifier(connection, request.Id != 0 ? request.Id : ++_lastVerifierId));
        verifier.IsReady = true;
        connection.Send(CSMsgId.ScRegisterVerify, new RegisterVerifyRspNet { ReplayServerId = ReplayServerId, Id = verifier.Id });
    }

    /// <summary>Handles the result of a job. Returns false if no job was sent over this connection.</summary>
    public bool TryHandleResult(Connection connection, BattleVerifyRspNet result)
    {
        if (_verifiers.Find(one => one.Connection == connection) is not { HasReceivedJob: true } verifier)
            return false;
        if (result.RetCode != (int)VerificationStatus.Busy)
            Log.Info($"Server: battle {result.BattleUid}: {VerifyBattleEntrance.FormatResults(result)}");
        else if (verifier.Job != null)
            InsertJob(verifier.Job, 0);
        verifier.Job = null;
        return true;
    }

    /// <summary>
    /// Sends jobs to the verification servers that are ready. Drops the job of a disconnected server, because the job may have crashed the server.
    /// </summary>
    public void Update()
    {
        foreach (var verifier in _verifiers)
        {
            if (!verifier.Connection.IsOpen && verifier.Job is { } lostJob)
                Log.Warn($"Server: the verification server of battle {lostJob.RecordInfo.BattleUid} has disconnected");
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
        if (_jobs.Count <= MaxJobs)
            return;
        Log.Warn($"Server: battle {_jobs[0].RecordInfo.BattleUid} is not verified, because too many battles are waiting");
        _jobs.RemoveAt(0);
    }

    private sealed record Verifier(Connection Connection, long Id)
    {
        public bool IsReady { get; set; }
        public bool HasReceivedJob { get; set; }

        /// <summary>The job that is being verified, or null.</summary>
        public BattleVerifyReqNet? Job { get; set; }
    }
}
