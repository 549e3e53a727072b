using Frameward.Game.Battle.Scene.Snapshot;
using Frameward.Game.Shell.Pools;

namespace Frameward.Game.Battle.Skills.Projectiles;

/// <summary>A projectile that is thrown in an arc and stays where it lands. It explodes when it hits a unit or when its lifetime ends.</summary>
public sealed class GrenadeTrajectory : BallisticProjectile
{
    /// <summary>The height of the ground.</summary>
    private const int m_BornY = 0;

    private bool m_IsHitUnit;

    protected override EventArg HitAngle => Angles.Yaw(direction.vector3);

    /// <summary>Returns the projectile's state for the checksum that detects desyncs.</summary>
    public GrenadeTrajectSyncData GetSyncData() => new()
    {
        pos = m_Position,
        rot = m_Rotation,
        scale = m_Scale,
        vel = velocity,
        al = acceleration,
        dir = direction,
        fm = frameMoveDis,
        fs = m_Data.flySpeed,
        fa = m_Data.flyAcc,
        bY = m_BornY,
        ih = m_IsHitUnit,
    };

    protected override void Launch()
    {
        m_IsHitUnit = false;
        InitDirection(caster.GetFoward());
        LaunchFromCaster(caster.GetFaceDirection());
    }

    protected override void UpdatePosition(int delta)
    {
        if (m_Position.y > m_BornY)
            AdvancePosition(delta);
        else
            SetPosition(new FVector3(m_Position.x, m_BornY, m_Position.z), true);
    }

    /// <summary>Detonates the grenade when its lifetime ends, or earlier if it hits a unit.</summary>
    protected override void ProcessHitsAndExpiry()
    {
        scene.GetAttackTargets(caster, enemys, hurtType);
        // The first contact with a unit arms the grenade. From then on, it explodes as soon as any unit is inside the explosion box.
        m_IsHitUnit = m_IsHitUnit || IsTouchingUnit();
        if (!m_IsHitUnit && !HasExpired)
            return;

        CollectTargetsInBox(m_Data.boomBox, direction.x < 0);
        if (m_IsHitUnit && hitTargetList.Count > 0)
        {
            BoomHit();
            BoomDisplay();
        }
        else if (HasExpired)
        {
            BoomDisplay();
            if (hitTargetList.Count > 0)
                BoomHit();
            else
                SendMoveEndEvent();
        }
    }

    protected override void OnDispose() => ObjectPool<GrenadeTrajectory>.Free(this);

    private bool IsTouchingUnit()
    {
        CollectTargetsInBox(m_Data.attackBox, direction.x < 0);
        foreach (var unit in hitTargetList)
            if (m_Data.hitForceRemove || unit.StateController.CanBeHit())
                return true;
        return false;
    }

    private void BoomHit()
    {
        for (int i = 0; i < hitTargetList.Count; i++)
        {
            var unit = hitTargetList[i];
            if (!TryRecordHitUnit(unit))
                continue;
            SendHitEvent(unit);
            ApplyHit(unit);
        }
    }

    private void BoomDisplay()
    {
        ShowEffect(HurtEffectRes);
        ReadyRemove();
    }
}
