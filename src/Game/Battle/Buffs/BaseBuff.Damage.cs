using Frameward.Game.Battle.Attributes;
using Frameward.Game.Battle.Skills;
using Frameward.Game.Battle.Units;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Config.Tables.Units;

namespace Frameward.Game.Battle.Buffs;

// The damage that a buff holds, and how the kinds that hurt deal it.
public partial class BaseBuff
{
    /// <summary>In shown HP.</summary>
    public long FixDamage { get; private set; }

    /// <summary>In ten-thousandths of the owner's max HP.</summary>
    public int RateDamage { get; private set; }

    /// <summary>What the caster's hit with the buff's battle effect came to when the buff was given.</summary>
    public long BattleEffectDamage { get; private set; }

    public DAMAGE_TYPE DamageType { get; private set; }
    public int BattleEffectAttrDamageRate { get; private set; }

    /// <summary>Who is answerable for the buff's damage or healing: the caster while it lives, else nobody.</summary>
    protected int DamageSourceId => GetIdIfAlive(caster);

    /// <summary>Adds the damage of a further layer.</summary>
    public virtual void AddBuffHurt(int hurt, int rate, int battleEffectId, int sId, in BuffModifiers args) =>
        AddDamage(hurt, rate, battleEffectId, sId, args, FFactor.one);

    /// <summary>The HP that one beat takes.</summary>
    public long GetDamage()
    {
        if (FixDamage == 0 && RateDamage == 0)
            return BattleEffectDamage;
        var attributes = victim.UnitData.Attr!;
        return BattleEffectDamage + (attributes.GetMaxHpF() * RateDamage / 10000 + ToStoredHp(victim, FixDamage)).roundInt;
    }

    public static void BuffDamageStatistics(BattleUnit? caster, BattleActor victim, long value) => IndirectDamage.AddToStatistics(caster, victim, value);

    /// <summary>Shown HP as the unit's own.</summary>
    protected static FFactor ToStoredHp(BattleUnit unit, long displayedDamage) =>
        FFactor.Max(unit.UnitData.Attr!.GetHpRateIntF(), FFactor.one).Inverse * displayedDamage;

    /// <summary>Takes HP from the owner in the name of a source, and answers the amount as it is shown.</summary>
    protected long DealDamage(long damage, BattleUnit? source, int bySkillId = 0)
    {
        long displayedDamage = IndirectDamage.DealDamage(victim, damage, GetIdIfAlive(source), bySkillId, DamageType);
        IndirectDamage.ShowAndCountDamage(source, victim, displayedDamage);
        return displayedDamage;
    }

    protected void AddDamage(int hurt, int rate, int battleEffectId, int sId, in BuffModifiers args, FFactor defValue)
    {
        var factor = new FFactor(args.DamageRate, 100) + 1;
        FixDamage += (factor * hurt).longValue;
        AddRateDamage((factor * rate).integer);
        CalcBattleEffectDamage(battleEffectId, sId, factor, defValue);
    }

    /// <summary>The share of a battle effect's damage that the owner's defence against this type leaves.</summary>
    protected FFactor GetUnresistedDamageFraction()
    {
        if (DataManager.GetContainer<AttributeListingsConfig>().GetBuffDefAttr(BUFF_DEFATTR_TYPE.Damage, buffType) is not { } defence)
            return FFactor.one;
        return BattleAttribute.GetUnresistedFraction(victim.UnitData.Attr!.GetValue(BATTLE_ATTR_TYPE.Extra, defence.subId));
    }

    protected void ReduceEffectDamageByResistance()
    {
        if (BattleEffectDamage > 0)
            BattleEffectDamage = (GetUnresistedDamageFraction() * BattleEffectDamage).longValue;
    }

    private static int GetIdIfAlive(BattleUnit? unit) => unit != null && unit.IsAlive() ? unit.EntityIndex : 0;

    private void InitDamage()
    {
        FixDamage = BattleEffectDamage = 0;
        RateDamage = BattleEffectAttrDamageRate = 0;
        DamageType = DAMAGE_TYPE.None;
        AddDamage(BuffsConfig.GetHurt(config), BuffsConfig.GetRate(config), config.battleEffectId, skillId, ExtraArgs, FFactor.one);
    }

    private void AddRateDamage(int rate)
    {
        if (rate != 0 && ResistanceConfig is { } resistance)
            rate = victim.UnitData.Attr!.GetBuffRateDamage(rate, resistance.id, resistance.subId);
        RateDamage += rate;
    }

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
