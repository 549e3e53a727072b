namespace Frameward.Game.Battle.FrameSync.Commands;

public partial class PlayerLeaveFrame : FrameSyncCmd
{
}
