namespace Frameward.Game.Battle.FrameSync.Commands;

public partial class PlayerRebornFrame : FrameSyncCmd
{
}
