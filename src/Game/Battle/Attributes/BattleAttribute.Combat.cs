using Frameward.Game.Battle.Buffs;
using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Battle.Units.Monsters;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Config.Tables.Units;

namespace Frameward.Game.Battle.Attributes;

// Formulas for damage, healing and buffs. Do not reorder operands or simplify fractions, because this changes the rounding.
public sealed partial class BattleAttribute
{
    /// <summary>The maximum hit stun, as a multiple of the configured time.</summary>
    public static readonly FFactor m_HardTimeValue = new(1500, 1000);

    private static readonly FFactor _minCritRate = FFactor.NewVFactorF1000(0.07f), _minDefenceFactor = FFactor.NewVFactorF1000(0.2f);
    private static readonly FFactor _baseAttributeValueForDoubleDamage = FFactor.NewVFactorF1000(250),
        _elementDifferenceForDoubleDamage = FFactor.NewVFactorF1000(220);

    private static readonly DAMAGE_ELEMENT_TYPE[] _elementTieBreakOrder =
        [DAMAGE_ELEMENT_TYPE.Light, DAMAGE_ELEMENT_TYPE.Fire, DAMAGE_ELEMENT_TYPE.Ice, DAMAGE_ELEMENT_TYPE.Dark];

    /// <summary>
    /// Determines whether a hit by this unit misses or is critical, and calculates the damage or healing. The caller must multiply damage by GetFinalRate, but
    /// not healing.
    /// </summary>
    public ATTACKRESULT_TYPE GetAttackResult(
        BattleAttribute target, DAMAGE_TYPE type, ref DAMAGE_ELEMENT_TYPE eleAtt, BattleEffectConfig effConfig,
        BattleEffectAttrConfig? attrConfig, int extraSkillIncrease, out long damage)
    {
        damage = 0;
        if (effConfig.hitOutput != (int)HIT_OUTPUT_TYPE.DAMAGE)
        {
            damage = GetReinforceValue(effConfig, attrConfig, target).longValue;
            return ATTACKRESULT_TYPE.Normal;
        }
        if (!(BattleManager.Instance.IsTrainMustHit() && Owner.IsOnHeroSide) && !BattleRandom.RandomRate(GetDex(target)))
            return ATTACKRESULT_TYPE.Miss;

        FFactor critRate = type switch
        {
            DAMAGE_TYPE.Physics => GetPhyCrit(target),
            DAMAGE_TYPE.Magic => GetMagicCrit(target),
            _ => FFactor.zero,
        };
        bool isCrit = BattleRandom.RandomRate(critRate);
        damage = GetDexDamage(target, type, ref eleAtt, attrConfig, isCrit, effConfig.battleFomulaId, extraSkillIncrease);
        return isCrit ? ATTACKRESULT_TYPE.Critical : ATTACKRESULT_TYPE.Normal;
    }

    /// <summary>Returns the chance to hit the target.</summary>
    public FFactor GetDex(BattleAttribute target) =>
        FFactor.Min(FFactor.Max(this[BATTLE_HIGH_ATTR.DexRate] - target[BATTLE_HIGH_ATTR.DodgeRate], FFactor.NewVFactorF1000(0.5f)), FFactor.one);

    public FFactor GetPhyCrit(BattleAttribute target) => FFactor.Min(FFactor.Max(this[BATTLE_HIGH_ATTR.PhyCritRate], _minCritRate), FFactor.one);
    public FFactor GetMagicCrit(BattleAttribute target) => FFactor.Min(FFactor.Max(this[BATTLE_HIGH_ATTR.MagicCritRate], _minCritRate), FFactor.one);

