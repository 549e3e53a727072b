/*
 * Turns one row of the unit attribute table into an array of starting values indexed by attribute
 * slot. The constructor asks the weak table for the row's array, which runs CreateInitialValues
 * the first time that row object is seen and returns the stored array afterwards. The constructor
 * then copies the array into the instance's own values, so later changes to one unit do not reach
 * the shared array. Inside CreateInitialValues the array is first filled with zeros, then the
 * mapped slots are overwritten through the local Set, with three columns passing through ToInteger
 * on the way.
 */
using System.Runtime.CompilerServices;
using Frameward.Game.Config.Tables.Units;

namespace Frameward.Game.Battle.Attributes;

// Maps the columns of the unit attribute table to attributes.
public sealed partial class OriginProperty
{
    /// <summary>
    /// Caches one array per config object, compared by reference and not by content, so two equal
    /// rows held in different objects get separate arrays. The keys are weak: an entry does not
    /// keep its config alive, and a reloaded table with new row objects gets new arrays. A config
    /// edited after its first use keeps the values computed earlier. The arrays are shared between
    /// units, so they must be copied before anything writes to them, as the constructor does.
    /// </summary>
    private static readonly ConditionalWeakTable<UnitAttrConfig, FFactor[]> _initialValuesByConfig = [];

