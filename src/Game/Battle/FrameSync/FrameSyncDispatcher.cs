namespace Frameward.Game.Battle.FrameSync;

public partial class FrameSyncDispatcher : Singleton<FrameSyncDispatcher>
{
}