    /// <summary>
    /// Returns the damage of a hit before the multiplier from <see cref="GetFinalRate"/> is applied. Can also increase the target's chaos gauge.
    /// </summary>
    public long GetDexDamage(
        BattleAttribute target, DAMAGE_TYPE damageType, ref DAMAGE_ELEMENT_TYPE elementType, BattleEffectAttrConfig? attrConfig,
        bool isCrit, int translateId, int skillIncreaseRate)
    {
        FFactor critMul = isCrit ? GetCritDamageFactor(target) : FFactor.one;
        FFactor elemOff = GetElementOffset(target, ref elementType);
        FFactor attrOff = GetAttrOffset(damageType, translateId);
        FFactor defOff = GetDefOffset(target, damageType);
        FFactor redOff = GetReductionOffset(target, damageType);
        FFactor dmgDefOff = FFactor.Max(FFactor.one - target[BATTLE_HIGH_ATTR.DamageDefRate], FFactor.oneToHundredThousand);

        var (atk, crack, immune) = damageType switch
        {
            DAMAGE_TYPE.Physics => (this[BATTLE_HIGH_ATTR.PhyAtk], this[BATTLE_HIGH_ATTR.CrackPhysicalAttack], target[BATTLE_HIGH_ATTR.PhyImmune]),
            DAMAGE_TYPE.Magic => (this[BATTLE_HIGH_ATTR.MagicAtk], this[BATTLE_HIGH_ATTR.CrackMagicAttack], target[BATTLE_HIGH_ATTR.MagicImmune]),
            _ => (FFactor.zero, FFactor.one, FFactor.zero),
        };
        FFactor fixedPart = new FFactor(GetEffectAttribute(attrConfig, BATTLE_EFFECT_ATTR_TYPE.DamageFixedValue), 1) * critMul;
        FFactor trueFix = new(GetEffectAttribute(attrConfig, BATTLE_EFFECT_ATTR_TYPE.TrueFixDamage), 1);
        FFactor trueRatePart = target[BATTLE_HIGH_ATTR.MaxHp] * new FFactor(GetEffectAttribute(attrConfig, BATTLE_EFFECT_ATTR_TYPE.TrueDamageRate), 1000);
        FFactor hpRate = FFactor.Max(target[BATTLE_EXTRA_ATTR.HpRateInt], FFactor.one);

        FFactor skillRate = new FFactor(GetEffectAttribute(attrConfig, BATTLE_EFFECT_ATTR_TYPE.DamageRate), 1000) + this[BATTLE_HIGH_ATTR.SkillDamageRate];
        FFactor skillMul = FFactor.one + this[BATTLE_HIGH_ATTR.SkillIncreaseRate] + new FFactor(skillIncreaseRate, 100);
        FFactor mul = skillRate * skillMul * critMul * GetAttackRatingFactor(target) * dmgDefOff;

        // If the target's chaos gauge is already full, the attack deals extra damage. Otherwise, the attack adds to the gauge.
        FFactor attackDamage = atk * attrOff * defOff * redOff * elemOff;
        if (FindAffectedChaosGauge(target) is { } chaos)
        {
            if (chaos.IsChaos())
                attackDamage *= FFactor.one + this[BATTLE_ELEMENT_ATTR.DisorderDamageRate];
            else
                IncreaseChaosGauge(chaos);
        }
        if (Owner.IsAngrying())
            mul *= FFactor.one + this[BATTLE_ANGRY_ATTR.AngryEffectInt] / 1000;

        FFactor dmg = (attackDamage + crack) * mul;
        if (IsJobSummon(Owner))
            dmg *= GetJobSummonHurtValue(Owner.GetLevel() - target.Owner.GetLevel());
        dmg -= immune;
        if (dmg < 1)
            dmg = FFactor.one;
        return ((dmg + fixedPart + trueRatePart + trueFix) / hpRate).longValue;
    }

    /// <summary>
    /// Returns the final damage multiplier. It depends on the target's remaining HP and on whether the target is hit from the front or from behind.
    /// </summary>
    public FFactor GetFinalRate(BattleAttribute target, bool isFromFront, long extraPercent)
    {
        FFactor rate = target[isFromFront ? BATTLE_HIGH_ATTR.FaceDamageRate : BATTLE_HIGH_ATTR.BackDamageRate] + 1
            + this[BATTLE_HIGH_ATTR.AtkRate] + this[BATTLE_HIGH_ATTR.BreakDamageRate] + this[BATTLE_HIGH_ATTR.SkillAtkRate];
        FFactor executionRate = this[BATTLE_HIGH_ATTR.HpAtkRate];
        return rate + (extraPercent != 0 ? new FFactor(extraPercent, 100) : FFactor.zero)
            + (executionRate > 0 && target.CurHpRate < 1 ? executionRate * (-target.CurHpRate + 1) : FFactor.zero);
    }

