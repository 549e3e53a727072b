namespace Frameward.Game.Battle.States.Motions;

public partial class MotionSimple : Motion
{
}

public partial class MotionSimpleMoveBy : MotionSimple
{
}

public partial class MotionSimpleScaleBy : MotionSimple
{
}
