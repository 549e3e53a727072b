using Frameward.Game.Battle.Attributes;
using Frameward.Game.Battle.Buffs.Kinds;
using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Session;
using Frameward.Game.Battle.Units;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Battle.Buffs;

// Adds buffs to the actor, or adds stacks to existing buffs.
public sealed partial class BuffControl
{
    /// <summary>The maximum number of buffs on one actor. This is a safeguard against buffs that endlessly add more buffs.</summary>
    private const int MaxBuffsPerActor = 1000;

    private readonly Dictionary<int, BuffAttributeModifier[]> m_SkillBuffExtValue = [];
    private readonly Dictionary<int, int> m_casterExtraDamage = [];

    /// <summary>Buffs that are starting and not in the list yet. There are several if the script of one buff adds another.</summary>
    private readonly List<BaseBuff> _startingBuffs = [];

    private bool _wasLimitReached;

    /// <summary>The uids of the buffs received from the server since the actor's last death.</summary>
    public List<long> AddedUniBuffList { get; } = [];

    private static BuffStatussConfig StackingRules => DataManager.GetContainer<BuffStatussConfig>();

    /// <summary>Tries to add a buff. Returns its hash, or 0 if the buff was rejected or added as a stack to an existing buff.</summary>
    /// <param name="time">The duration in ms, or a value below 1 for the configured duration.</param>
    /// <param name="caster">If null, the victim counts as the caster.</param>
    /// <param name="isDeadAttack">Whether the hit that adds the buff is lethal.</param>
    /// <param name="args">Modifiers for this buff as JSON strings, see <see cref="BuffModifiers"/>.</param>
    public static int TryAddBuff(int configId, int skillId, int time, BattleActor? caster, BattleActor? victim, bool isDeadAttack, object?[]? args)
    {
        // Buffs require attributes, which pets and some summons do not have.
        if (BuffPool.IsStepBudgetExceeded || victim?.UnitData.Attr is not { } attributes || !victim.IsAlive()
            || FindValidConfig(configId, skillId) is not { } config)
            return 0;
        var type = (BUFF_TYPE)config.buffType;
        if (BuffTypeDefinition.Get(type).HasTraits(BuffTraits.RequiresStunnableOwner) && !victim.StateController.CanStun())
            return 0;

        var extras = BuffModifiers.Read(args);
        if (!BattleRandom.RandomRate(GetApplyChance(config, attributes, extras)))
            return 0;

        if (time < 1)
            time = BuffsConfig.GetDuration(config);
        time = attributes.GetBuffDefTime(type, time + extras.GetExtraDurationMs(time));
        if (time <= 0 && config.cycleType == (int)BUFFCYCLE_TYPE.Time)
            return 0;

        caster ??= victim;
        var control = victim.BuffController;
        extras = extras.WithCasterAndSkillModifiers(caster.BuffController.GetCasterExtraDamage(config.buffType),
            control.GetBuffAttributeModifiersForSkill(skillId));
        return control.TryAddBuff(config, skillId, time, caster, isDeadAttack, extras);
    }

    /// <summary>Tries to add a buff whose chance roll has already succeeded. Returns its hash, or 0 if no new buff was created.</summary>
    public int TryAddBuff(BuffConfig config, int skillId, int time, BattleActor caster, bool isDeadAttack, in BuffModifiers args)
    {
        if (m_Actor.IsDead() || m_Actor.IsReadyDead() || _isRemovingAll || !BuffPool.TrySpendStepBudget(EstimateAddCost()))
            return 0;
        if (FindBuffToStackOn(config, caster, out bool isNewBuffAllowed) is { } stackTarget)
        {
            if (AddStackOrRefreshDuration(stackTarget, config, args) && stackTarget.IsActive)
                OnBuffEnable(stackTarget); // like a new buff, another stack ends the buffs that it replaces, for example fire a freeze
            return 0;
        }
        if (!isNewBuffAllowed || HasReachedActorBuffLimit(config) || !BuffPool.CanAddBuff(BuffsConfig.IsHalo(config))
            || !BuffPool.TrySpendStepBudget(EstimateStartCost(config)))
        {
            return 0;
        }

        // Create the buff even if it is discarded below. Its creation affects later ids and random numbers.
        var buff = CreateBuff(config, caster, time, args);
        if (isDeadAttack)
        {
            Discard(buff);
            return 0;
        }
        if (skillId != 0)
        {
            buff.AddSkillId = skillId;
            buff.AddSkillInitId = DataManager.GetContainer<SkillsConfig>().GetData(skillId)?.initialId ?? 0;
        }
        Start(buff);
        return buff.m_HashCode;
    }

