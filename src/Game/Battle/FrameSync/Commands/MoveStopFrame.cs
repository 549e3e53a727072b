using Netprotocol;

namespace Frameward.Game.Battle.FrameSync.Commands;

/// <summary>Sent when the player releases the stick.</summary>
public sealed class MoveStopFrame : FrameSyncCmd
{
    public override FRAMESYNC_CMD_ID GetCmdId() => FRAMESYNC_CMD_ID.MoveStop;

    public override void FireCommand() => GetHero()?.OnStopCommand();
}
