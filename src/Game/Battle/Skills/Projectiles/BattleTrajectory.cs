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

/// <summary>Base class of all projectiles.</summary>
/// <remarks>Projectiles are pooled, so do not keep references to disposed projectiles.</remarks>
public abstract partial class BattleTrajectory : BattleEntity
{
    protected SkillActionTrajectoryData m_Data = null!;
    protected EFFECT_TARGET_TYPE hurtType;

    /// <summary>The elapsed lifetime in ms.</summary>
    protected int duration;

    /// <summary>The units that the projectile can hit, and the units that it touches in the current step.</summary>
    protected readonly List<BattleUnit> enemys = [], hitTargetList = [];

    private readonly List<BattleUnit> victimsCache = [];

    public BattleActor caster { get; private set; } = null!;

    /// <summary>The skill that fired the projectile. If the timeline was played without a skill, this is null and the projectile deals no damage.</summary>
    public BattleSkill? skill { get; private set; }

    public BattleScene scene { get; private set; } = null!;
    public int hurtEffectId { get; private set; }

    // Damage modifiers of the cast that launched the projectile, in percent
    public int ExtraFinalDamage { get; private set; }
    public int ExtraSkillIncreaseRate { get; private set; }

    public bool isHitShake => m_Data.isHitShake;
    public ShakeData? hitShakeData => m_Data.hitShakeData;

    protected bool HasExpired => duration > m_Data.time;

    /// <summary>
    /// The direction that battle scripts receive when the projectile hits a unit: 90 for right, 270 for left. For circling projectiles, this is the direction
    /// from the centre to the projectile.
    /// </summary>
    protected abstract EventArg HitAngle { get; }

    /// <summary>
    /// The direction that is passed to battle scripts when the flight ends: 1 for right, 0 for left. Circling projectiles pass 90 if they are to the right of
    /// the centre, and 270 if they are to the left of it.
    /// </summary>
    protected abstract int FlightEndDirectionCode { get; }

    /// <summary>The id that the skill had at launch, or 0 if there is no skill. The caster's skill can be replaced or change its level during the flight.</summary>
    public int SkillId { get; private set; }

    private int SkillHash => skill?.m_HashCode ?? 0;

    /// <summary>Creates and launches a projectile. Returns null if its type is unknown.</summary>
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

    /// <summary>Returns the direction of a hit: 1 for right, -1 for left.</summary>
    public abstract int GetHitDirection();

    public override void Step(int delta) => UpdateLogic(delta);

    /// <summary>Moves the projectile and checks for hits. If its caster no longer exists, it continues to fly but hits nothing.</summary>
    public void UpdateLogic(int delta)
    {
        if (!IsAlive())
            return;
        duration += delta;
        UpdatePosition(delta);
        if (!IsAlive())
            return;
        if (caster.IsExist())
            ProcessHitsAndExpiry();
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
        DisposeVisuals();
        enemys.Clear();
        hitTargetList.Clear();
        victimsCache.Clear();
        OnDispose();
    }

    /// <summary>Sets the initial position and direction. Must initialise all fields, because projectiles are pooled.</summary>
    protected abstract void Launch();

    protected abstract void UpdatePosition(int delta);

    /// <summary>Returns the object to its pool.</summary>
    protected abstract void OnDispose();

    /// <summary>Returns whether the projectile has reached the end of its flight.</summary>
    protected virtual bool HasReachedEnd() => HasExpired;

    /// <summary>
    /// Hits the units that the projectile overlaps, starting with the closest. Removes the projectile if a hit stops it or if its flight has ended.
    /// </summary>
    protected virtual void ProcessHitsAndExpiry()
    {
        OnCollision();
        if (hitTargetList.Count > 1)
            BattleHelper.SortList(hitTargetList, BattleUnitSortType.DistanceNearToFar, m_Position);
        for (int i = 0; i < hitTargetList.Count && IsAlive(); i++)
            if (m_Data.canRepeatAttackOne || TryRecordHitUnit(hitTargetList[i]))
                HitUnit(hitTargetList[i]);

        if (!IsAlive() || !HasReachedEnd())
            return;
        RemoveWithEffect();
        SendMoveEndEvent();
    }

