/*
 * Builds the starting values of a unit's attributes from its attribute record, as an array indexed
 * by slot. Seeds first gives the whole array a common filler, then overwrites the slots that have
 * a column, using the local Set to convert numbers to fractions over 1000. Whole additionally
 * reduces three of the columns to integers before they reach Set. The weak table ties such an
 * array to the record it was computed from, for as long as that record is alive.
 */
using System.Runtime.CompilerServices;
using Frameward.Game.Config.Tables.Units;

namespace Frameward.Game.Battle.Attributes;

// Which column of a unit's attribute record each attribute starts from.
public sealed partial class OriginProperty
{
    /// <summary>
    /// Looks records up by object identity, so an equal record in another object has its own entry.
    /// Holding an array here does not stop its record from being collected, and the array can go
    /// with it. An entry is not refreshed when fields of the record change. Code that takes an
    /// array from this table must copy it before changing a value, or other users of the record
    /// would see the change.
    /// </summary>
    private static readonly ConditionalWeakTable<UnitAttrConfig, FFactor[]> _seeds = [];

    /// <summary>
    /// The result depends on the record's columns and on nothing about a particular unit, which is
    /// what makes it suitable for sharing per record. The parameters and return type fit the
    /// callback of ConditionalWeakTable.GetValue. A null record would fail at the first column
    /// read.
    /// </summary>
    private static FFactor[] Seeds(UnitAttrConfig config)
    {
        // Sized by the number of slots and not by the number of columns, so an attribute without a
        // column still has an element. Of must return an index below this count, or Set throws.
        var seeds = new FFactor[AttributeSlots.Count];
        // Must run before the Set calls, because it overwrites the entire array. An attribute that
        // is added without a line below keeps this filler, and nothing reports the missing column.
        Array.Fill(seeds, _none);
        Set(AttributeSlots.Of(BATTLE_BASE_ATTR.BaseStr), config.baseStr);
        // BaseIntel starts from baseSpr, and BaseSpirit two lines below from baseBon. The name
        // baseSpr suggests the spirit attribute, but it does not feed it.
        Set(AttributeSlots.Of(BATTLE_BASE_ATTR.BaseIntel), config.baseSpr);
        Set(AttributeSlots.Of(BATTLE_BASE_ATTR.BaseSou), config.baseSou);
        Set(AttributeSlots.Of(BATTLE_BASE_ATTR.BaseSpirit), config.baseBon);

        // Whole is used for MaxHp, PhyAtk and MagicAtk alone. Its int result is converted back to
        // float when passed to Set, which is exact only up to 16,777,216. Removing the call would
        // let fractions through and change large values.
        Set(AttributeSlots.Of(BATTLE_HIGH_ATTR.MaxHp), Whole(config.maxHp));
        // MaxMp goes directly to Set, unlike MaxHp, so a fractional value such as 100.5 is not cut
        // to a whole number first.
        Set(AttributeSlots.Of(BATTLE_HIGH_ATTR.MaxMp), config.maxMp);
        Set(AttributeSlots.Of(BATTLE_HIGH_ATTR.PhyAtk), Whole(config.phyAtk));
        Set(AttributeSlots.Of(BATTLE_HIGH_ATTR.MagicAtk), Whole(config.magicAtk));
        Set(AttributeSlots.Of(BATTLE_HIGH_ATTR.PhyDef), config.phyDef);
        Set(AttributeSlots.Of(BATTLE_HIGH_ATTR.MagicDef), config.magicDef);
        Set(AttributeSlots.Of(BATTLE_HIGH_ATTR.PhyImmune), config.phyImmune);
        Set(AttributeSlots.Of(BATTLE_HIGH_ATTR.MagicImmune), config.magicImmune);
        Set(AttributeSlots.Of(BATTLE_HIGH_ATTR.HpRecover), config.hpRecover);
        Set(AttributeSlots.Of(BATTLE_HIGH_ATTR.MpRecover), config.mpRecover);
        Set(AttributeSlots.Of(BATTLE_HIGH_ATTR.DexRate), config.dexRate);
        Set(AttributeSlots.Of(BATTLE_HIGH_ATTR.DodgeRate), config.dodgeRate);
        Set(AttributeSlots.Of(BATTLE_HIGH_ATTR.PhyCritRate), config.phyCritRate);
        Set(AttributeSlots.Of(BATTLE_HIGH_ATTR.MagicCritRate), config.magicCritRate);
        Set(AttributeSlots.Of(BATTLE_HIGH_ATTR.CrackPhysicalAttack), config.crackPhysicalAttack);
        Set(AttributeSlots.Of(BATTLE_HIGH_ATTR.CrackMagicAttack), config.crackMagicAttack);
        // The free rates here and the reduction rates further down are separate attributes with
        // separate columns. The reduction attributes are named PhyDamageReductionRate and
        // MagicDamageReductionRate, but their columns omit the word Damage.
        Set(AttributeSlots.Of(BATTLE_HIGH_ATTR.PhysicalDamageFreeRate), config.physicalDamageFreeRate);
        Set(AttributeSlots.Of(BATTLE_HIGH_ATTR.MagicDamageFreeRate), config.magicDamageFreeRate);
        Set(AttributeSlots.Of(BATTLE_HIGH_ATTR.HitLevel), config.hitLevel);
        Set(AttributeSlots.Of(BATTLE_HIGH_ATTR.DodgeLevel), config.dodgeLevel);
        Set(AttributeSlots.Of(BATTLE_HIGH_ATTR.PhysicalCritLevel), config.physicalCritLevel);
        Set(AttributeSlots.Of(BATTLE_HIGH_ATTR.MagicCritLevel), config.magicCritLevel);
        Set(AttributeSlots.Of(BATTLE_HIGH_ATTR.CritDamageRate), config.critDamageRate);
        Set(AttributeSlots.Of(BATTLE_HIGH_ATTR.CritDamageLevelInt), config.critDamageLevelInt);
        Set(AttributeSlots.Of(BATTLE_HIGH_ATTR.FaceDamageRate), config.faceDamageRate);
        Set(AttributeSlots.Of(BATTLE_HIGH_ATTR.BackDamageRate), config.backDamageRate);
        // AtkRate, SkillAtkRate and HpAtkRate each have a column of the same name. They are stored
        // side by side, and no rate is multiplied into PhyAtk or MagicAtk at this stage.
        Set(AttributeSlots.Of(BATTLE_HIGH_ATTR.AtkRate), config.atkRate);
        Set(AttributeSlots.Of(BATTLE_HIGH_ATTR.SkillDamageRate), config.skillDamageRate);
        Set(AttributeSlots.Of(BATTLE_HIGH_ATTR.BreakDamageRate), config.breakDamageRate);
        Set(AttributeSlots.Of(BATTLE_HIGH_ATTR.RecoverRate), config.treatmentEffectRate);
        Set(AttributeSlots.Of(BATTLE_HIGH_ATTR.SkillAtkRate), config.skillAtkRate);
        Set(AttributeSlots.Of(BATTLE_HIGH_ATTR.BeTreatEffRate), config.beTreatmentEffectRate);
        // In this line and the next, the column shortens the name differently from the attribute:
        // dg stands with BeDgTreatEffRate and gl with BeGlobalTreatEffRate. Only
        // beTreatmentEffectRate above keeps the leading be.
        Set(AttributeSlots.Of(BATTLE_HIGH_ATTR.BeDgTreatEffRate), config.dgTreatmentEffectRate);
        Set(AttributeSlots.Of(BATTLE_HIGH_ATTR.BeGlobalTreatEffRate), config.glTreatmentEffectRate);
        Set(AttributeSlots.Of(BATTLE_HIGH_ATTR.PhyPentrate), config.physicalPenetrationRate);
        Set(AttributeSlots.Of(BATTLE_HIGH_ATTR.MagicPentrate), config.magicPenetrationRate);
        Set(AttributeSlots.Of(BATTLE_HIGH_ATTR.PhyDamageReductionRate), config.physicalReductionRate);
        Set(AttributeSlots.Of(BATTLE_HIGH_ATTR.MagicDamageReductionRate), config.magicReductionRate);
        Set(AttributeSlots.Of(BATTLE_HIGH_ATTR.SkillIncreaseRate), config.skillIncreaseRate);
        Set(AttributeSlots.Of(BATTLE_HIGH_ATTR.AtkInt), config.atkInt);
        Set(AttributeSlots.Of(BATTLE_HIGH_ATTR.AtkDefInt), config.atkDefInt);
        Set(AttributeSlots.Of(BATTLE_HIGH_ATTR.HpAtkRate), config.hpAtkRate);
        Set(AttributeSlots.Of(BATTLE_HIGH_ATTR.DamageDefRate), config.damageDefRate);
        Set(AttributeSlots.Of(BATTLE_HIGH_ATTR.ResilienceInt), config.resilienceInt);
        Set(AttributeSlots.Of(BATTLE_HIGH_ATTR.IgnoreResilienceInt), config.ignoreResilienceInt);

        Set(AttributeSlots.Of(BATTLE_ELEMENT_ATTR.IceAtk), config.iceAtk);
        Set(AttributeSlots.Of(BATTLE_ELEMENT_ATTR.IceDef), config.iceDef);
        Set(AttributeSlots.Of(BATTLE_ELEMENT_ATTR.FireAtk), config.fireAtk);
        Set(AttributeSlots.Of(BATTLE_ELEMENT_ATTR.FireDef), config.fireDef);
        // The wind columns supply light, and the ele columns supply dark. Both the attack and the
        // defence line of an element have to change together if its source changes.
        Set(AttributeSlots.Of(BATTLE_ELEMENT_ATTR.LightAtk), config.windAtk);
        Set(AttributeSlots.Of(BATTLE_ELEMENT_ATTR.LightDef), config.windDef);
        Set(AttributeSlots.Of(BATTLE_ELEMENT_ATTR.DarkAtk), config.eleAtk);
        Set(AttributeSlots.Of(BATTLE_ELEMENT_ATTR.DarkDef), config.eleDef);
        // The All values stay in their own slots. A record with fireDef 10 and allDef 3 gives 10
        // for FireDef and 3 for AllDef, without a sum.
        Set(AttributeSlots.Of(BATTLE_ELEMENT_ATTR.AllAtk), config.allAtk);
        Set(AttributeSlots.Of(BATTLE_ELEMENT_ATTR.AllDef), config.allDef);
        Set(AttributeSlots.Of(BATTLE_ELEMENT_ATTR.DisorderRate), config.disorderRate);
        Set(AttributeSlots.Of(BATTLE_ELEMENT_ATTR.DisorderDamageRate), config.disorderDamageRate);
        Set(AttributeSlots.Of(BATTLE_ELEMENT_ATTR.DisorderInt), config.disorderInt);
        Set(AttributeSlots.Of(BATTLE_ELEMENT_ATTR.DisorderTime), config.disorderTime);
        Set(AttributeSlots.Of(BATTLE_ELEMENT_ATTR.DisorderCDTime), config.disorderCDTime);

        // The speed rates and the speed levels below are independent inputs. No rate is computed
        // from a level here.
        Set(AttributeSlots.Of(BATTLE_EXTRA_ATTR.MoveSpeedRate), config.moveSpeedRate);
        Set(AttributeSlots.Of(BATTLE_EXTRA_ATTR.AttackSpeedRate), config.attackSpeedRate);
        Set(AttributeSlots.Of(BATTLE_EXTRA_ATTR.CastingSpeedRate), config.castingSpeedRate);
        Set(AttributeSlots.Of(BATTLE_EXTRA_ATTR.MovingSpeedLevel), config.movingSpeedLevel);
        Set(AttributeSlots.Of(BATTLE_EXTRA_ATTR.AttackSpeedLevel), config.attackSpeedLevel);
        Set(AttributeSlots.Of(BATTLE_EXTRA_ATTR.CastingSpeedLevel), config.castingSpeedLevel);
        Set(AttributeSlots.Of(BATTLE_EXTRA_ATTR.Stiffness), config.stiffness);
        Set(AttributeSlots.Of(BATTLE_EXTRA_ATTR.Straight), config.straight);
        Set(AttributeSlots.Of(BATTLE_EXTRA_ATTR.AntiMagicInt), config.antiMagicInt);
        // Despite its name, EleDef does not read eleDef, which is used for DarkDef above. Its
        // source is electricityDefInt.
        Set(AttributeSlots.Of(BATTLE_EXTRA_ATTR.EleDef), config.electricityDefInt);
        Set(AttributeSlots.Of(BATTLE_EXTRA_ATTR.BleedingDef), config.bleedingDefInt);
        Set(AttributeSlots.Of(BATTLE_EXTRA_ATTR.BurnDef), config.burnDefInt);
        Set(AttributeSlots.Of(BATTLE_EXTRA_ATTR.BaneDef), config.baneDefInt);
        Set(AttributeSlots.Of(BATTLE_EXTRA_ATTR.BlindDef), config.blindDefInt);
        Set(AttributeSlots.Of(BATTLE_EXTRA_ATTR.StunDef), config.stunDefInt);
        Set(AttributeSlots.Of(BATTLE_EXTRA_ATTR.StoneDef), config.stoneDefInt);
        Set(AttributeSlots.Of(BATTLE_EXTRA_ATTR.FrozenDef), config.frozenDefInt);
        Set(AttributeSlots.Of(BATTLE_EXTRA_ATTR.SleepDef), config.sleepDefInt);
        Set(AttributeSlots.Of(BATTLE_EXTRA_ATTR.ChaosDef), config.chaosDefInt);
        Set(AttributeSlots.Of(BATTLE_EXTRA_ATTR.ConstrainDef), config.constraintDefInt);
        Set(AttributeSlots.Of(BATTLE_EXTRA_ATTR.SlowDef), config.slowDefInt);
        // RateDamageDef uses damageDefInt, DamageDefRate in the high group uses damageDefRate, and
        // RealDamageDefInt below uses realDamageDefInt. A mix-up between these three compiles
        // without an error.
        Set(AttributeSlots.Of(BATTLE_EXTRA_ATTR.RateDamageDef), config.damageDefInt);
        Set(AttributeSlots.Of(BATTLE_EXTRA_ATTR.DefBreakDef), config.CrackDefInt);
        Set(AttributeSlots.Of(BATTLE_EXTRA_ATTR.FloatDefInt), config.floatDefInt);
        Set(AttributeSlots.Of(BATTLE_EXTRA_ATTR.RepelDisEffectInt), config.repelDisEffectInt);
        Set(AttributeSlots.Of(BATTLE_EXTRA_ATTR.RepelSpeedEffectInt), config.repelSpeedEffectInt);
        Set(AttributeSlots.Of(BATTLE_EXTRA_ATTR.FaceDisInt), config.faceDisInt);
        // The spelling Foward is shared by the attribute and the column. Correcting it in one
        // place only would break the build.
        Set(AttributeSlots.Of(BATTLE_EXTRA_ATTR.FowardRangeInt), config.fowardRangeInt);
        Set(AttributeSlots.Of(BATTLE_EXTRA_ATTR.SideRangeInt), config.sideRangeInt);
        Set(AttributeSlots.Of(BATTLE_EXTRA_ATTR.HpRateInt), config.hpRateInt);
        Set(AttributeSlots.Of(BATTLE_EXTRA_ATTR.RealDamageDefInt), config.realDamageDefInt);

        // AddDamageRate stands alone, while the six kinds after it come in pairs of a damage rate
        // and a damage defence. A new kind needs both lines, otherwise the missing one keeps the
        // filler.
        Set(AttributeSlots.Of(BATTLE_ABNORMAL_ATTR.AddDamageRate), config.addDamRate);
        Set(AttributeSlots.Of(BATTLE_ABNORMAL_ATTR.ElectricityDamRate), config.electricityDamRate);
        Set(AttributeSlots.Of(BATTLE_ABNORMAL_ATTR.ElectricityDamDefInt), config.electricityDamDefInt);
        Set(AttributeSlots.Of(BATTLE_ABNORMAL_ATTR.BleedingDamRate), config.bleedingDamRate);
        Set(AttributeSlots.Of(BATTLE_ABNORMAL_ATTR.BleedingDamDefInt), config.bleedingDamDefInt);
        Set(AttributeSlots.Of(BATTLE_ABNORMAL_ATTR.BurnDamRate), config.burnDamRate);
        Set(AttributeSlots.Of(BATTLE_ABNORMAL_ATTR.BurnDamDefInt), config.burnDamDefInt);
        Set(AttributeSlots.Of(BATTLE_ABNORMAL_ATTR.BaneDamRate), config.baneDamRate);
        Set(AttributeSlots.Of(BATTLE_ABNORMAL_ATTR.BaneDamDefInt), config.baneDamDefInt);
        Set(AttributeSlots.Of(BATTLE_ABNORMAL_ATTR.TearDamRate), config.tearDamRate);
        Set(AttributeSlots.Of(BATTLE_ABNORMAL_ATTR.TearDamDefInt), config.tearDamDefInt);
        Set(AttributeSlots.Of(BATTLE_ABNORMAL_ATTR.PlagueDamRate), config.plagueDamRate);
        Set(AttributeSlots.Of(BATTLE_ABNORMAL_ATTR.PlagueDamDefInt), config.plagueDamDefInt);

        // The limit, the starting points and the recovery value are stored as given. A record with
        // 120 points and a limit of 100 would produce exactly those two numbers.
        Set(AttributeSlots.Of(BATTLE_ANGRY_ATTR.AngryMaxPointInt), config.angryMaxPointInt);
        Set(AttributeSlots.Of(BATTLE_ANGRY_ATTR.AngryPointInt), config.angryPointInt);
        Set(AttributeSlots.Of(BATTLE_ANGRY_ATTR.AngryRecoverInt), config.angryRecoverInt);
        Set(AttributeSlots.Of(BATTLE_ANGRY_ATTR.AngryTimeInt), config.angryTimeInt);
        Set(AttributeSlots.Of(BATTLE_ANGRY_ATTR.AngryCoolDownInt), config.angryCoolDownInt);
        Set(AttributeSlots.Of(BATTLE_ANGRY_ATTR.AngryEffectInt), config.angryEffectInt);
        // The array is complete at this point, with a value in each slot from either the filler or
        // a column.
        return seeds;

        // Captures the array, so it can be called only after seeds is assigned. The order of the
        // calls matters only if two attributes have the same slot, in which case the last one
        // remains.
        void Set(int slot, float value) => seeds[slot] = FFactor.NewVFactorF(value, 1000);

        // These columns pass through a product, which leaves its mark on large numbers.
        static int Whole(float value) => (FFactor.NewVFactorF1000(value) * FFactor.one).integer;
    }
}
