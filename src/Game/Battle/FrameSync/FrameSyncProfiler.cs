namespace Frameward.Game.Battle.FrameSync;

public partial class FrameSyncProfiler
{
}
