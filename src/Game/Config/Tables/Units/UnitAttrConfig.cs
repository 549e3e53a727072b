namespace Frameward.Game.Config.Tables.Units;

/// <summary>The initial attributes of a unit. Most columns set the attribute of the same name.</summary>
public sealed class UnitAttrConfig
{
    public int id;
    public int baseStr;
    public int baseSpr; // initial value of BaseIntel
    public int baseSou;
    public int baseBon; // initial value of BaseSpirit
    [RequiredValue(WhenField = nameof(baseBon), WhenValue = 0)] public int maxHp; // increases with the spirit
    public int hpRateInt;
    public int maxMp;
    public int phyAtk;
    public int magicAtk;
    public int phyDef;
    public int magicDef;
    public int phyImmune;
    public int magicImmune;
    public int hpRecover;
    public int mpRecover;
    [Fraction] public float dexRate;
    [Fraction] public float dodgeRate;
    [Fraction] public float phyCritRate;
    [Fraction] public float magicCritRate;
    [Fraction] public float critDamageRate;
    public int crackPhysicalAttack;
    public int crackMagicAttack;
    [Fraction] public float physicalDamageFreeRate;
    [Fraction] public float magicDamageFreeRate;
    public int hitLevel;
    public int dodgeLevel;
    public int physicalCritLevel;
    public int magicCritLevel;
    public int critDamageLevelInt;
    public int iceAtk;
    public int fireAtk;
    public int windAtk; // initial value of LightAtk
    public int eleAtk; // initial value of DarkAtk
    public int iceDef;
    public int fireDef;
    public int windDef; // initial value of LightDef
    public int eleDef; // initial value of DarkDef
    public int allAtk;
    public int allDef;
    [Fraction] public float disorderRate;
    [Fraction] public float disorderDamageRate;
    public int disorderInt;
    public int disorderTime;
    public int disorderCDTime;
    [Fraction] public float moveSpeedRate;
    [Fraction] public float attackSpeedRate;
    [Fraction] public float castingSpeedRate;
    public int movingSpeedLevel;
    public int attackSpeedLevel;
    public int castingSpeedLevel;
    public int stiffness;
    public int straight;
    public int antiMagicInt;
    [Fraction] public float faceDamageRate;
    [Fraction] public float backDamageRate;
    [Fraction] public float atkRate;
    [Fraction] public float skillDamageRate;
    [Fraction] public float breakDamageRate;
    [Fraction] public float treatmentEffectRate; // initial value of RecoverRate
    [Fraction] public float skillAtkRate;
    [Fraction] public float beTreatmentEffectRate;
    [Fraction] public float dgTreatmentEffectRate;
    [Fraction] public float glTreatmentEffectRate;
    [Fraction] public float physicalPenetrationRate;
    [Fraction] public float magicPenetrationRate;
    [Fraction] public float physicalReductionRate;
    [Fraction] public float magicReductionRate;
    [Fraction] public float skillIncreaseRate;
    public int atkInt;
    public int atkDefInt;
    [Fraction] public float hpAtkRate;
    [Fraction] public float damageDefRate;
    public int resilienceInt;
    public int ignoreResilienceInt;
    public int electricityDefInt; // initial value of EleDef
    public int bleedingDefInt;
    public int burnDefInt;
    public int baneDefInt;
    public int blindDefInt;
    public int stunDefInt;
    public int stoneDefInt;
    public int frozenDefInt;
    public int sleepDefInt;
    public int chaosDefInt;
    public int constraintDefInt;
    public int slowDefInt;
    public int damageDefInt; // initial value of RateDamageDef
    public int CrackDefInt; // initial value of DefBreakDef
    public int floatDefInt;
    public int repelDisEffectInt;
    public int repelSpeedEffectInt;
    public int faceDisInt;
    public int fowardRangeInt;
    public int sideRangeInt;
    public int realDamageDefInt;
    [Fraction] public float addDamRate;
    [Fraction] public float electricityDamRate;
    public int electricityDamDefInt;
    [Fraction] public float bleedingDamRate;
    public int bleedingDamDefInt;
    [Fraction] public float burnDamRate;
    public int burnDamDefInt;
    [Fraction] public float baneDamRate;
    public int baneDamDefInt;
    [Fraction] public float tearDamRate;
    public int tearDamDefInt;
    [Fraction] public float plagueDamRate;
    public int plagueDamDefInt;
    public int angryMaxPointInt;
    public int angryPointInt;
    public int angryRecoverInt;
    public int angryTimeInt;
    public int angryCoolDownInt;
    public int angryEffectInt;
}

public sealed class UnitAttrsConfig : KeyedTable<UnitAttrConfig>;
