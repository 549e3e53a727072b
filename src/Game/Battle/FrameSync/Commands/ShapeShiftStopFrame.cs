using Netprotocol;

namespace Frameward.Game.Battle.FrameSync.Commands;

/// <summary>The end of a shape shift; heroes follow their own control and need no command.</summary>
public sealed class ShapeShiftStopFrame : FrameSyncCmd
{
    public override FRAMESYNC_CMD_ID GetCmdId() => FRAMESYNC_CMD_ID.ShapeShiftStop;

    public override void FireCommand() { }
}
