namespace Frameward.Game.Battle.FrameSync.Commands;

public partial class MoveFrame : FrameSyncCmd
{
    public int Degree; // thousandths
    public bool IsRun;
}
