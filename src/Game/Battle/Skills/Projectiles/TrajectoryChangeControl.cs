namespace Frameward.Game.Battle.Skills.Projectiles;

public partial class TrajectoryChangeControl : UnitControl
{
    public TrajectoryChangeControl(BattleUnit owner) : base(owner)
    {
    }
}

public partial class TrajectoryChangeData
{
}