    /// <summary>
    /// Serves as the factory for the weak table's GetValue, which may run it more than once for the
    /// same config if threads race, but keeps a single result. That is harmless as long as the
    /// method depends on nothing but the config. The config must not be null; the constructor
    /// handles null itself by filling its values with zeros.
    /// </summary>
    private static FFactor[] CreateInitialValues(UnitAttrConfig config)
    {
        // The array needs the same length as the instance's values, because the constructor copies
        // it whole from index 0. A slot outside 0 to Count - 1 would throw in Set.
        var initialValues = new FFactor[AttributeSlots.Count];
        // The fill has to come before the Set calls, or it would erase them. It gives attributes
        // without a column below a zero over 1000, which the default elements of a new array would
        // not have.
        Array.Fill(initialValues, _zeroWithDenominator1000);
        // The column names do not always match the attributes: baseSpr feeds BaseIntel, and
        // baseBon feeds BaseSpirit. Set accepts any slot with any number, so a swapped pair
        // compiles and shows up only as wrong stats.
        Set(AttributeSlots.GetSlot(BATTLE_BASE_ATTR.BaseStr), config.baseStr);
        Set(AttributeSlots.GetSlot(BATTLE_BASE_ATTR.BaseIntel), config.baseSpr);
        Set(AttributeSlots.GetSlot(BATTLE_BASE_ATTR.BaseSou), config.baseSou);
        Set(AttributeSlots.GetSlot(BATTLE_BASE_ATTR.BaseSpirit), config.baseBon);

        // MaxHp, PhyAtk and MagicAtk are the only attributes reduced to whole numbers before they
        // are stored. The int that ToInteger returns becomes a float again for Set, and a float
        // holds whole numbers exactly only up to 16,777,216; 16,777,217 would become 16,777,216.
        Set(AttributeSlots.GetSlot(BATTLE_HIGH_ATTR.MaxHp), ToInteger(config.maxHp));
        Set(AttributeSlots.GetSlot(BATTLE_HIGH_ATTR.MaxMp), config.maxMp);
        Set(AttributeSlots.GetSlot(BATTLE_HIGH_ATTR.PhyAtk), ToInteger(config.phyAtk));
        Set(AttributeSlots.GetSlot(BATTLE_HIGH_ATTR.MagicAtk), ToInteger(config.magicAtk));
        // The defences skip ToInteger, unlike the attack values above, so a fraction in these
        // columns is not dropped here. Adding the conversion would change the starting value of
        // units with fractional defence.
        Set(AttributeSlots.GetSlot(BATTLE_HIGH_ATTR.PhyDef), config.phyDef);
        Set(AttributeSlots.GetSlot(BATTLE_HIGH_ATTR.MagicDef), config.magicDef);
        Set(AttributeSlots.GetSlot(BATTLE_HIGH_ATTR.PhyImmune), config.phyImmune);
        Set(AttributeSlots.GetSlot(BATTLE_HIGH_ATTR.MagicImmune), config.magicImmune);
        Set(AttributeSlots.GetSlot(BATTLE_HIGH_ATTR.HpRecover), config.hpRecover);
        Set(AttributeSlots.GetSlot(BATTLE_HIGH_ATTR.MpRecover), config.mpRecover);
        Set(AttributeSlots.GetSlot(BATTLE_HIGH_ATTR.DexRate), config.dexRate);
        Set(AttributeSlots.GetSlot(BATTLE_HIGH_ATTR.DodgeRate), config.dodgeRate);
        Set(AttributeSlots.GetSlot(BATTLE_HIGH_ATTR.PhyCritRate), config.phyCritRate);
        Set(AttributeSlots.GetSlot(BATTLE_HIGH_ATTR.MagicCritRate), config.magicCritRate);
        Set(AttributeSlots.GetSlot(BATTLE_HIGH_ATTR.CrackPhysicalAttack), config.crackPhysicalAttack);
        Set(AttributeSlots.GetSlot(BATTLE_HIGH_ATTR.CrackMagicAttack), config.crackMagicAttack);
        Set(AttributeSlots.GetSlot(BATTLE_HIGH_ATTR.PhysicalDamageFreeRate), config.physicalDamageFreeRate);
        Set(AttributeSlots.GetSlot(BATTLE_HIGH_ATTR.MagicDamageFreeRate), config.magicDamageFreeRate);
        Set(AttributeSlots.GetSlot(BATTLE_HIGH_ATTR.HitLevel), config.hitLevel);
        Set(AttributeSlots.GetSlot(BATTLE_HIGH_ATTR.DodgeLevel), config.dodgeLevel);
        Set(AttributeSlots.GetSlot(BATTLE_HIGH_ATTR.PhysicalCritLevel), config.physicalCritLevel);
        Set(AttributeSlots.GetSlot(BATTLE_HIGH_ATTR.MagicCritLevel), config.magicCritLevel);
        Set(AttributeSlots.GetSlot(BATTLE_HIGH_ATTR.CritDamageRate), config.critDamageRate);
        // An Int ending does not change how a value is stored. It goes through Set with the
        // denominator 1000 like the rates do, and ToInteger is not applied.
        Set(AttributeSlots.GetSlot(BATTLE_HIGH_ATTR.CritDamageLevelInt), config.critDamageLevelInt);
        Set(AttributeSlots.GetSlot(BATTLE_HIGH_ATTR.FaceDamageRate), config.faceDamageRate);
        Set(AttributeSlots.GetSlot(BATTLE_HIGH_ATTR.BackDamageRate), config.backDamageRate);
        Set(AttributeSlots.GetSlot(BATTLE_HIGH_ATTR.AtkRate), config.atkRate);
        Set(AttributeSlots.GetSlot(BATTLE_HIGH_ATTR.SkillDamageRate), config.skillDamageRate);
        Set(AttributeSlots.GetSlot(BATTLE_HIGH_ATTR.BreakDamageRate), config.breakDamageRate);
        // RecoverRate comes from treatmentEffectRate, whereas HpRecover and MpRecover above have
        // columns of their own. The three BeTreat, BeDgTreat and BeGlobalTreat rates below
        // likewise read separate columns, so none of them is derived from another.
        Set(AttributeSlots.GetSlot(BATTLE_HIGH_ATTR.RecoverRate), config.treatmentEffectRate);
        Set(AttributeSlots.GetSlot(BATTLE_HIGH_ATTR.SkillAtkRate), config.skillAtkRate);
        Set(AttributeSlots.GetSlot(BATTLE_HIGH_ATTR.BeTreatEffRate), config.beTreatmentEffectRate);
        Set(AttributeSlots.GetSlot(BATTLE_HIGH_ATTR.BeDgTreatEffRate), config.dgTreatmentEffectRate);
        Set(AttributeSlots.GetSlot(BATTLE_HIGH_ATTR.BeGlobalTreatEffRate), config.glTreatmentEffectRate);
        Set(AttributeSlots.GetSlot(BATTLE_HIGH_ATTR.PhyPentrate), config.physicalPenetrationRate);
        Set(AttributeSlots.GetSlot(BATTLE_HIGH_ATTR.MagicPentrate), config.magicPenetrationRate);
        Set(AttributeSlots.GetSlot(BATTLE_HIGH_ATTR.PhyDamageReductionRate), config.physicalReductionRate);
        Set(AttributeSlots.GetSlot(BATTLE_HIGH_ATTR.MagicDamageReductionRate), config.magicReductionRate);
        Set(AttributeSlots.GetSlot(BATTLE_HIGH_ATTR.SkillIncreaseRate), config.skillIncreaseRate);
        Set(AttributeSlots.GetSlot(BATTLE_HIGH_ATTR.AtkInt), config.atkInt);
        Set(AttributeSlots.GetSlot(BATTLE_HIGH_ATTR.AtkDefInt), config.atkDefInt);
        Set(AttributeSlots.GetSlot(BATTLE_HIGH_ATTR.HpAtkRate), config.hpAtkRate);
        // DamageDefRate is easy to confuse with RateDamageDef in the extra group, which reads
        // damageDefInt. The two have different columns and different slots.
        Set(AttributeSlots.GetSlot(BATTLE_HIGH_ATTR.DamageDefRate), config.damageDefRate);
        Set(AttributeSlots.GetSlot(BATTLE_HIGH_ATTR.ResilienceInt), config.resilienceInt);
        Set(AttributeSlots.GetSlot(BATTLE_HIGH_ATTR.IgnoreResilienceInt), config.ignoreResilienceInt);

        Set(AttributeSlots.GetSlot(BATTLE_ELEMENT_ATTR.IceAtk), config.iceAtk);
        Set(AttributeSlots.GetSlot(BATTLE_ELEMENT_ATTR.IceDef), config.iceDef);
        Set(AttributeSlots.GetSlot(BATTLE_ELEMENT_ATTR.FireAtk), config.fireAtk);
        Set(AttributeSlots.GetSlot(BATTLE_ELEMENT_ATTR.FireDef), config.fireDef);
        // The light attributes are read from the wind columns, and the dark attributes below from
        // the ele columns. Matching by name would leave both elements without their values.
        Set(AttributeSlots.GetSlot(BATTLE_ELEMENT_ATTR.LightAtk), config.windAtk);
        Set(AttributeSlots.GetSlot(BATTLE_ELEMENT_ATTR.LightDef), config.windDef);
        Set(AttributeSlots.GetSlot(BATTLE_ELEMENT_ATTR.DarkAtk), config.eleAtk);
        Set(AttributeSlots.GetSlot(BATTLE_ELEMENT_ATTR.DarkDef), config.eleDef);
        // AllAtk and AllDef are stored in their own slots and are not added to the single elements
        // here. With iceAtk 20 and allAtk 5, the ice slot starts at 20, not 25.
        Set(AttributeSlots.GetSlot(BATTLE_ELEMENT_ATTR.AllAtk), config.allAtk);
        Set(AttributeSlots.GetSlot(BATTLE_ELEMENT_ATTR.AllDef), config.allDef);
        Set(AttributeSlots.GetSlot(BATTLE_ELEMENT_ATTR.DisorderRate), config.disorderRate);
        Set(AttributeSlots.GetSlot(BATTLE_ELEMENT_ATTR.DisorderDamageRate), config.disorderDamageRate);
        Set(AttributeSlots.GetSlot(BATTLE_ELEMENT_ATTR.DisorderInt), config.disorderInt);
        Set(AttributeSlots.GetSlot(BATTLE_ELEMENT_ATTR.DisorderTime), config.disorderTime);
        Set(AttributeSlots.GetSlot(BATTLE_ELEMENT_ATTR.DisorderCDTime), config.disorderCDTime);

        Set(AttributeSlots.GetSlot(BATTLE_EXTRA_ATTR.MoveSpeedRate), config.moveSpeedRate);
        Set(AttributeSlots.GetSlot(BATTLE_EXTRA_ATTR.AttackSpeedRate), config.attackSpeedRate);
        Set(AttributeSlots.GetSlot(BATTLE_EXTRA_ATTR.CastingSpeedRate), config.castingSpeedRate);
        Set(AttributeSlots.GetSlot(BATTLE_EXTRA_ATTR.MovingSpeedLevel), config.movingSpeedLevel);
        Set(AttributeSlots.GetSlot(BATTLE_EXTRA_ATTR.AttackSpeedLevel), config.attackSpeedLevel);
        Set(AttributeSlots.GetSlot(BATTLE_EXTRA_ATTR.CastingSpeedLevel), config.castingSpeedLevel);
        Set(AttributeSlots.GetSlot(BATTLE_EXTRA_ATTR.Stiffness), config.stiffness);
        Set(AttributeSlots.GetSlot(BATTLE_EXTRA_ATTR.Straight), config.straight);
        Set(AttributeSlots.GetSlot(BATTLE_EXTRA_ATTR.AntiMagicInt), config.antiMagicInt);
        // EleDef takes electricityDefInt. The similarly named column eleDef belongs to DarkDef in
        // the element group, so the two must not be exchanged.
        Set(AttributeSlots.GetSlot(BATTLE_EXTRA_ATTR.EleDef), config.electricityDefInt);
        Set(AttributeSlots.GetSlot(BATTLE_EXTRA_ATTR.BleedingDef), config.bleedingDefInt);
        Set(AttributeSlots.GetSlot(BATTLE_EXTRA_ATTR.BurnDef), config.burnDefInt);
        Set(AttributeSlots.GetSlot(BATTLE_EXTRA_ATTR.BaneDef), config.baneDefInt);
        Set(AttributeSlots.GetSlot(BATTLE_EXTRA_ATTR.BlindDef), config.blindDefInt);
        Set(AttributeSlots.GetSlot(BATTLE_EXTRA_ATTR.StunDef), config.stunDefInt);
        Set(AttributeSlots.GetSlot(BATTLE_EXTRA_ATTR.StoneDef), config.stoneDefInt);
        Set(AttributeSlots.GetSlot(BATTLE_EXTRA_ATTR.FrozenDef), config.frozenDefInt);
        Set(AttributeSlots.GetSlot(BATTLE_EXTRA_ATTR.SleepDef), config.sleepDefInt);
        Set(AttributeSlots.GetSlot(BATTLE_EXTRA_ATTR.ChaosDef), config.chaosDefInt);
        Set(AttributeSlots.GetSlot(BATTLE_EXTRA_ATTR.ConstrainDef), config.constraintDefInt);
        Set(AttributeSlots.GetSlot(BATTLE_EXTRA_ATTR.SlowDef), config.slowDefInt);
        Set(AttributeSlots.GetSlot(BATTLE_EXTRA_ATTR.RateDamageDef), config.damageDefInt);
        // DefBreakDef reads CrackDefInt. The crack attack columns in the high group are separate
        // and feed CrackPhysicalAttack and CrackMagicAttack.
        Set(AttributeSlots.GetSlot(BATTLE_EXTRA_ATTR.DefBreakDef), config.CrackDefInt);
        Set(AttributeSlots.GetSlot(BATTLE_EXTRA_ATTR.FloatDefInt), config.floatDefInt);
        Set(AttributeSlots.GetSlot(BATTLE_EXTRA_ATTR.RepelDisEffectInt), config.repelDisEffectInt);
        Set(AttributeSlots.GetSlot(BATTLE_EXTRA_ATTR.RepelSpeedEffectInt), config.repelSpeedEffectInt);
        Set(AttributeSlots.GetSlot(BATTLE_EXTRA_ATTR.FaceDisInt), config.faceDisInt);
        Set(AttributeSlots.GetSlot(BATTLE_EXTRA_ATTR.FowardRangeInt), config.fowardRangeInt);
        Set(AttributeSlots.GetSlot(BATTLE_EXTRA_ATTR.SideRangeInt), config.sideRangeInt);
        Set(AttributeSlots.GetSlot(BATTLE_EXTRA_ATTR.HpRateInt), config.hpRateInt);
        Set(AttributeSlots.GetSlot(BATTLE_EXTRA_ATTR.RealDamageDefInt), config.realDamageDefInt);

        Set(AttributeSlots.GetSlot(BATTLE_ABNORMAL_ATTR.AddDamageRate), config.addDamRate);
        Set(AttributeSlots.GetSlot(BATTLE_ABNORMAL_ATTR.ElectricityDamRate), config.electricityDamRate);
        // This is a different value from EleDef in the extra group: ElectricityDamDefInt reads
        // electricityDamDefInt, with Dam in the name. Bleeding, burn and bane have the same two
        // similar columns, so check for Dam when editing either group.
        Set(AttributeSlots.GetSlot(BATTLE_ABNORMAL_ATTR.ElectricityDamDefInt), config.electricityDamDefInt);
        Set(AttributeSlots.GetSlot(BATTLE_ABNORMAL_ATTR.BleedingDamRate), config.bleedingDamRate);
        Set(AttributeSlots.GetSlot(BATTLE_ABNORMAL_ATTR.BleedingDamDefInt), config.bleedingDamDefInt);
        Set(AttributeSlots.GetSlot(BATTLE_ABNORMAL_ATTR.BurnDamRate), config.burnDamRate);
        Set(AttributeSlots.GetSlot(BATTLE_ABNORMAL_ATTR.BurnDamDefInt), config.burnDamDefInt);
        Set(AttributeSlots.GetSlot(BATTLE_ABNORMAL_ATTR.BaneDamRate), config.baneDamRate);
        Set(AttributeSlots.GetSlot(BATTLE_ABNORMAL_ATTR.BaneDamDefInt), config.baneDamDefInt);
        Set(AttributeSlots.GetSlot(BATTLE_ABNORMAL_ATTR.TearDamRate), config.tearDamRate);
        Set(AttributeSlots.GetSlot(BATTLE_ABNORMAL_ATTR.TearDamDefInt), config.tearDamDefInt);
        Set(AttributeSlots.GetSlot(BATTLE_ABNORMAL_ATTR.PlagueDamRate), config.plagueDamRate);
        Set(AttributeSlots.GetSlot(BATTLE_ABNORMAL_ATTR.PlagueDamDefInt), config.plagueDamDefInt);

        // The maximum and the starting points are copied independently. The points are not limited
        // to the maximum here.
        Set(AttributeSlots.GetSlot(BATTLE_ANGRY_ATTR.AngryMaxPointInt), config.angryMaxPointInt);
        Set(AttributeSlots.GetSlot(BATTLE_ANGRY_ATTR.AngryPointInt), config.angryPointInt);
        Set(AttributeSlots.GetSlot(BATTLE_ANGRY_ATTR.AngryRecoverInt), config.angryRecoverInt);
        Set(AttributeSlots.GetSlot(BATTLE_ANGRY_ATTR.AngryTimeInt), config.angryTimeInt);
        Set(AttributeSlots.GetSlot(BATTLE_ANGRY_ATTR.AngryCoolDownInt), config.angryCoolDownInt);
        Set(AttributeSlots.GetSlot(BATTLE_ANGRY_ATTR.AngryEffectInt), config.angryEffectInt);
        // From here the array belongs to the cache and should be treated as read-only.
        return initialValues;

        // Writes into the array captured from the enclosing method, replacing the zero from the
        // fill. If two attributes shared a slot, the later call would win. The denominator 1000
        // matches that of the filled zeros, so slots with and without a column start on the same
        // scale.
        void Set(int slot, float value) => initialValues[slot] = FFactor.NewVFactorF(value, 1000);

        // Keep the multiplication by 1: it rounds large values, and battle results depend on that.
        static int ToInteger(float value) => (FFactor.NewVFactorF1000(value) * FFactor.one).integer;
    }
}
