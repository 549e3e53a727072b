using Frameward.Game.Battle.Scene.Snapshot;
using Frameward.Game.Shell.Pools;
using Frameward.Game.SkillFiles.CombatElements;

namespace Frameward.Game.Battle.Skills.Projectiles;

/// <summary>A projectile that moves in a circle around a fixed point or its caster.</summary>
public sealed class RotateTrajectory : BattleTrajectory
{
    private FVector3 circleCenter;
    private FVector3 rotateAxis;

    /// <summary>The direction from the centre to the projectile at angle 0.</summary>
    private FVector3 defaultBornPos;

    private FFactor radianPerMillsecond;
    private FFactor currentRadian;

    protected override EventArg HitAngle => (float)FlightEndDirectionCode;
    protected override int FlightEndDirectionCode => GetHitDirection() > 0 ? 90 : 270;

    private static FVector3 coplanarV => FVector3.forward;
    private TRAJECTORY_ROTATE_TYPE RotationType => (TRAJECTORY_ROTATE_TYPE)m_Data.trajectorySubType;

    /// <summary>Returns the knockback direction of a hit: away from the centre of the circle.</summary>
    public override int GetHitDirection() => circleCenter.x < m_Position.x ? 1 : -1;

    /// <summary>Returns the projectile's state for the checksum that detects desyncs.</summary>
    public RotateTrajectSyncData GetSyncData() => new()
    {
        pos = m_Position,
        rot = m_Rotation,
        scale = m_Scale,
        cc = circleCenter,
        co = m_Data.finialOriginOffset,
        ra = rotateAxis,
        cv = coplanarV,
        db = defaultBornPos,
        rpm = radianPerMillsecond,
        rad = m_Data.radius,
        cr = currentRadian,
        rt = RotationType,
        ic = m_Data.isClockWise,
    };

    protected override void Launch()
    {
        rotateAxis = m_Data.rotateAxis.Normalized;
        defaultBornPos = FVector3.Cross(rotateAxis, coplanarV);
        radianPerMillsecond = m_Data.millSecondsPerRound == 0 ? FFactor.zero : FFactor.pi * new FFactor(360, m_Data.millSecondsPerRound) / 180;
        currentRadian = FFactor.pi * m_Data.rotateBornAngle / 180;
        circleCenter = caster.GetPosition() + m_Data.finialOriginOffset;
        SetPosition(circleCenter + RotateVectorWithAxis(currentRadian), true);
    }

    protected override void UpdatePosition(int delta)
    {
        if (!radianPerMillsecond.IsZero)
            currentRadian += radianPerMillsecond * (m_Data.isClockWise ? delta : -delta);
        if (RotationType == TRAJECTORY_ROTATE_TYPE.AroundLocalPoint)
            circleCenter = caster.GetPosition() + m_Data.finialOriginOffset;
        SetPosition(circleCenter + RotateVectorWithAxis(currentRadian), true);
    }

    protected override void OnDispose() => ObjectPool<RotateTrajectory>.Free(this);

    /// <summary>Returns the offset from the centre of the circle at the given angle.</summary>
    private FVector3 RotateVectorWithAxis(FFactor radian)
    {
        FMath.sincos(out var sin, out var cos, radian);
        return (defaultBornPos * cos + FVector3.Cross(rotateAxis, defaultBornPos) * sin).Normalized * m_Data.radius.factor;
    }
}
