using Frameward.Game.Battle.Flow.Entrances;
using Frameward.Game.Net;

namespace Frameward.LocalServer;

/// <summary>Stands in for a replay server: keeps won battles as jobs, gives each to a verifier that has asked for one, and logs the verdict.</summary>
internal sealed class ReplayDesk
{
    private const int ServerId = 1;
    private const int MostJobs = 16;

    /// <summary>With its length and its envelope a job must fit into a verifier's buffer.</summary>
    private const int MostJobBytes = NetLinkManager.VerifyBufferSize - 64;

    /// <summary>Oldest first.</summary>
    private readonly List<BattleVerifyReqNet> _jobs = [];

    private readonly List<Verifier> _verifiers = [];
    private long _lastVerifierId;

    /// <summary>A job waits, or is with a verifier.</summary>
    public bool OwesVerdict => _jobs.Count > 0 || _verifiers.Exists(static verifier => verifier.Job != null);

    public void Add(BattleVerifyReqNet job)
    {
        if (job.CalculateSize() > MostJobBytes)
            Log.Warn($"Server: battle {job.RecordInfo.BattleUid} is too large to be verified");
        else
            Keep(job, _jobs.Count);
    }

    /// <summary>To register is to ask for a job. The secret is not looked at: this server has no accounts.</summary>
    public void Register(Connection link, RegisterVerifyReqNet request)
    {
        if (_verifiers.Find(one => one.Link == link) is not { } verifier)
            _verifiers.Add(verifier = new Verifier(link, request.Id != 0 ? request.Id : ++_lastVerifierId));
        verifier.IsAsking = true;
        link.Send(CSMsgId.ScRegisterVerify, new RegisterVerifyRspNet { ReplayServerId = ServerId, Id = verifier.Id });
    }

    /// <summary>False when that link was never given a job.</summary>
    public bool TakeAnswer(Connection link, BattleVerifyRspNet answer)
    {
        if (_verifiers.Find(one => one.Link == link) is not { WasGivenJob: true } verifier)
            return false;
        if (answer.RetCode != (int)VerifyRetCode.Busy)
            Log.Info($"Server: battle {answer.BattleUid}: {VerifyBattleEntrance.Describe(answer)}");
        else if (verifier.Job != null)
            Keep(verifier.Job, 0);
        verifier.Job = null;
        return true;
    }

    /// <summary>A job goes with a verifier that goes: it may be what has ended that one.</summary>
    public void Update()
    {
        foreach (var verifier in _verifiers)
        {
            if (!verifier.Link.IsOpen && verifier.Job is { } lost)
                Log.Warn($"Server: the verifier of battle {lost.RecordInfo.BattleUid} is gone");
            if (!verifier.Link.IsOpen || !verifier.IsAsking || _jobs is not [var job, ..])
                continue;
            _jobs.RemoveAt(0);
            (verifier.Job, verifier.IsAsking, verifier.WasGivenJob) = (job, false, true);
            verifier.Link.Send(CSMsgId.CsVerifyBattle, job);
        }
        _verifiers.RemoveAll(static verifier => !verifier.Link.IsOpen);
    }

    private void Keep(BattleVerifyReqNet job, int place)
    {
        _jobs.Insert(place, job);
        if (_jobs.Count > MostJobs)
            _jobs.RemoveAt(0);
    }

    private sealed record Verifier(Connection Link, long Id)
    {
        public bool IsAsking { get; set; }
        public bool WasGivenJob { get; set; }

        /// <summary>The last that it was given, until it answers.</summary>
        public BattleVerifyReqNet? Job { get; set; }
    }
}
