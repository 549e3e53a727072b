using Google.Protobuf;
using Netprotocol;

namespace Frameward.Game.Battle.FrameSync.Commands;

/// <summary>This client's checksum of a logic frame, for the server to compare.</summary>
public sealed class CheckSumFrame : FrameSyncCmd
{
    public uint FrameIndex;
    public string CheckSum = "";

    public override FRAMESYNC_CMD_ID GetCmdId() => FRAMESYNC_CMD_ID.CheckSum;

    public override IMessage GetInputData() => new FrameSyncCheckSumNet { FrameIndex = FrameIndex, CheckSum = CheckSum };

    public override void SetValue(IMessage? message)
    {
        var payload = (FrameSyncCheckSumNet)message!;
        (FrameIndex, CheckSum) = (payload.FrameIndex, payload.CheckSum);
    }

    public override void FireCommand() { }
}
