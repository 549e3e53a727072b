namespace Frameward.Game.Battle.Skills.Projectiles;

public partial class RotateTrajectory : BattleTrajectory
{
    public RotateTrajectSyncData GetSyncData() => new();
}
