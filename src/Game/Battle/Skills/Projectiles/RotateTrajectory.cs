namespace Frameward.Game.Battle.Skills.Projectiles;

/// <summary>A projectile that circles around a point or its caster.</summary>
public partial class RotateTrajectory : BattleTrajectory
{
    protected FVector3 circleCenter;
    protected FVector3 centerOffset;
    protected FVector3 rotateAxis;
    protected FVector3 coplanarV;
    protected FVector3 defaultBornPos;
    protected FFactor radianPerMillsecond;
    protected FInt radius;
    protected FFactor currentRadian;
    protected TRAJECTORY_ROTATE_TYPE m_Type;
    protected bool m_IsClockWise;

    public RotateTrajectSyncData GetSyncData() => new()
    {
        pos = m_Position.ToString(),
        rot = m_Rotation.ToString(),
        scale = m_Scale.ToString(),
        cc = circleCenter.ToString(),
        co = centerOffset.ToString(),
        ra = rotateAxis.ToString(),
        cv = coplanarV.ToString(),
        db = defaultBornPos.ToString(),
        rpm = radianPerMillsecond.ToString(),
        rad = radius.ToString(),
        cr = currentRadian.ToString(),
        rt = m_Type.ToString(),
        ic = m_IsClockWise,
    };
}
