namespace Frameward.Game.Battle.Skills.Projectiles;

public partial class BattleTrajectory : BattleEntity
{
    // UNBUILT
    public bool isHitShake { get; protected set; }
    public ShakeData? hitShakeData { get; protected set; }
    public virtual int GetHitDirection() => 1;
}
