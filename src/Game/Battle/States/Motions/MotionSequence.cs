namespace Frameward.Game.Battle.States.Motions;

public partial class MotionSequence : Motion
{
}
