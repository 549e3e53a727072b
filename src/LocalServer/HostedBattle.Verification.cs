namespace Frameward.LocalServer;

// Creates the job for the verification server once a battle has been won.
public sealed partial class HostedBattle
{
    private bool _isVerificationHandled;

    /// <summary>Creates the verification job. Returns null if the battle has not ended, or if no new job is needed.</summary>
    internal BattleVerifyReqNet? TryCreateVerificationJob()
    {
        if (_isVerificationHandled || !_setup.RequiresVerification || Array.Exists(_seats, static seat => seat.State < SeatState.Finished))
            return null;
        _isVerificationHandled = true;
        if (Results.Values.Where(report => report.FinishType == FinishType.Win).MaxBy(report => report.MaxFrameId) is not { } win)
            return null;
        return new BattleVerifyReqNet
        {
            RecordInfo = new BattleRecordInfo
            {
                BattleUid = Uid,
                BattleInfo = Info,
                FrameList = { IsMultiplayer ? _frames.GetFramesFrom(1) : win.RecordFrames },
                MaxFrameId = (uint)win.MaxFrameId,
                ConfigVersion = win.ConfigVersion,
            },
            ResultInfos = { _seats.Where(seat => Results.ContainsKey(seat.Number)).Select(CreateSubmission) },
        };
    }

    private BattleSubmitResultInfo CreateSubmission(Seat seat)
    {
        var report = Results[seat.Number].Clone();
        report.RecordFrames.Clear();
        return new BattleSubmitResultInfo { RoleId = seat.RoleId, SubmitInfo = report };
    }
}
