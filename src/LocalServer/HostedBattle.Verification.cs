namespace Frameward.LocalServer;

// Creates the job for the verification server after a battle was won.
public sealed partial class HostedBattle
{
    private bool _isVerificationDecided;

    /// <summary>
    /// Returns a verification job when all players have finished, if one of them has won and the setup
    /// requires verification. Otherwise, and after the first job, returns null.
    /// </summary>
    internal BattleVerifyReqNet? TryCreateVerificationJob()
    {
        if (_isVerificationDecided || !_setup.RequiresVerification || Array.Exists(_seats, static seat => seat.Stage < SeatStage.Finished))
            return null;
        _isVerificationDecided = true;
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