    /// <summary>Creates a buff without starting it.</summary>
    public BaseBuff CreateBuff(BuffConfig config, BattleActor caster, int time, in BuffModifiers args)
    {
        var buff = BuffPool.Acquire((BUFF_TYPE)config.buffType);
        buff.Create(this, config, time, caster, m_Actor, args);
        return buff;
    }

    /// <summary>Adds a buff from the server. Does nothing if the given uid has already been processed.</summary>
    public void ApplyUniBuffInfo(long uid, int buffId, int count)
    {
        if (IsAddedUniBuff(uid))
            return;
        for (int i = 0; i < Math.Min(count, BattleLimits.MaxBuffsPerServerCommand); i++)
            TryAddBuff(buffId, 0, 0, m_Actor, m_Actor, false, []);
        AddUniBuff(uid);
    }

    public bool IsAddedUniBuff(long uid) => AddedUniBuffList.Contains(uid);

    public void AddUniBuff(long uid) => AddedUniBuffList.Add(uid);

    /// <summary>Increases the damage of all buffs of the given type that this actor applies from now on. The value is in percent.</summary>
    public void AddCasterExtraDamage(int type, int value) => m_casterExtraDamage[type] = GetCasterExtraDamage(type) + value;

    public int GetCasterExtraDamage(int type) => m_casterExtraDamage.TryGetValue(type, out int value) ? value : 0;

    /// <summary>Strengthens the buffs that the given skill will apply to this actor. skillId is the base id of the skill.</summary>
    public void AddSkillBuffExtData(int skillId, int mainType, int subType, int value, int valueType)
    {
        if (skillId != 0)
            m_SkillBuffExtValue[skillId] = [.. GetSkillBuffExtData(skillId) ?? [], new BuffAttributeModifier(mainType, subType, value, valueType)];
    }

    public BuffAttributeModifier[]? GetSkillBuffExtData(int skillId) => m_SkillBuffExtValue.GetValueOrDefault(skillId);

    private static BuffConfig? FindValidConfig(int configId, int skillId)
    {
        if (DataManager.GetContainer<BuffsConfig>().GetData(configId, skillId) is not { } config)
        {
            GameLog.LogErrorFormat("BuffConfig not found: {0}, skill {1}", configId, skillId);
            return null;
        }
        foreach (int ability in config.limitAbilitiys ?? [])
        {
            if (ability is >= 0 and <= (int)UNIT_ABILITY_TYPE.MAX)
                continue;
            GameLog.LogErrorFormat("Buff {0} disables an unknown ability: {1}", configId, ability);
            return null;
        }
        return config;
    }

    private static FFactor GetApplyChance(BuffConfig config, BattleAttribute victim, in BuffModifiers extras)
    {
        var chance = new FFactor(BuffsConfig.GetProb(config));
        if (BuffsConfig.GetIsChange(config))
        {
            // Store the value in thousandths, so that the division below does not lose precision.
            var spirit = new FFactor((victim.GetValue(BATTLE_ATTR_TYPE.BaseAttr, (int)BATTLE_BASE_ATTR.BaseSpirit) * 1000).longValue);
            chance *= -(spirit / (spirit + 10L * BuffsConfig.GetLv(config))) + 1;
        }
        return chance + extras.GetChanceBonus(chance);
    }

    // Estimates the processing cost of adding a buff to this actor. Disabled buffs increase the cost, because each of them is compared with all active buffs.
    private int EstimateAddCost()
    {
        int disabledCount = 0;
        foreach (var existing in m_BuffList)
        {
            if (!existing.IsEnable)
                disabledCount++;
        }
        return 1 + m_BuffList.Count / 60 + disabledCount * (m_BuffList.Count - disabledCount) / 300;
    }

    // Estimates the additional processing cost of starting a new buff. Auras check all units, and scripts run Lua code.
    private static int EstimateStartCost(BuffConfig config) => (BuffsConfig.IsHalo(config) ? 20 : 0) + (BuffsConfig.HasScript(config) ? 5 : 0);

    private bool HasReachedActorBuffLimit(BuffConfig config)
    {
        bool isLimitReached = m_BuffList.Count >= MaxBuffsPerActor;
        if (isLimitReached && !_wasLimitReached)
        {
            GameLog.LogError($"Unit {m_Actor.EntityIndex} has reached the limit of {MaxBuffsPerActor} buffs, so buff {config.id} is not added. "
                + "Check whether a buff keeps adding itself.");
        }
        _wasLimitReached = isLimitReached;
        return isLimitReached;
    }

