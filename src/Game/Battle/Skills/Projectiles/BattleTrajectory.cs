using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Scene;
using Frameward.Game.Battle.Skills.Timeline;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.View;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Shell.Pools;
using Frameward.Game.SkillFiles;
using Frameward.Game.SkillFiles.CombatElements;

namespace Frameward.Game.Battle.Skills.Projectiles;

/// <summary>A projectile: moves by the rules of its kind, and hits what its box touches for the caster that fired it.</summary>
/// <remarks>Projectiles are pooled. Each launch takes a new entity id, and nobody may keep one that has been disposed.</remarks>
public abstract partial class BattleTrajectory : BattleEntity
{
    protected SkillActionTrajectoryData m_Data = null!;
    protected EFFECT_TARGET_TYPE hurtType;

    /// <summary>The time that it has lived, in ms.</summary>
    protected int duration;

    /// <summary>Whom it could hit, and whom of them it touches in this step.</summary>
    protected readonly List<BattleUnit> enemys = [], hitTargetList = [];

    private readonly List<BattleUnit> victimsCache = [];

    public BattleActor caster { get; private set; } = null!;

    /// <summary>Null when a bare action track fired it; such a projectile does no harm.</summary>
    public BattleSkill? skill { get; private set; }

    public BattleScene scene { get; private set; } = null!;
    public int hurtEffectId { get; private set; }

    // What the cast had gained when it fired
    public int ExtraFinalDamage { get; private set; }
    public int ExtraSkillIncreaseRate { get; private set; }

    public bool isHitShake => m_Data.isHitShake;
    public ShakeData? hitShakeData => m_Data.hitShakeData;

    protected bool IsLifetimeOver => duration > m_Data.time;

    /// <summary>Where it goes, as battle scripts are told at a hit and at an end without one.</summary>
    protected abstract EventArg HitAngle { get; }

    protected abstract int EndDirection { get; }

    private int SkillHash => skill?.m_HashCode ?? 0;
    private int SkillId => skill?.RealSkillId ?? 0;

    /// <summary>A projectile on its way; null for an unknown kind.</summary>
    public static BattleTrajectory? Fire(BattleScene scene, BattleActor actor, BattleSkill? skill, SkillActionTrajectoryData data)
    {
        BattleTrajectory? trajectory = data.trajectoryMainType switch
        {
            TRAJECTORY_MAIN_TYPE.Fly => ObjectPool<FlyTrajectory>.Alloc(),
            TRAJECTORY_MAIN_TYPE.RotateAround => ObjectPool<RotateTrajectory>.Alloc(),
            TRAJECTORY_MAIN_TYPE.Grenade => ObjectPool<GrenadeTrajectory>.Alloc(),
            _ => null,
        };
        trajectory?.InitAndLaunch(scene, actor, skill, data);
        return trajectory;
    }

    /// <summary>The side, 1 or -1, towards which its hits push.</summary>
    public abstract int GetHitDirection();

    public override void Step(int delta) => UpdateLogic(delta);

    /// <summary>Once its caster has left the room, a projectile does no more than fly to its end.</summary>
    public void UpdateLogic(int delta)
    {
        if (!IsAlive())
            return;
        duration += delta;
        UpdatePosition(delta);
        if (!IsAlive())
            return;
        if (caster.IsExist())
            UpdateCollisionHits();
        else if (HasReachedEnd())
            RemoveWithEffect();
    }

    public virtual void ReadyRemove()
    {
        if (IsExist())
            m_LifeState = UNIT_LIFE_STATE.CanRemove;
    }

