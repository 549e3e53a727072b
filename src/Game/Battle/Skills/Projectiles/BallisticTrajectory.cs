using Frameward.Game.Battle.Helpers;

namespace Frameward.Game.Battle.Skills.Projectiles;

/// <summary>A projectile that leaves its caster with a velocity and an acceleration.</summary>
public abstract class BallisticTrajectory : BattleTrajectory
{
    protected FVector3 startPos;
    protected FVector3 direction;
    protected FVector3 velocity;
    protected FVector3 acceleration;

    /// <summary>The length of its last step.</summary>
    protected FInt frameMoveDis;

    protected override int EndDirection => direction.x > 0 ? 1 : 0;

    public override int GetHitDirection() => direction.x > 0 ? 1 : -1;

    /// <summary>Points it ahead, tilted by the element's pitch.</summary>
    protected void InitDirection(FVector3 forward)
    {
        int side = forward.x < 0 ? -1 : 1;
        SetRotation(new FVector3(m_Data.flyAngle_V.vint.i, side * 90 * UnitsPerDegree, 0), true);
        direction = m_Data.flyAngle_V.IsZero ? forward : BattleHelper.RotateZ(forward, BattleHelper.AngleToRadian(m_Data.flyAngle_V) * side);
    }

    /// <summary>Puts it beside its caster, on the side given by the facing, and sets it going.</summary>
    protected void LaunchFromCaster(int facing)
    {
        var offset = m_Data.finialOriginOffset;
        startPos = caster.GetPosition() + new FVector3(facing * offset.x, offset.y, offset.z);
        velocity = direction * m_Data.flySpeed.i;
        acceleration = m_Data.flyAcc;
        frameMoveDis = 0;
        SetPosition(startPos, true);
        if (direction.x < 0)
            MirrorDisplayRotation();
    }

    protected void MoveForward(int delta)
    {
        var step = (velocity + acceleration * new FFactor(duration)) * new FFactor(delta);
        frameMoveDis = step.magnitude;
        SetPosition(m_Position + step, true);
    }
}