    /// <summary>Returns the elemental damage multiplier, which is at least 1. If elementType is None, sets it to the attacker's strongest element.</summary>
    public FFactor GetElementOffset(BattleAttribute target, ref DAMAGE_ELEMENT_TYPE elementType)
    {
        if (elementType == DAMAGE_ELEMENT_TYPE.None)
            elementType = GetUnitElementType(Owner.DamageElementList);
        if (elementType == DAMAGE_ELEMENT_TYPE.None)
            return FFactor.one;
        var attack = GetElementType(elementType);
        FFactor difference = attack == BATTLE_ELEMENT_ATTR.Max ? FFactor.zero : this[attack] - target[attack + 1];
        return FFactor.Max(FFactor.one + difference / _elementDifferenceForDoubleDamage, FFactor.one);
    }

    /// <summary>Returns the unit's element with the highest attack value. Ties are resolved in the order light, fire, ice, dark.</summary>
    public DAMAGE_ELEMENT_TYPE GetUnitElementType(DAMAGE_ELEMENT_TYPE[]? eleArray)
    {
        if (eleArray is null or [])
            return DAMAGE_ELEMENT_TYPE.None;
        if (eleArray.Length == 1)
            return eleArray[0];

        FFactor best = FFactor.zero;
        var found = DAMAGE_ELEMENT_TYPE.None;
        foreach (var element in _elementTieBreakOrder)
        {
            if (Array.IndexOf(eleArray, element) < 0)
                continue;
            FFactor attack = GetElementAtk(element);
            if (found != DAMAGE_ELEMENT_TYPE.None && attack <= best)
                continue;
            (best, found) = (attack, element);
        }
        return found;
    }

    /// <summary>
    /// Returns the damage multiplier from strength (for physical hits) or intelligence (for all other hits). translateId is the id of a BattleFormulaAttrConfig
    /// with bonuses from other attributes, or 0 for no bonuses.
    /// </summary>
    public FFactor GetAttrOffset(DAMAGE_TYPE damageType, int translateId)
    {
        var attribute = damageType == DAMAGE_TYPE.Physics ? BATTLE_BASE_ATTR.BaseStr : BATTLE_BASE_ATTR.BaseIntel;
        return FFactor.one + GetValueWithTranslate(BATTLE_ATTR_TYPE.BaseAttr, (int)attribute, translateId) / _baseAttributeValueForDoubleDamage;
    }

    /// <summary>Returns the fraction of damage that remains after the target's defence is applied.</summary>
    public FFactor GetDefOffset(BattleAttribute target, DAMAGE_TYPE damageType)
    {
        var (pierce, defence, damageFreeRate) = damageType == DAMAGE_TYPE.Physics
            ? (BATTLE_HIGH_ATTR.PhyPentrate, BATTLE_HIGH_ATTR.PhyDef, BATTLE_HIGH_ATTR.PhysicalDamageFreeRate)
            : (BATTLE_HIGH_ATTR.MagicPentrate, BATTLE_HIGH_ATTR.MagicDef, BATTLE_HIGH_ATTR.MagicDamageFreeRate);
        FFactor def = target[defence] * FMath.Max(FFactor.one - this[pierce], FFactor.threeToTen);
        int level = target.Owner.GetLevel();
        FFactor scale = FFactor.NewVFactorF1000(level) * FFactor.NewVFactorF1000(level < 61 ? 80 : 160);
        FFactor reduction = def / (def + scale + 160);
        return FFactor.Max((FFactor.one - reduction) * (FFactor.one - target[damageFreeRate]), _minDefenceFactor);
    }

    public FFactor GetReductionOffset(BattleAttribute target, DAMAGE_TYPE damageType)
    {
        var reduction = damageType == DAMAGE_TYPE.Physics ? BATTLE_HIGH_ATTR.PhyDamageReductionRate : BATTLE_HIGH_ATTR.MagicDamageReductionRate;
        return FMath.Max(FFactor.one - target[reduction], FFactor.oneToHundredThousand);
    }

