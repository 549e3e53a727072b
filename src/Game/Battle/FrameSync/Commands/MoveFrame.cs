using Google.Protobuf;
using Netprotocol;

namespace Frameward.Game.Battle.FrameSync.Commands;

/// <summary>Sent when the player moves the stick in a direction.</summary>
public sealed class MoveFrame : FrameSyncCmd
{
    private static readonly FrameSyncMoveNet _reusedPayload = new();

    /// <summary>
    /// The movement direction in thousandths of a degree: 0 is up, 90000 is right, and -90000 or 270000 is left. Already reversed if the hero is confused.
    /// </summary>
    public int Degree;
    public bool IsRun;

    public override FRAMESYNC_CMD_ID GetCmdId() => FRAMESYNC_CMD_ID.Move;

    public override IMessage GetInputData() => FillPayload(new FrameSyncMoveNet());

    internal override IMessage GetInputDataNonAlloc() => FillPayload(_reusedPayload);

    public override void SetValue(IMessage? message)
    {
        var payload = (FrameSyncMoveNet)message!;
        Degree = DecodeAngle(payload.Degree);
        IsRun = payload.IsRun == 1;
    }

    public override void ResetValue() => (Degree, IsRun) = (0, true);

    public override void FireCommand() => GetHero()?.OnMoveCommand(Degree, IsRun);

    public override string ToString() => $"{GetCmdId()}_degree:{Degree}_isRun:{IsRun}";

    private FrameSyncMoveNet FillPayload(FrameSyncMoveNet payload)
    {
        (payload.Degree, payload.IsRun) = (EncodeAngle(Degree), IsRun ? 1 : 0);
        return payload;
    }
}
