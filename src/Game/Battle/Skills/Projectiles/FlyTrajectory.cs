using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Scene.Snapshot;
using Frameward.Game.Battle.Units;
using Frameward.Game.Shell.Pools;
using Frameward.Game.SkillFiles.CombatElements;

namespace Frameward.Game.Battle.Skills.Projectiles;

/// <summary>A projectile that flies in a straight line, follows a unit or flies to a position.</summary>
public sealed class FlyTrajectory : BallisticProjectile
{
    private BattleUnit? m_FocusTarget;
    private FVector3 m_FocusPos;
    private bool m_IsFocus;

    protected override EventArg HitAngle => m_Rotation.y / HeadingUnitsPerDegree;

    private TRAJECTORY_FLY_TYPE FlyType => (TRAJECTORY_FLY_TYPE)m_Data.trajectorySubType;

    /// <summary>Whether the projectile flies to the caster's lock-on target, which is set by a battle script.</summary>
    private bool UsesLockedTarget => FlyType == TRAJECTORY_FLY_TYPE.LocateTarget && m_Data.selectTargetType == TRAJECTORY_TARGET_TYPE.CasterLockEntityIndex;

    /// <summary>Whether the turning speed is limited. Such projectiles fly horizontally after the launch.</summary>
    private bool IsTurnRateLimited => !m_Data.adjustAnglePerS_H.IsZero;

    private bool HasReachedDestination => frameMoveDis.i >= (IsTurnRateLimited ? m_Position.Distance2D(m_FocusPos) : m_Position.Distance3D(m_FocusPos));

    /// <summary>Returns the projectile's state for the checksum that detects desyncs.</summary>
    public FlyTrajectSyncData GetSyncData() => new()
    {
        pos = m_Position,
        rot = m_Rotation,
        scale = m_Scale,
        dir = direction,
        ve = velocity,
        alr = acceleration,
        range = m_Data.flyMaxDist,
        fm = frameMoveDis,
        fs = m_Data.flySpeed,
        fa = m_Data.flyAcc,
        fp = m_FocusPos,
        isc = m_IsFocus,
    };

    public override void ReadyRemove()
    {
        base.ReadyRemove();
        m_IsFocus = false;
        m_FocusTarget = null;
    }

    protected override void Launch()
    {
        (m_FocusTarget, m_FocusPos, m_IsFocus, direction) = (null, FVector3.zero, false, FVector3.zero);
        BattleEntity directionSource = caster;
        if (UsesLockedTarget)
        {
            directionSource = this;
            AimAtLockedTargetOrExpire();
        }
        int facing = directionSource.GetFaceDirection();
        var forward = directionSource.GetFoward();
        InitDirection(forward);
        if (forward.x < 0 && m_Data.isEntityFlipX && !UsesLockedTarget)
            FlipVisualEffect();
        if (!m_Data.flyAngle_H.IsZero)
            direction = BattleHelper.RotateY(direction, BattleHelper.AngleToRadian(m_Data.flyAngle_H) * facing);
        LaunchFromCaster(facing);
        if (IsAlive())
            SearchTarget();
    }

    protected override void UpdatePosition(int delta)
    {
        // If the caster no longer exists, the projectile cannot hit anything and would just circle its target.
        if (!caster.IsExist())
            m_FocusTarget = null;
        // If a projectile that does not pierce its targets has reached its target but could not hit it, it flies on straight ahead.
        if (m_FocusTarget != null && !m_Data.hitOut && (HasRecordedHit(m_FocusTarget) || IsTouchingUntargetable(m_FocusTarget)))
            (m_FocusTarget, m_IsFocus) = (null, false);
        if (m_IsFocus)
            SteerTowardsDestination(delta);
        AdvancePosition(delta);
        if (UsesLockedTarget && m_FocusTarget is { } target && !target.IsAlive() && HasReachedDestination)
            ReadyRemove();
    }

    protected override void OnCollision()
    {
        enemys.Clear();
        if (!m_Data.isOnlyHitTarget)
            scene.GetAttackTargets(caster, enemys, hurtType);
        else if (m_FocusTarget != null && m_FocusTarget.IsExist())
            enemys.Add(m_FocusTarget);
        CollectTargetsInBox(m_Data.attackBox, direction.x < 0);
    }

