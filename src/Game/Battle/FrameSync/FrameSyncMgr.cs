namespace Frameward.Game.Battle.FrameSync;

public partial class FrameSyncMgr : Singleton<FrameSyncMgr>
{
    public void SendFrameCommand(FrameSyncCmd cmd)
    {
    }
}
