using Frameward.Game.Battle.Attributes;
using Frameward.Game.Battle.Buffs.Kinds;
using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Session;
using Frameward.Game.Battle.Units;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Battle.Buffs;

// The one way in for a buff: it is refused, stacked on one that is there, or started beside the others.
public sealed partial class BuffControl
{
    /// <summary>Buffs that give buffs would have no end.</summary>
    private const int MostBuffs = 1000;

    private readonly Dictionary<int, BuffExtraAttr[]> m_SkillBuffExtValue = [];
    private readonly Dictionary<int, int> m_casterExtraDamage = [];
    private bool _wasFull;

    /// <summary>The uids of the server's buffs that this life has had.</summary>
    public List<long> AddedUniBuffList { get; } = [];

    private static BuffStatussConfig Matrix => DataManager.GetContainer<BuffStatussConfig>();

    /// <summary>Offers a buff. Answers the hash of the new buff, or 0 when it was refused, failed its chance or was stacked.</summary>
    /// <param name="time">In ms; below 1 for the buff's own duration.</param>
    /// <param name="caster">Null for the victim itself.</param>
    /// <param name="isDeadAttack">The hit that brings the buff kills.</param>
    /// <param name="args">JSON texts that change this one application, see <see cref="BuffExtras"/>.</param>
    public static int TryAddBuff(int configId, int skillId, int time, BattleActor? caster, BattleActor? victim, bool isDeadAttack, object?[]? args)
    {
        // Pets and some summons have no attributes, on which every buff builds.
        if (BuffPool.IsSpent || victim?.UnitData.Attr is not { } attributes || !victim.IsAlive() || FindConfig(configId, skillId) is not { } config)
            return 0;
        var type = (BUFF_TYPE)config.buffType;
        if (BuffKind.Of(type).Has(BuffRules.NeedsStunnable) && !victim.StateController.CanStun())
            return 0;

        var extras = BuffExtras.Read(args);
        if (!BattleRandom.RandomRate(Chance(config, attributes, extras)))
            return 0;

        if (time < 1)
            time = BuffsConfig.GetDuration(config);
        time = attributes.GetBuffDefTime(type, time + extras.Time(time));
        if (time <= 0 && config.cycleType == (int)BUFFCYCLE_TYPE.Time)
            return 0;

        caster ??= victim;
        var control = victim.BuffController;
        extras = extras.With(caster.BuffController.GetCasterExtraDamage(config.buffType), control.ExtraAttrsOfSkill(skillId));
        return control.TryAddBuff(config, skillId, time, caster, isDeadAttack, extras);
    }

