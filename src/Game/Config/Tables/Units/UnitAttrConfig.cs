namespace Frameward.Game.Config.Tables.Units;

/// <summary>A set of starting attributes: each column seeds one attribute of a unit.</summary>
public sealed class UnitAttrConfig
{
    public int id;
    public int baseStr;
    public int baseSpr; // seeds BaseIntel
    public int baseSou;
    public int baseBon; // seeds BaseSpirit
    [Needed(By = nameof(baseBon), Is = 0)] public int maxHp; // grows with the spirit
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
    [Share] public float dexRate;
    [Share] public float dodgeRate;
    [Share] public float phyCritRate;
    [Share] public float magicCritRate;
    [Share] public float critDamageRate;
    public int crackPhysicalAttack;
    public int crackMagicAttack;
    [Share] public float physicalDamageFreeRate;
    [Share] public float magicDamageFreeRate;
    public int hitLevel;
    public int dodgeLevel;
    public int physicalCritLevel;
    public int magicCritLevel;
    public int critDamageLevelInt;
    public int iceAtk;
    public int fireAtk;
    public int windAtk; // seeds LightAtk
    public int eleAtk; // seeds DarkAtk
    public int iceDef;
    public int fireDef;
    public int windDef; // seeds LightDef
    public int eleDef; // seeds DarkDef
    public int allAtk;
    public int allDef;
    [Share] public float disorderRate;
    [Share] public float disorderDamageRate;
    public int disorderInt;
    public int disorderTime;
    public int disorderCDTime;
    [Share] public float moveSpeedRate;
    [Share] public float attackSpeedRate;
    [Share] public float castingSpeedRate;
    public int movingSpeedLevel;
    public int attackSpeedLevel;
    public int castingSpeedLevel;
    public int stiffness;
    public int straight;
    public int antiMagicInt;
    [Share] public float faceDamageRate;
    [Share] public float backDamageRate;
    [Share] public float atkRate;
    [Share] public float skillDamageRate;
    [Share] public float breakDamageRate;
    [Share] public float treatmentEffectRate; // seeds RecoverRate
    [Share] public float skillAtkRate;
    [Share] public float beTreatmentEffectRate;
    [Share] public float dgTreatmentEffectRate;
    [Share] public float glTreatmentEffectRate;
    [Share] public float physicalPenetrationRate;
    [Share] public float magicPenetrationRate;
    [Share] public float physicalReductionRate;
    [Share] public float magicReductionRate;
    [Share] public float skillIncreaseRate;
    public int atkInt;
    public int atkDefInt;
    [Share] public float hpAtkRate;
    [Share] public float damageDefRate;
    public int resilienceInt;
    public int ignoreResilienceInt;
    public int electricityDefInt; // seeds EleDef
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
    public int damageDefInt; // seeds RateDamageDef
    public int CrackDefInt; // seeds DefBreakDef
    public int floatDefInt;
    public int repelDisEffectInt;
    public int repelSpeedEffectInt;
    public int faceDisInt;
    public int fowardRangeInt;
    public int sideRangeInt;
    public int realDamageDefInt;
    [Share] public float addDamRate;
    [Share] public float electricityDamRate;
    public int electricityDamDefInt;
    [Share] public float bleedingDamRate;
    public int bleedingDamDefInt;
    [Share] public float burnDamRate;
    public int burnDamDefInt;
    [Share] public float baneDamRate;
    public int baneDamDefInt;
    [Share] public float tearDamRate;
    public int tearDamDefInt;
    [Share] public float plagueDamRate;
    public int plagueDamDefInt;
    public int angryMaxPointInt;
    public int angryPointInt;
    public int angryRecoverInt;
    public int angryTimeInt;
    public int angryCoolDownInt;
    public int angryEffectInt;
}

public sealed class UnitAttrsConfig : KeyedTable<UnitAttrConfig>;
