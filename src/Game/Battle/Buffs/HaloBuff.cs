using Frameward.Game.Battle.Attributes;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Battle.Buffs;

/// <summary>An aura that adds other buffs to the actors in its range.</summary>
/// <remarks>Adding a buff or raising an event can end the aura, so check IsRunning after each of these calls.</remarks>
public sealed class HaloBuff : BaseBuff
{
    private readonly List<BattleActor> m_CheckRangeList = [];
    private bool _isRecursive;

    public HaloTriggerType EnterType => (HaloTriggerType)config.haloEnterType;
    /// <summary>What happens to actors that move out of the aura's range. With ValueChange, they keep the buffs that the aura added.</summary>
    public HaloTriggerType ExitType => (HaloTriggerType)config.haloExitType;

    /// <summary>The actors in the aura, in the order in which they entered.</summary>
    public List<HaloReceptorInfo> HaloReceptorList { get; } = [];

    /// <summary>Returns whether the unit is in the aura, regardless of whether it has received the buffs yet.</summary>
    public bool IsUnitInHalo(int entityId)
    {
        foreach (var receptor in HaloReceptorList)
        {
            if (receptor.Actor.EntityIndex == entityId)
                return true;
        }
        return false;
    }

    public override void OnRemoved()
    {
        // Ending the aura removes the buffs that it has added. This must happen before the aura returns to the pool.
        SetDead(false);
        base.OnRemoved();
    }

    protected override void OnCreate() => _isRecursive = DataManager.GetContainer<BuffsConfig>().IsRecursiveAura(config);

    protected override void OnUpdate(int delta)
    {
        FilterAffectActors();
        if (EnterType == HaloTriggerType.Direct)
            ApplyAuraToNewActors();
        else if (EnterType is HaloTriggerType.FixTime or HaloTriggerType.ValueChange)
            UpdateAuraEntryProgress(delta * (EnterType == HaloTriggerType.FixTime ? 1 : config.haloEnterNumChange));
        m_CheckRangeList.Clear();

        if (ExitType == HaloTriggerType.Direct)
            RemoveDeadAndOutOfRangeActors();
        else if (ExitType is HaloTriggerType.FixTime or HaloTriggerType.ValueChange)
            UpdateExitDelays(delta * (ExitType == HaloTriggerType.FixTime ? 1 : config.haloExitNumChange));
    }

    protected override void OnDead(bool immedDisable)
    {
        base.OnDead(immedDisable);
        while (HaloReceptorList.Count > 0)
        {
            var receptor = HaloReceptorList[^1];
            NotifyAffectedActor(BATTLE_UNIT_EVENT.OnLuaExitHalo, receptor.Actor);
            RemoveReceptor(receptor, true);
        }
    }

    /// <summary>Collects all valid targets in range that the aura does not affect yet.</summary>
    private void FilterAffectActors()
    {
        SetAffectedActorsExcludedFromSearch(true);
        foreach (var hero in victim.CurScene.GetAllHeros())
            AddIfNewTarget(hero);
        foreach (var monster in victim.CurScene.GetAllMonster())
        {
            if (monster.monsterType != MONSTER_TYPE.Invisible)
                AddIfNewTarget(monster);
        }
        SetAffectedActorsExcludedFromSearch(false);
    }

    private void SetAffectedActorsExcludedFromSearch(bool isExcluded)
    {
        foreach (var receptor in HaloReceptorList)
            receptor.Actor.BuffController.IsExcludedFromCurrentAuraSearch = isExcluded;
    }

    private void AddIfNewTarget(BattleActor actor)
    {
        if (!actor.BuffController.IsExcludedFromCurrentAuraSearch && IsInRange(actor) && actor.IsAlive() && IsValidTarget(actor))
            m_CheckRangeList.Add(actor);
    }