    /// <summary>Takes in a buff that has passed its chance.</summary>
    public int TryAddBuff(BuffConfig config, int skillId, int time, BattleActor caster, bool isDeadAttack, in BuffExtras args)
    {
        if (m_Actor.IsDead() || m_Actor.IsReadyDead() || _isEmptying || !BuffPool.TryCountOffer(WeightOfOffer())
            || !MeetHeldBuffs(config, caster, args) || IsFull(config) || !BuffPool.HasRoom(BuffsConfig.IsHalo(config))
            || !BuffPool.TryCountOffer(WeightOfStart(config)))
        {
            return 0;
        }

        // Making a buff draws a hash and may roll a hit, also for one that a killing blow never starts.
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

    /// <summary>A buff of the class that belongs to its type, not yet started.</summary>
    public BaseBuff CreateBuff(BuffConfig config, BattleActor caster, int time, in BuffExtras args)
    {
        var buff = BuffPool.Take((BUFF_TYPE)config.buffType);
        buff.Create(this, config, time, caster, m_Actor, args);
        return buff;
    }

    /// <summary>Adds a buff from the server, once for each uid.</summary>
    public void ApplyUniBuffInfo(long uid, int buffId, int count)
    {
        if (IsAddedUniBuff(uid))
            return;
        for (int i = 0; i < Math.Min(count, PeerBounds.MostServerBuffs); i++)
            TryAddBuff(buffId, 0, 0, m_Actor, m_Actor, false, []);
        AddUniBuff(uid);
    }

    public bool IsAddedUniBuff(long uid) => AddedUniBuffList.Contains(uid);

    public void AddUniBuff(long uid) => AddedUniBuffList.Add(uid);

    /// <summary>Raises the damage of all buffs of a type that this actor casts, in percent.</summary>
    public void AddCasterExtraDamage(int type, int value) => m_casterExtraDamage[type] = GetCasterExtraDamage(type) + value;

    public int GetCasterExtraDamage(int type) => m_casterExtraDamage.TryGetValue(type, out int value) ? value : 0;

    /// <summary>Raises an attribute of the buffs that a skill, in any of its levels, gives this actor from now on.</summary>
    public void AddSkillBuffExtData(int skillId, int mainType, int subType, int value, int valueType)
    {
        if (skillId != 0)
            m_SkillBuffExtValue[skillId] = [.. GetSkillBuffExtData(skillId) ?? [], new BuffExtraAttr(mainType, subType, value, valueType)];
    }

    public BuffExtraAttr[]? GetSkillBuffExtData(int skillId) => m_SkillBuffExtValue.GetValueOrDefault(skillId);

    private static BuffConfig? FindConfig(int configId, int skillId)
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
            GameLog.LogErrorFormat("Buff {0} limits an unknown ability: {1}", configId, ability);
            return null;
        }
        return config;
    }

    private static FFactor Chance(BuffConfig config, BattleAttribute victim, in BuffExtras extras)
    {
        var chance = new FFactor(BuffsConfig.GetProb(config));
        if (BuffsConfig.GetIsChange(config))
        {
            // In thousandths: whole attributes come in tenths, to which the quotient would be rounded.
            var spirit = new FFactor((victim.GetValue(BATTLE_ATTR_TYPE.BaseAttr, (int)BATTLE_BASE_ATTR.BaseSpirit) * 1000).longValue);
            chance *= -(spirit / (spirit + 10L * BuffsConfig.GetLv(config))) + 1;
        }
        return chance + extras.ActiveProb(chance);
    }

    // An offer is compared with each buff that is held, and each that rests may then challenge all that work.
    private int WeightOfOffer()
    {
        int resting = 0;
        foreach (var held in m_BuffList)
        {
            if (!held.IsEnable)
                resting++;
        }
        return 1 + m_BuffList.Count / 60 + resting * (m_BuffList.Count - resting) / 300;
    }

    // A halo looks at all units, and a script runs. An offer that is refused or becomes a layer does neither.
    private static int WeightOfStart(BuffConfig config) => (BuffsConfig.IsHalo(config) ? 20 : 0) + (BuffsConfig.HasScript(config) ? 5 : 0);

    private bool IsFull(BuffConfig config)
    {
        bool isFull = m_BuffList.Count >= MostBuffs;
        if (isFull && !_wasFull)
            GameLog.LogError($"Unit {m_Actor.EntityIndex} has {MostBuffs} buffs, so {config.id} is not added. Does one give itself without end?");
        _wasFull = isFull;
        return isFull;
    }

    private BuffExtraAttr[]? ExtraAttrsOfSkill(int skillId) =>
        skillId != 0 && m_SkillBuffExtValue.Count > 0 && DataManager.GetContainer<SkillsConfig>().GetData(skillId) is { } skill
            ? GetSkillBuffExtData(skill.initialId)
            : null;

    /// <summary>
    /// Returns whether the offered buff is to be created. Returns false if a held buff refuses it or takes it as a layer. A buff that has ended stays listed
    /// until the next step, but does neither.
    /// </summary>
    private bool MeetHeldBuffs(BuffConfig config, BattleActor caster, in BuffExtras args)
    {
        var matrix = Matrix;
        var type = (BUFF_TYPE)config.buffType;
        var kind = BuffKind.Of(type);
        bool hasRoom = m_BuffList.TrueForAll(static held => held.IsDead);
        BaseBuff? same = null;
        foreach (var held in m_BuffList)
        {
            switch (matrix.CheckAddition(held.buffType, type).status)
            {
                case BUFF_ADDITION_STATUS.None when !held.IsDead:
                    return false;
                case BUFF_ADDITION_STATUS.Normal or BUFF_ADDITION_STATUS.Cover:
                    hasRoom = true;
                    break;
                case BUFF_ADDITION_STATUS.Overlay when held.buffType == type && kind.Has(BuffRules.Stacks):
                    hasRoom = true;
                    if (!held.IsDead && held.caster == caster && (kind.Has(BuffRules.StacksAcrossSubTypes) || held.subType == config.subType))
                        same ??= held;
                    break;
            }
        }
        if (same == null)
            return hasRoom;

        Stack(same, config, (BUFF_OVERLAY_TYPE)matrix.CheckAddition(type, type).subValue, args);
        return false;
    }

    private static void Stack(BaseBuff buff, BuffConfig config, BUFF_OVERLAY_TYPE how, in BuffExtras args)
    {
        if (buff.IsMaxOverlay())
        {
            if (IsEquipBuff(buff.buffType))
                Restart(buff, config, args);
            return;
        }
        if (how is BUFF_OVERLAY_TYPE.ValueNoneTime or BUFF_OVERLAY_TYPE.ValueNewTime)
        {
            buff.AddBuffHurt(BuffsConfig.GetHurt(config), BuffsConfig.GetRate(config), config.battleEffectId, config.skillId, args);
            buff.AddBuffIntValue(config.intValue);
            buff.AddApplyProps(config, args);
            buff.AddBuffAttrTrans(config);
        }
        if (how is BUFF_OVERLAY_TYPE.NewTime or BUFF_OVERLAY_TYPE.ValueNewTime)
            Restart(buff, config, args);
        buff.OverlayOnce();
    }

    private static void Restart(BaseBuff buff, BuffConfig config, in BuffExtras args)
    {
        int duration = BuffsConfig.GetDuration(config);
        buff.ClearRuntime();
        buff.SetBuffTime(duration + args.Time(duration));
    }

    private void Start(BaseBuff buff)
    {
        bool hasRival = NewBuffCoexitCheckEnable(buff);
        buff.Start(!hasRival);

        // A first heartbeat that kills the owner has emptied a list in which this buff did not stand yet.
        if (!buff.IsRunning || m_Actor.IsDead())
        {
            Discard(buff);
            return;
        }
        m_BuffList.Add(buff);
        if (hasRival)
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
