using Frameward.Game.Battle.Attributes;
using Frameward.Game.Battle.Skills;
using Frameward.Game.Battle.Units;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Config.Tables.Units;

namespace Frameward.Game.Battle.Buffs;

// Calculates the damage of the buff and applies it to the owner.
public partial class BaseBuff
{
    /// <summary>Fixed damage, in displayed HP.</summary>
    public long FixDamage { get; private set; }

    /// <summary>Damage in ten-thousandths of the owner's max HP.</summary>
    public int RateDamage { get; private set; }

    /// <summary>
    /// Damage that is calculated from the caster's attributes, in internal HP units. See <see cref="ToInternalHp"/> for the conversion from displayed HP.
    /// </summary>
    public long BattleEffectDamage { get; private set; }

    public DAMAGE_TYPE DamageType { get; private set; }
    /// <summary>
    /// Sum of the damage rates of the buff's battle effects, in thousandths. Only used to decide which of two mutually exclusive buffs has priority.
    /// </summary>
    public int BattleEffectAttrDamageRate { get; private set; }

    /// <summary>The entity id that damage and healing are attributed to: the caster while it is alive, otherwise 0.</summary>
    protected int SourceEntityId => GetEntityIdIfAlive(caster);

    /// <summary>Adds the damage of another stack.</summary>
    public virtual void AddBuffHurt(int hurt, int rate, int battleEffectId, int sId, in BuffModifiers args) =>
        AddConfiguredDamage(hurt, rate, battleEffectId, sId, args, FFactor.one);

    /// <summary>Returns the damage per hit, before it is scaled for display.</summary>
    public long GetDamage()
    {
        if (FixDamage == 0 && RateDamage == 0)
            return BattleEffectDamage;
        var attributes = victim.UnitData.Attr!;
        return BattleEffectDamage + (attributes.GetMaxHpF() * RateDamage / 10000 + ToInternalHp(victim, FixDamage)).roundInt;
    }

    public static void BuffDamageStatistics(BattleUnit? caster, BattleActor victim, long value) => IndirectDamage.RecordDamage(caster, victim, value);

    /// <summary>Converts an amount of HP from the displayed scale to the unit's internal scale.</summary>
    protected static FFactor ToInternalHp(BattleUnit unit, long displayedDamage) =>
        FFactor.Max(unit.UnitData.Attr!.GetHpRateIntF(), FFactor.one).Inverse * displayedDamage;

    /// <summary>
    /// Deals damage to the buff's owner. The <paramref name="damage"/> is in internal HP units. Returns the same damage in displayed HP units, or 0
    /// if the owner cannot be damaged.
    /// </summary>
    protected long DealDamageToOwner(long damage, BattleUnit? source, int bySkillId = 0)
    {
        long displayedDamage = damage * victim.UnitData.Attr!.GetHpDisplayScale();
        return IndirectDamage.DealDamage(source, victim, damage, displayedDamage, GetEntityIdIfAlive(source), bySkillId, DamageType) ? displayedDamage : 0;
    }

    protected void AddConfiguredDamage(int hurt, int rate, int battleEffectId, int sId, in BuffModifiers args, FFactor defValue)
    {
        var factor = new FFactor(args.DamageRate, 100) + 1;
        FixDamage += (factor * hurt).longValue;
        AddRateDamage((factor * rate).integer);
        CalcBattleEffectDamage(battleEffectId, sId, factor, defValue);
    }

    /// <summary>Returns the fraction of <see cref="BattleEffectDamage"/> that remains after applying the owner's resistance to this buff type.</summary>
    protected FFactor GetDamageFractionAfterResistance()
    {
        if (DataManager.GetContainer<AttributeListingsConfig>().GetBuffDefAttr(BUFF_DEFATTR_TYPE.Damage, buffType) is not { } defence)
            return FFactor.one;
        return BattleAttribute.GetResistanceMultiplier(victim.UnitData.Attr!.GetValue(BATTLE_ATTR_TYPE.Extra, defence.subId));
    }

    protected void ReduceEffectDamageByResistance()
    {
        if (BattleEffectDamage > 0)
            BattleEffectDamage = (GetDamageFractionAfterResistance() * BattleEffectDamage).longValue;
    }

    private static int GetEntityIdIfAlive(BattleUnit? unit) => unit != null && unit.IsAlive() ? unit.EntityIndex : 0;

    private void InitDamage()
    {
        FixDamage = BattleEffectDamage = 0;
        RateDamage = BattleEffectAttrDamageRate = 0;
        DamageType = DAMAGE_TYPE.None;
        AddConfiguredDamage(BuffsConfig.GetHurt(config), BuffsConfig.GetRate(config), config.battleEffectId, skillId, ExtraArgs, FFactor.one);
    }

    private void AddRateDamage(int rate)
    {
        if (rate != 0 && ResistanceConfig is { } resistance)
            rate = victim.UnitData.Attr!.GetBuffRateDamage(rate, resistance.id, resistance.subId);
        RateDamage += rate;
    }

    /// <summary>
    /// Calculates the damage of a battle effect in the same way as for a hit, and adds it to BattleEffectDamage. Damage avoidance buffs have no effect on it.
    /// </summary>
    private void CalcBattleEffectDamage(int battleEffectId, int sId, FFactor factor, FFactor defValue)
    {
        if (battleEffectId == 0 || AttackInfoFactory.BuffAttack(caster, victim, caster, sId, battleEffectId) is not { } hit)
            return;
        caster.CalcHitDamage(ref hit);

        var damage = new FFactor(hit.damageValue * 10, 10) * factor;
        if (defValue != FFactor.one)
            damage *= defValue;
        BattleEffectDamage += damage.longValue;
        if (DamageType == DAMAGE_TYPE.None)
            DamageType = hit.damageType;
        BattleEffectAttrDamageRate += BattleEffectAttrsConfig.GetIntAttrValue(hit.EffectAttrConfig, BATTLE_EFFECT_ATTR_TYPE.DamageRate);
        AttackInfoFactory.ReleaseAttack(hit);
    }
}
