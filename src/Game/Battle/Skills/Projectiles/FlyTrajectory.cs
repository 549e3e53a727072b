namespace Frameward.Game.Battle.Skills.Projectiles;

/// <summary>A projectile that flies along a line or after a target.</summary>
public partial class FlyTrajectory : BattleTrajectory
{
    protected FVector3 velocity;
    protected FVector3 acceleration;
    protected FVector3 direction;
    protected FInt range;
    protected FInt frameMoveDis;
    protected FInt m_FlySpeed;
    protected FVector3 m_FlyAccSpeed;
    protected FVector3 m_FocusPos;
    protected bool m_IsFocus;

    public FlyTrajectSyncData GetSyncData() => new()
    {
        pos = m_Position.ToString(),
        rot = m_Rotation.ToString(),
        scale = m_Scale.ToString(),
        dir = direction.ToString(),
        ve = velocity.ToString(),
        alr = acceleration.ToString(),
        range = range.ToString(),
        fm = frameMoveDis.ToString(),
        fs = m_FlySpeed.ToString(),
        fa = m_FlyAccSpeed.ToString(),
        fp = m_FocusPos.ToString(),
        isc = m_IsFocus,
    };
}
