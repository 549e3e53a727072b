namespace Frameward.Game.Battle.States.Motions;

public partial class MotionControl : UnitControl
{
}
