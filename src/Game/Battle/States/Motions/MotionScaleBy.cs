namespace Frameward.Game.Battle.States.Motions;

public partial class MotionScaleBy : Motion
{
    public partial class MotionScaleTo : MotionScaleBy
    {
    }
}