    /// <summary>Returns the HP restored by a healing effect.</summary>
    public FFactor GetReinforceValue(BattleEffectConfig effConfig, BattleEffectAttrConfig? attrConfig, BattleAttribute target)
    {
        FFactor source = effConfig.recoverEffect switch
        {
            1 => this[BATTLE_BASE_ATTR.BaseSou],
            2 => this[BATTLE_BASE_ATTR.BaseSpirit],
            _ => FFactor.zero,
        };
        FFactor heal = source * new FFactor(GetEffectAttribute(attrConfig, BATTLE_EFFECT_ATTR_TYPE.RecoverRate), 1000)
            + GetEffectAttribute(attrConfig, BATTLE_EFFECT_ATTR_TYPE.RecoverFixedValue);
        heal *= FFactor.one + this[BATTLE_HIGH_ATTR.RecoverRate] + target[BATTLE_HIGH_ATTR.BeTreatEffRate];
        heal *= FFactor.one + target[BATTLE_HIGH_ATTR.BeGlobalTreatEffRate];
        return heal / FFactor.Max(FFactor.one, target[BATTLE_EXTRA_ATTR.HpRateInt]);
    }

    /// <summary>Returns the damage factor for hits by a summon of type JobSummon. levelOffset is the summon's level minus the target's level.</summary>
    public static FFactor GetJobSummonHurtValue(int levelOffset)
    {
        var rates = DataManager.GetContainer<BattleGlobalsConfig>().Global.zhsDamageRates ?? [];
        for (int i = rates.Length - 1; i >= 0; i--)
            if (levelOffset >= rates[i].level)
                return FFactor.NewVFactorF(rates[i].rate, 1000);
        return FFactor.one;
    }

    /// <summary>Returns the duration of a buff in ms after applying this unit's resistance to the given buff type.</summary>
    public int GetBuffDefTime(BUFF_TYPE type, int time)
    {
        if (DataManager.GetContainer<AttributeListingsConfig>().GetBuffDefAttr(BUFF_DEFATTR_TYPE.Time, type) is not { } listing)
            return time;
        FFactor resist = GetValue(BATTLE_ATTR_TYPE.Extra, listing.subId), spirit = this[BATTLE_BASE_ATTR.BaseSpirit];
        FFactor bySpirit = FFactor.one - FFactor.half * spirit / (spirit + 2000);
        return (bySpirit * GetResistanceMultiplier(resist) * time).integer;
    }

    /// <summary>Returns a pooled copy of a buff's attribute change, reduced by this unit's resistance.</summary>
    public PropertyField SetBuffAttrDef(PropertyField pf, int main, int sub)
    {
        var reducedField = PropertyField.GetPropertyField(pf);
        reducedField.value = FFactor.one * GetResistanceMultiplier(GetValue(main, sub)) * pf.value;
        return reducedField;
    }

    /// <summary>Returns the damage of a buff after applying this unit's resistance. Both sourceRate and the result are in ten-thousandths of max HP.</summary>
    public int GetBuffRateDamage(int sourceRate, int main, int sub) =>
        (FFactor.one * GetResistanceMultiplier(GetValue(main, sub)) * FFactor.NewVFactorD(sourceRate, 1000)).integer;

    /// <summary>Returns the duration of the hit stun in ms.</summary>
    public static int GetHurtHardTime(BattleAttribute caster, BattleAttribute vit, int hardTime) =>
        GetHurtHardTime(caster[BATTLE_EXTRA_ATTR.Straight], vit[BATTLE_EXTRA_ATTR.Stiffness], hardTime);

    /// <summary>Returns the duration of the hit stun in ms.</summary>
    public static int GetHurtHardTime(BattleUnit? caster, BattleUnit vit, BattleEffectAttrConfig? attrConfig)
    {
        int hardTime = GetEffectAttribute(attrConfig, BATTLE_EFFECT_ATTR_TYPE.HardValue);
        return caster?.UnitData?.Attr is { } attack && vit.UnitData?.Attr is { } defence ? GetHurtHardTime(attack, defence, hardTime) : hardTime;
    }

    public static int GetHurtHardTime(FFactor caster, FFactor vit, int hardTime)
    {
        var time = new FFactor(hardTime * 1000, 1000);
        return FMath.Min(FMath.Max(time + caster - vit, FFactor.zero), time * m_HardTimeValue).integer;
    }

