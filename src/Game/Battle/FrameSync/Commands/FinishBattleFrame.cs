namespace Frameward.Game.Battle.FrameSync.Commands;

public partial class FinishBattleFrame : FrameSyncCmd
{
}
