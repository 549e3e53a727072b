namespace Frameward.Game.Battle.Skills.Projectiles;

public partial class FlyTrajectory : BattleTrajectory
{
    public FlyTrajectSyncData GetSyncData() => new();
}
