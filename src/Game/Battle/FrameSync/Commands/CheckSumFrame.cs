using Google.Protobuf;
using Netprotocol;

namespace Frameward.Game.Battle.FrameSync.Commands;

/// <summary>Sends the checksum of a logic frame to the server, which compares the checksums of all clients.</summary>
public sealed class CheckSumFrame : FrameSyncCmd
{
    private static readonly FrameSyncCheckSumNet _reusedPayload = new();

    public uint FrameIndex;
    public string CheckSum = "";

    public override FRAMESYNC_CMD_ID GetCmdId() => FRAMESYNC_CMD_ID.CheckSum;

    public override IMessage GetInputData() => FillPayload(new FrameSyncCheckSumNet());

    internal override IMessage GetInputDataNonAlloc() => FillPayload(_reusedPayload);

    public override void SetValue(IMessage? message)
    {
        var payload = (FrameSyncCheckSumNet)message!;
        (FrameIndex, CheckSum) = (payload.FrameIndex, payload.CheckSum);
    }

    public override void FireCommand() { }

    private FrameSyncCheckSumNet FillPayload(FrameSyncCheckSumNet payload)
    {
        (payload.FrameIndex, payload.CheckSum) = (FrameIndex, CheckSum);
        return payload;
    }
}