    /// <summary>Returns whether the actor is within the aura's radius and in the same scene layer. The distance is rounded down.</summary>
    private bool IsInRange(BattleActor actor)
    {
        long maxDistance = Math.Max(config.radius + 1L, 0);
        return actor.GetPosition().XZSqrMagnitude(victim.GetPosition()) < maxDistance * maxDistance
            && victim.CurScene.IsReachableFromLayer(victim.GetSceneTag(), actor);
    }

    private bool IsValidTarget(BattleActor actor) => targetType switch
    {
        BUFF_TARGET_TYPE.Alliance => victim.IsFriend(actor),
        BUFF_TARGET_TYPE.AllianceWithoutSelf => victim.IsFriend(actor) && actor != victim,
        BUFF_TARGET_TYPE.Hostile => victim.IsEnemy(actor),
        BUFF_TARGET_TYPE.MySummonMonster => BattleAttribute.IsJobSummon(actor) && actor.MasterId == victim.EntityIndex && victim.IsFriend(actor),
        BUFF_TARGET_TYPE.AllianceAllHero => actor is BattleHero && victim.IsFriend(actor),
        BUFF_TARGET_TYPE.EnemyHeros => actor is BattleHero && !victim.IsFriend(actor),
        BUFF_TARGET_TYPE.EnemySummonMonster => BattleAttribute.IsJobSummon(actor) && !victim.IsFriend(actor),
        _ => true,
    };

    private void ApplyAuraToNewActors()
    {
        foreach (var actor in m_CheckRangeList)
        {
            if (!IsRunning || BuffPool.IsStepBudgetHalfSpent)
                return;
            var receptor = HaloReceptorInfo.Get();
            receptor.Actor = actor;
            MakeReceptorAddBuff(receptor, config.haloAddBuffs);
            HaloReceptorList.Add(receptor);
            if (!IsRunning)
            {
                RemoveReceptor(receptor, true);
                return;
            }
            NotifyAuraOwnerAndSummoner(BATTLE_UNIT_EVENT.OnLuaUnitEnterHalo, BATTLE_UNIT_EVENT.OnLuaUnitEnterHaloToMaster, actor);
            if (IsRunning)
                NotifyAffectedActor(BATTLE_UNIT_EVENT.OnLuaEnterHalo, actor);
        }
    }

    private void UpdateAuraEntryProgress(int progress)
    {
        foreach (var actor in m_CheckRangeList)
        {
            var receptor = HaloReceptorInfo.Get();
            receptor.Actor = actor;
            HaloReceptorList.Add(receptor);
        }
        for (int i = HaloReceptorList.Count - 1; i >= 0 && IsRunning; i--)
        {
            var receptor = HaloReceptorList[i];
            if (!receptor.Actor.IsAlive() || !receptor.IsHaloApply && !IsInRange(receptor.Actor))
            {
                RemoveReceptor(receptor, true);
            }
            else if (!receptor.IsHaloApply)
            {
                receptor.Value += progress;
                if (receptor.Value >= config.haloEnterMaxNum && !BuffPool.IsStepBudgetHalfSpent)
                    MakeReceptorAddBuff(receptor, config.haloAddBuffs);
            }
        }
    }

    private void RemoveDeadAndOutOfRangeActors()
    {
        for (int i = HaloReceptorList.Count - 1; i >= 0 && IsRunning; i--)
        {
            var receptor = HaloReceptorList[i];
            var actor = receptor.Actor;
            bool isAlive = actor.IsAlive();
            if (isAlive && IsInRange(actor))
                continue;
            NotifyAuraOwnerAndSummoner(BATTLE_UNIT_EVENT.OnLuaUnitExitHalo, BATTLE_UNIT_EVENT.OnLuaUnitExitHaloToMaster, actor);
            if (isAlive && IsRunning)
                NotifyAffectedActor(BATTLE_UNIT_EVENT.OnLuaExitHalo, actor);
            RemoveReceptor(receptor, true);
        }
    }

