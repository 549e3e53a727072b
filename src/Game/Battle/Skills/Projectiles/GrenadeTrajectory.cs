namespace Frameward.Game.Battle.Skills.Projectiles;

public partial class GrenadeTrajectory : BattleTrajectory
{
    public GrenadeTrajectSyncData GetSyncData() => new();
}
