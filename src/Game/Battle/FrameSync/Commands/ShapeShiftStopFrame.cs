using Netprotocol;

namespace Frameward.Game.Battle.FrameSync.Commands;

/// <summary>Marks the end of a shape shift. Executing it has no effect, because shape shifting is not fully implemented.</summary>
public sealed class ShapeShiftStopFrame : FrameSyncCmd
{
    public override FRAMESYNC_CMD_ID GetCmdId() => FRAMESYNC_CMD_ID.ShapeShiftStop;

    public override void FireCommand() { }
}