    private void UpdateExitDelays(int elapsed)
    {
        for (int i = HaloReceptorList.Count - 1; i >= 0 && IsRunning; i--)
        {
            var receptor = HaloReceptorList[i];
            if (!receptor.Actor.IsAlive())
            {
                RemoveReceptor(receptor, true);
            }
            else if (receptor.IsHaloApply)
            {
                bool isInside = IsInRange(receptor.Actor);
                receptor.Value = isInside ? config.haloExitFixTime : receptor.Value - elapsed;
                if (!isInside && receptor.Value <= 0)
                    RemoveReceptor(receptor, ExitType == HaloTriggerType.FixTime);
            }
        }
    }

    private void MakeReceptorAddBuff(HaloReceptorInfo rec, int[]? buffs)
    {
        var actor = rec.Actor;
        rec.IsHaloApply = true;
        foreach (int id in buffs ?? [])
        {
            // Two auras could trigger each other in an endless loop. To prevent this, skip auras that the actor has already received from this chain of auras.
            if (_isRecursive && IsAura(id) && actor.BuffController.HasBuffFromAuraChain(id, RootAuraHash))
                continue;
            int hash = BuffControl.TryAddBuff(id, skillId, 0, victim, actor, false, []);
            var addedBuff = hash == 0 ? null : actor.BuffController.GetBuffWithHash(hash);
            if (!IsRunning)
            {
                addedBuff?.SetDead(false);
                return;
            }
            if (addedBuff == null)
                continue;
            rec.HaloEffectBuffList.Add(hash);
            addedBuff.HaloBase = this;
            addedBuff.RootAuraHash = RootAuraHash;
        }
    }

    private bool IsAura(int buffId) => DataManager.GetContainer<BuffsConfig>().GetData(buffId, skillId) is { } added && BuffsConfig.IsHalo(added);

    private void RemoveReceptor(HaloReceptorInfo info, bool isRemoveBuff)
    {
        int index = HaloReceptorList.LastIndexOf(info); // search backwards, because an ending aura removes its last receptor first
        if (index < 0)
            return;
        HaloReceptorList.RemoveAt(index);
        for (int i = 0; isRemoveBuff && i < info.HaloEffectBuffList.Count; i++)
            info.Actor.BuffController.GetBuffWithHash(info.HaloEffectBuffList[i])?.SetDead(false);
        HaloReceptorInfo.Release(info);
    }

    private void NotifyAuraOwnerAndSummoner(BATTLE_UNIT_EVENT ownerEvent, BATTLE_UNIT_EVENT masterEvent, BattleActor receptor)
    {
        victim.EventDispatcher.SendLogicEvent(ownerEvent, receptor.EntityIndex, configId);
        if (victim.HasMaster() && victim.GetMaster() is BattleUnit master)
            master.EventDispatcher.SendLogicEvent(masterEvent, caster.EntityIndex, receptor.EntityIndex, configId, victim.EntityIndex);
    }

    private void NotifyAffectedActor(BATTLE_UNIT_EVENT eventType, BattleActor receptor) =>
        receptor.EventDispatcher.SendLogicEvent(eventType, victim.EntityIndex, configId, m_HashCode);
}

/// <summary>An actor in an aura, and the buffs that the aura has added to it.</summary>
public sealed class HaloReceptorInfo
{
    private static readonly Queue<HaloReceptorInfo> m_PoolStack = [];

    public BattleActor Actor { get; set; } = null!;

    /// <summary>The hashes that identify the buffs added by the aura.</summary>
    public List<int> HaloEffectBuffList { get; } = [];

    /// <summary>
    /// The actor's progress towards gaining or losing the buffs of the aura. Counts up until the actor receives the buffs, and down while the actor is out of
    /// range.
    /// </summary>
    public int Value { get; set; }

    public bool IsHaloApply { get; set; }

    public static HaloReceptorInfo Get() => m_PoolStack.TryDequeue(out var info) ? info : new HaloReceptorInfo();

    public static void Release(HaloReceptorInfo info)
    {
        info.Actor = null!;
        info.HaloEffectBuffList.Clear();
        info.Value = 0;
        info.IsHaloApply = false;
        m_PoolStack.Enqueue(info);
    }

    public static void Clear() => m_PoolStack.Clear();
}