    private BuffAttributeModifier[]? GetBuffAttributeModifiersForSkill(int skillId) =>
        skillId != 0 && m_SkillBuffExtValue.Count > 0 && DataManager.GetContainer<SkillsConfig>().GetData(skillId) is { } skill
            ? GetSkillBuffExtData(skill.initialId)
            : null;

    /// <summary>Returns the existing buff that a new buff would stack on, or null if there is none.</summary>
    /// <param name="isNewBuffAllowed">Whether the existing buffs allow the new one.</param>
    private BaseBuff? FindBuffToStackOn(BuffConfig config, BattleActor caster, out bool isNewBuffAllowed)
    {
        var stackingRules = StackingRules;
        var type = (BUFF_TYPE)config.buffType;
        var kind = BuffTypeDefinition.Get(type);
        isNewBuffAllowed = m_BuffList.TrueForAll(static existing => existing.IsDead);
        BaseBuff? stackTarget = null;
        foreach (var existing in m_BuffList)
        {
            switch (stackingRules.CheckAddition(existing.buffType, type).status)
            {
                case BUFF_ADDITION_STATUS.None when !existing.IsDead:
                    isNewBuffAllowed = false;
                    return null;
                case BUFF_ADDITION_STATUS.Normal or BUFF_ADDITION_STATUS.Cover:
                    isNewBuffAllowed = true;
                    break;
                case BUFF_ADDITION_STATUS.Overlay when existing.buffType == type && kind.HasTraits(BuffTraits.Stacks):
                    isNewBuffAllowed = true;
                    if (!existing.IsDead && existing.caster == caster
                        && (kind.HasTraits(BuffTraits.StacksAcrossSubTypes) || existing.subType == config.subType))
                        stackTarget ??= existing;
                    break;
            }
        }
        return stackTarget;
    }

    /// <summary>Adds a stack to the buff. If the buff has the maximum number of stacks, only refreshes its duration, if possible, and returns false.</summary>
    private static bool AddStackOrRefreshDuration(BaseBuff buff, BuffConfig config, in BuffModifiers args)
    {
        if (buff.IsMaxOverlay())
        {
            if (IsEquipBuff(buff.buffType))
                RefreshDuration(buff, config, args);
            return false;
        }
        var overlayType = (BUFF_OVERLAY_TYPE)StackingRules.CheckAddition(buff.buffType, buff.buffType).subValue;
        if (overlayType is BUFF_OVERLAY_TYPE.ValueNoneTime or BUFF_OVERLAY_TYPE.ValueNewTime)
        {
            buff.AddBuffHurt(BuffsConfig.GetHurt(config), BuffsConfig.GetRate(config), config.battleEffectId, config.skillId, args);
            buff.AddBuffIntValue(config.intValue);
            buff.AddApplyProps(config, args);
            buff.AddBuffAttrTrans(config);
        }
        if (overlayType is BUFF_OVERLAY_TYPE.NewTime or BUFF_OVERLAY_TYPE.ValueNewTime)
            RefreshDuration(buff, config, args);
        buff.OverlayOnce();
        return true;
    }

    private static void RefreshDuration(BaseBuff buff, BuffConfig config, in BuffModifiers args)
    {
        int duration = BuffsConfig.GetDuration(config);
        buff.ClearRuntime();
        buff.SetBuffTime(duration + args.GetExtraDurationMs(duration));
    }

    /// <summary>
    /// Starts a new buff and adds it to the list. If it conflicts with existing buffs, the coexistence rules decide which of them are enabled.
    /// </summary>
    private void Start(BaseBuff buff)
    {
        bool hasConflict = NewBuffCoexitCheckEnable(buff);
        _startingBuffs.Add(buff);
        buff.Start(!hasConflict);
        _startingBuffs.Remove(buff);

        // Starting the buff can end it or kill its owner. In both cases, the buff must not be added to the list.
        if (!buff.IsRunning || m_Actor.IsDead())
        {
            Discard(buff);
            return;
        }
        m_BuffList.Add(buff);
        if (hasConflict)
            FilterCoexitBuff();
        m_Actor.EventDispatcher.SendLogicEvent(
            BATTLE_UNIT_EVENT.OnBuffAdd, buff.configId, (int)buff.buffType, buff.caster.EntityIndex, buff.skillId, buff.duration);
        LogicEventDispatcher.Instance.SendLogicEvent(LOGICEVENT_TYPE.UnitAddBuff, m_Actor.EntityIndex, buff.configId);
    }

    private static void Discard(BaseBuff buff)
    {
        buff.ForceFinish();
        buff.OnRemoved();
    }
}
