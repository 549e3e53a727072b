namespace Frameward.Game.Battle.FrameSync;

public partial class FrameSyncMgr : Singleton<FrameSyncMgr>
{
}
