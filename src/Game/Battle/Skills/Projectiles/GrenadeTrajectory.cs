namespace Frameward.Game.Battle.Skills.Projectiles;

/// <summary>A projectile that is thrown and bursts.</summary>
public partial class GrenadeTrajectory : BattleTrajectory
{
    protected FVector3 velocity;
    protected FVector3 acceleration;
    protected FVector3 direction;
    protected FInt frameMoveDis;
    protected FInt m_FlySpeed;
    protected FVector3 m_FlyAccSpeed;
    protected int m_BornY;
    protected bool m_IsHitUnit;

    public GrenadeTrajectSyncData GetSyncData() => new()
    {
        pos = m_Position.ToString(),
        rot = m_Rotation.ToString(),
        scale = m_Scale.ToString(),
        vel = velocity.ToString(),
        al = acceleration.ToString(),
        dir = direction.ToString(),
        fm = frameMoveDis.ToString(),
        fs = m_FlySpeed.ToString(),
        fa = m_FlyAccSpeed.ToString(),
        bY = m_BornY,
        ih = m_IsHitUnit,
    };
}