    protected virtual void OnCollision()
    {
        scene.GetAttackTargets(caster, enemys, hurtType);
        CollectTargetsInBox(m_Data.attackBox, GetHitDirection() < 0);
    }

    /// <summary>Collects all units that the projectile can attack and whose hurtbox intersects the given box.</summary>
    protected void CollectTargetsInBox(FBoxImp box, bool isMirrored)
    {
        var worldBox = GetWorldBox(box, isMirrored);
        BattleView.Units.ShowAttackBox(worldBox, isProjectile: true);
        hitTargetList.Clear();
        foreach (var unit in enemys)
            if (worldBox.Intersects(unit.GetWorldHurtBox()) && caster.CanAttackTarget(unit, HIT_OUTPUT_TYPE.DAMAGE))
                hitTargetList.Add(unit);
    }

    /// <summary>Converts a box from coordinates relative to the projectile to world coordinates.</summary>
    protected FBox3 GetWorldBox(FBoxImp box, bool isMirrored)
    {
        var worldBox = new FBox3();
        worldBox.Offset(box.box3, m_Position.x, m_Position.y, m_Position.z, FFactor.one, isMirrored);
        return worldBox;
    }

    protected bool HasRecordedHit(BattleUnit unit) => victimsCache.Contains(unit);

    /// <summary>Records the unit as hit. Returns false if it has already been hit.</summary>
    protected bool TryRecordHitUnit(BattleUnit unit)
    {
        if (HasRecordedHit(unit))
            return false;
        victimsCache.Add(unit);
        return true;
    }

    protected void SendHitEvent(BattleUnit unit) =>
        caster.EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnTrajectoryHit, unit.EntityIndex, SkillHash, HitAngle, SkillId, hurtEffectId, EntityIndex);

    protected void SendMoveEndEvent() => caster.EventDispatcher.SendLogicEvent(
        BATTLE_UNIT_EVENT.OnLuaMoveEnd, m_Position.x, caster.GetPosition().y, m_Position.z, SkillId, hurtEffectId, FlightEndDirectionCode, EntityIndex);

    protected void ApplyHit(BattleUnit unit) =>
        caster.OnHitTarget(AttackInfoFactory.TrajectoryAttack(caster, unit, this, skill, hurtEffectId, ExtraFinalDamage, ExtraSkillIncreaseRate));

    private void RemoveWithEffect()
    {
        ReadyRemove();
        ShowEffect(m_Data.removeEffect);
    }

    private void InitAndLaunch(BattleScene battleScene, BattleActor actor, BattleSkill? firingSkill, SkillActionTrajectoryData data)
    {
        // Only reused objects need a new entity id here, because new ones already have one.
        if (m_LifeState == UNIT_LIFE_STATE.Removed)
            AssignEntityId();
        (scene, caster, skill, m_Data) = (battleScene, actor, firingSkill, data);
        SkillId = firingSkill?.RealSkillId ?? 0;
        Type = ENTITY_TYPE.Trajectory;
        m_Position = m_Rotation = FVector3.zero;
        duration = 0;
        ExtraFinalDamage = firingSkill?.GetSkillExtraDamage(firingSkill.UniHash) ?? 0;
        ExtraSkillIncreaseRate = firingSkill?.GetSkillExtraIncreaseRate(firingSkill.UniHash) ?? 0;

        var change = firingSkill == null ? null : actor.TrajectoryChangeControl.GetTrajectoryChangeData(SkillId, data.hurtEffectId);
        var (displayEffect, effectId, hitEffectName) = change ?? new TrajectoryChangeData(data.prefabName, data.hurtEffectId, data.destroyEffect);
        hurtEffectId = effectId;
        CreateVisuals(displayEffect, hitEffectName);
        m_LifeState = UNIT_LIFE_STATE.Alive;
        hurtType = actor.BuffController.HasBuff((int)BUFF_TYPE.Chaos)
            ? EFFECT_TARGET_TYPE.None
            : (EFFECT_TARGET_TYPE)(DataManager.GetContainer<BattleEffectsConfig>().GetData(effectId)?.effectTargetType ?? 0);
        actor.EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnTrajectoryStart, SkillHash, SkillId, EntityIndex);
        Launch();
    }

    /// <summary>Hits the given unit. Removes the projectile, unless it passes through the unit.</summary>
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
