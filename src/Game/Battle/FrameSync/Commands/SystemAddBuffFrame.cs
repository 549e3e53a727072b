using Google.Protobuf;
using Netprotocol;

namespace Frameward.Game.Battle.FrameSync.Commands;

/// <summary>Buffs that the server grants to groups of units.</summary>
public sealed class SystemAddBuffFrame : FrameSyncCmd
{
    public override FRAMESYNC_CMD_ID GetCmdId() => FRAMESYNC_CMD_ID.SystemAddBuff;

    public override IMessage GetInputData() => new FrameSyncAddBuffNet();

    public override void FireCommand() { }
}