    /// <summary>
    /// Returns the scale factors for this unit's hitboxes: faceDis extends them forwards, forwardRange forwards and backwards, and sideRange sideways.
    /// </summary>
    public void GetAttackBoxAttr(out FFactor faceDis, out FFactor forwardRange, out FFactor sideRange)
    {
        faceDis = Scale(this[BATTLE_EXTRA_ATTR.FaceDisInt]);
        forwardRange = Scale(this[BATTLE_EXTRA_ATTR.FowardRangeInt]);
        sideRange = Scale(this[BATTLE_EXTRA_ATTR.SideRangeInt]);

        static FFactor Scale(FFactor percent) => FMath.Max(FFactor.one + percent / 100, FFactor.zero);
    }

    /// <summary>Returns the attack attribute of an element. The matching defence attribute is the next value of the enum.</summary>
    public static BATTLE_ELEMENT_ATTR GetElementType(DAMAGE_ELEMENT_TYPE type) =>
        type is >= DAMAGE_ELEMENT_TYPE.Ice and <= DAMAGE_ELEMENT_TYPE.Dark ? (BATTLE_ELEMENT_ATTR)(2 * ((int)type - 1)) : BATTLE_ELEMENT_ATTR.Max;

    public FFactor GetElementAtk(DAMAGE_ELEMENT_TYPE type) =>
        GetElementType(type) is var attack && attack != BATTLE_ELEMENT_ATTR.Max ? this[attack] : FFactor.zero;

    /// <summary>Returns the damage increased by 20 percent. Not used, because <see cref="GetDexDamage"/> already includes critical damage.</summary>
    public FInt GetCritDamage(BattleAttribute target, FInt dexDamage) => FMath.Mutiple(dexDamage, new FInt(1.2f));

    private FFactor GetCritDamageFactor(BattleAttribute target)
    {
        FFactor resilience = FMath.Max(target[BATTLE_HIGH_ATTR.ResilienceInt] - this[BATTLE_HIGH_ATTR.IgnoreResilienceInt], FFactor.zero) / 1000;
        return FMath.Max(this[BATTLE_HIGH_ATTR.CritDamageRate] * (FFactor.one - resilience), FFactor.FF1p5);
    }

    private FFactor GetAttackRatingFactor(BattleAttribute target)
    {
        FFactor levelDifference = this[BATTLE_HIGH_ATTR.AtkInt] - target[BATTLE_HIGH_ATTR.AtkDefInt];
        return FFactor.Max(FFactor.one + new FFactor(15, 10) * levelDifference / (new FFactor(180, 1) + FFactor.Abs(levelDifference)), new FFactor(1, 100));
    }

    /// <summary>Returns the target's chaos gauge, or null if hits by this unit do not affect it.</summary>
    private ChaosControl? FindAffectedChaosGauge(BattleAttribute target)
    {
        if (BattleMain.Instance.GetBattleType() == BATTLE_TYPE.PVP || !(Owner is BattleHero || IsJobSummon(Owner)))
            return null;
        return (target.Owner as BattleMonster)?.ChaosControl;
    }

    /// <summary>Adds to the target's chaos gauge, at most once per second for each attacker.</summary>
    private void IncreaseChaosGauge(ChaosControl chaos)
    {
        if (!chaos.IsChaosPrepare())
            return;
        FFactor buildUpRate = FFactor.two * this[BATTLE_ELEMENT_ATTR.DisorderRate];
        chaos.Hit(Owner.EntityIndex, (buildUpRate / (FFactor.one + buildUpRate) * 110).integer);
    }

    /// <summary>Returns whether the unit is a monster of type JobSummon. Summons can also have other types.</summary>
    internal static bool IsJobSummon(BattleUnit unit) => unit is BattleMonster { monsterType: MONSTER_TYPE.JobSummon };

    /// <summary>Converts a resistance in percent to the fraction of the effect that remains.</summary>
    internal static FFactor GetResistanceMultiplier(FFactor resist) => FMath.Max(FFactor.zero, FFactor.one - resist / 100);

    private static int GetEffectAttribute(BattleEffectAttrConfig? config, BATTLE_EFFECT_ATTR_TYPE type) =>
        BattleEffectAttrsConfig.GetIntAttrValue(config, type);
}