    public sealed override void Dispose()
    {
        if (m_LifeState == UNIT_LIFE_STATE.Removed)
            return;
        m_LifeState = UNIT_LIFE_STATE.Removed;
        if (caster.IsAlive())
            caster.EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnTrajectoryDispose, SkillHash, SkillId, EntityIndex);
        DisposeDisplay();
        enemys.Clear();
        hitTargetList.Clear();
        victimsCache.Clear();
        OnDispose();
    }

    /// <summary>Gives the projectile its first place and direction. It may have flown before, so every field of the kind is set.</summary>
    protected abstract void Launch();

    protected abstract void UpdatePosition(int delta);

    /// <summary>Takes it back to the pool of its kind.</summary>
    protected abstract void OnDispose();

    /// <summary>Whether it has come to its end without a hit.</summary>
    protected virtual bool HasReachedEnd() => IsLifetimeOver;

    /// <summary>Hits what it touches, nearest first, until a hit ends it.</summary>
    protected virtual void UpdateCollisionHits()
    {
        OnCollision();
        if (hitTargetList.Count > 1)
            BattleHelper.SortList(hitTargetList, BattleUnitSortType.DistanceNearToFar, m_Position);
        for (int i = 0; i < hitTargetList.Count && IsAlive(); i++)
            if (m_Data.canRepeatAttackOne || TryAddVictim(hitTargetList[i]))
                HitUnit(hitTargetList[i]);

        if (!IsAlive() || !HasReachedEnd())
            return;
        RemoveWithEffect();
        SendMoveEndEvent();
    }

    protected virtual void OnCollision()
    {
        scene.GetAttackTargets(caster, enemys, hurtType);
        CollectUnitsInBox(m_Data.attackBox, GetHitDirection() < 0);
    }

    /// <summary>Lists those of the enemies whom a box around the projectile touches.</summary>
    protected void CollectUnitsInBox(FBoxImp box, bool isMirrored)
    {
        var worldBox = new FBox3();
        worldBox.Offset(box.box3, m_Position.x, m_Position.y, m_Position.z, FFactor.one, isMirrored);
        BattleView.Units.ShowAttackBox(worldBox, isProjectile: true);
        hitTargetList.Clear();
        foreach (var unit in enemys)
            if (worldBox.Intersects(unit.GetWorldHurtBox()) && caster.CanAttackTarget(unit, HIT_OUTPUT_TYPE.DAMAGE))
                hitTargetList.Add(unit);
    }

    /// <summary>True the first time that it is asked about a unit.</summary>
    protected bool TryAddVictim(BattleUnit unit)
    {
        if (victimsCache.Contains(unit))
            return false;
        victimsCache.Add(unit);
        return true;
    }

    protected void SendHitEvent(BattleUnit unit) =>
        caster.EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnTrajectoryHit, unit.EntityIndex, SkillHash, HitAngle, SkillId, hurtEffectId, EntityIndex);

    protected void SendMoveEndEvent() => caster.EventDispatcher.SendLogicEvent(
        BATTLE_UNIT_EVENT.OnLuaMoveEnd, m_Position.x, caster.GetPosition().y, m_Position.z, SkillId, hurtEffectId, EndDirection, EntityIndex);

    protected void ApplyHit(BattleUnit unit) =>
        caster.OnHitTarget(AttackInfoFactory.TrajectoryAttack(caster, unit, this, skill, hurtEffectId, ExtraFinalDamage, ExtraSkillIncreaseRate));

    private void RemoveWithEffect()
    {
        ReadyRemove();
        ShowEffect(m_Data.removeEffect);
    }

    private void InitAndLaunch(BattleScene battleScene, BattleActor actor, BattleSkill? firingSkill, SkillActionTrajectoryData data)
    {
        // A new object has taken its id already.
        if (m_LifeState == UNIT_LIFE_STATE.Removed)
            AssignEntityId();
        (scene, caster, skill, m_Data) = (battleScene, actor, firingSkill, data);
        Type = ENTITY_TYPE.Trajectory;
        m_Position = m_Rotation = FVector3.zero;
        duration = 0;
        ExtraFinalDamage = firingSkill?.GetSkillExtraDamage(firingSkill.UniHash) ?? 0;
        ExtraSkillIncreaseRate = firingSkill?.GetSkillExtraIncreaseRate(firingSkill.UniHash) ?? 0;

        var change = firingSkill == null ? null : actor.TrajectoryChangeControl.GetTrajectoryChangeData(SkillId, data.hurtEffectId);
        var (displayEffect, effectId, hitEffectName) = change ?? new TrajectoryChangeData(data.prefabName, data.hurtEffectId, data.destroyEffect);
        hurtEffectId = effectId;
        CreateDisplay(displayEffect, hitEffectName);
        m_LifeState = UNIT_LIFE_STATE.Alive;
        hurtType = actor.BuffController.HasBuff((int)BUFF_TYPE.Chaos)
            ? EFFECT_TARGET_TYPE.None
            : (EFFECT_TARGET_TYPE)(DataManager.GetContainer<BattleEffectsConfig>().GetData(effectId)?.effectTargetType ?? 0);
        actor.EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnTrajectoryStart, SkillHash, SkillId, EntityIndex);
        Launch();
    }

    /// <summary>A unit that cannot be hit gets its hit record all the same, but neither shows it nor stops an ordinary projectile.</summary>
    private void HitUnit(BattleUnit unit)
    {
        bool canBeHit = unit.StateController.CanBeHit();
        if (canBeHit)
            SendHitEvent(unit);
        ApplyHit(unit);
        if (m_Data.hitOut ? BattleRandom.Random(1000) > m_Data.hitOutRate : m_Data.hitForceRemove || canBeHit)
        {
            SetPosition(new FVector3(unit.GetPosition().x, m_Position.y, unit.GetPosition().z), true);
            ReadyRemove();
        }
        if (canBeHit)
            ShowEffect(HurtEffectRes);
    }
}
