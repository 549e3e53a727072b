using Frameward.Game.Battle.Helpers;

namespace Frameward.Game.Battle.Skills.Projectiles;

/// <summary>A projectile that is launched from its caster and can accelerate. Derived classes can steer it during the flight.</summary>
public abstract class BallisticProjectile : BattleTrajectory
{
    protected FVector3 startPos;
    /// <summary>The launch direction. Projectiles that steer towards a destination update it in every step.</summary>
    protected FVector3 direction;
    /// <summary>The velocity without the speed gained by acceleration. Projectiles that steer towards a destination update it in every step.</summary>
    protected FVector3 velocity;
    /// <summary>The configured acceleration, mirrored for projectiles that are launched to the left.</summary>
    protected FVector3 launchAcceleration;
    /// <summary>The current acceleration. For homing projectiles, this is the component of the configured acceleration along their direction of flight.</summary>
    protected FVector3 acceleration;

    /// <summary>The distance moved in the last update.</summary>
    protected FInt frameMoveDis;

    protected override int FlightEndDirectionCode => direction.x > 0 ? 1 : 0;

    public override int GetHitDirection() => direction.x > 0 ? 1 : -1;

    /// <summary>Sets the direction to the given forward vector, rotated by the configured vertical angle.</summary>
    protected void InitDirection(FVector3 forward)
    {
        int side = forward.x < 0 ? -1 : 1;
        SetRotation(new FVector3(m_Data.flyAngle_V.vint.i, side * 90 * HeadingUnitsPerDegree, 0), true);
        direction = m_Data.flyAngle_V.IsZero ? forward : BattleHelper.RotateZ(forward, BattleHelper.AngleToRadian(m_Data.flyAngle_V) * side);
    }

    /// <summary>Places the projectile next to its caster and sets its velocity.</summary>
    protected void LaunchFromCaster(int facing)
    {
        var offset = m_Data.finialOriginOffset;
        startPos = caster.GetPosition() + new FVector3(facing * offset.x, offset.y, offset.z);
        velocity = direction * m_Data.flySpeed.i;
        acceleration = launchAcceleration = m_Data.flyAcc with { x = facing * m_Data.flyAcc.x };
        frameMoveDis = 0;
        SetPosition(startPos, true);
        if (direction.x < 0)
            MirrorEffectRotation();
    }

    protected void AdvancePosition(int delta)
    {
        var step = (velocity + acceleration * new FFactor(duration)) * new FFactor(delta);
        frameMoveDis = step.magnitude;
        SetPosition(m_Position + step, true);
    }
}
