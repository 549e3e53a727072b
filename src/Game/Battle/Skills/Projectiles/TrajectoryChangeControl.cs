namespace Frameward.Game.Battle.Skills.Projectiles;

public partial class TrajectoryChangeControl : UnitControl
{
}

public partial class TrajectoryChangeData
{
}