    protected override bool HasReachedEnd()
    {
        if (HasExpired || m_Position.Distance3D(startPos) >= m_Data.flyMaxDist.i)
            return true;
        // A projectile that follows a unit only ends at its destination if the unit is dead.
        if (!m_IsFocus || m_FocusTarget != null && m_FocusTarget.IsAlive() || !HasReachedDestination)
            return false;
        SetPosition(m_FocusPos, true);
        return true;
    }

    protected override void OnDispose()
    {
        m_FocusTarget = null;
        ObjectPool<FlyTrajectory>.Free(this);
    }

    /// <summary>
    /// Places the projectile at the caster and turns it towards the locked target. If there is no target, the projectile expires immediately.
    /// </summary>
    private void AimAtLockedTargetOrExpire()
    {
        SetPosition(caster.GetPosition(), true);
        SetRotation(caster.GetRotation(), true);
        if (HomingUtility.FindLockedTarget(caster, m_Data.lockTargetIndex) is { } target)
        {
            LookTarget(target.GetPosition());
            return;
        }
        ReadyRemove();
        SendMoveEndEvent();
    }

    private void SearchTarget()
    {
        if (FlyType == TRAJECTORY_FLY_TYPE.LocateTarget)
        {
            var cone = BattleHelper.AngleToRadian(m_Data.HorDetectionAngle);
            m_FocusTarget = HomingUtility.FindTarget(caster, m_Data.selectTargetType, cone, m_Data.selectTargetOnlyMaster, m_Data.lockTargetIndex);
            m_IsFocus = m_FocusTarget != null;
            // The target may die before the first update.
            m_FocusPos = m_FocusTarget?.GetWorldHurtBox().GetCenter() ?? FVector3.zero;
        }
        else if (FlyType == TRAJECTORY_FLY_TYPE.LocatePos && FindDestination() is { } point)
        {
            m_FocusPos = point;
            m_IsFocus = true;
        }
    }

    /// <summary>
    /// Returns the projectile's destination, which is either the point at maximum range or the current position of an enemy. Returns null if no destination is
    /// found.
    /// </summary>
    private FVector3? FindDestination()
    {
        if (m_Data.selectPosType == TRAJECTORY_POS_TYPE.FaceDistancePos)
            return startPos + caster.GetFoward() * m_Data.flyMaxDist.factor;
        if (m_Data.selectPosType is < TRAJECTORY_POS_TYPE.FaceNearestTargetPos or > TRAJECTORY_POS_TYPE.MinHpTargetPos)
            return null;

        // Both enums list the target selection modes in the same order.
        var choice = (TRAJECTORY_TARGET_TYPE)(m_Data.selectPosType - TRAJECTORY_POS_TYPE.FaceNearestTargetPos);
        return HomingUtility.FindTarget(caster, choice, FFactor.zero, false, 0)?.GetWorldHurtBox().GetCenter();
    }

    private bool IsTouchingUntargetable(BattleUnit unit) =>
        unit.IsAlive() && !unit.StateController.CanBeTargeted() && GetWorldBox(m_Data.attackBox, direction.x < 0).Intersects(unit.GetWorldHurtBox());

    private void SteerTowardsDestination(int delta)
    {
        if (m_FocusTarget is { } target && target.IsAlive())
            m_FocusPos = target.GetWorldHurtBox().GetCenter();
        var way = m_FocusPos - m_Position;
        direction = IsTurnRateLimited
            ? HomingUtility.TurnTowards(direction, way, BattleHelper.AngleToRadian(m_Data.adjustAnglePerS_H / 1000 * delta))
            : new FVector3(way.vector3.Normalized);

        float pitch = Angles.Atan2Degrees(-direction.fy, Math.Abs(direction.fx));
        SetRotation(new FVector3(pitch, Math.Sign(direction.x) * 90, 0), true);
        velocity = direction * m_Data.flySpeed.i;
        acceleration = FMath.Divide(direction, FVector3.DotLong(direction, launchAcceleration), 10000L * 10000);
    }
}
