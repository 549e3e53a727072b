namespace Frameward.Game.Config.Tables.Units;

/// <summary>A set of starting attributes: each column seeds one attribute of a unit.</summary>
public sealed class UnitAttrConfig
{
    public int id;
    public int baseStr;
    public int baseSpr; // seeds BaseIntel
    public int baseSou;
    public int baseBon; // seeds BaseSpirit
    [Needed] public int maxHp;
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
    public float dexRate;
    public float dodgeRate;
    public float phyCritRate;
    public float magicCritRate;
    public float critDamageRate;
    public int crackPhysicalAttack;
    public int crackMagicAttack;
    public float physicalDamageFreeRate;
    public float magicDamageFreeRate;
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
    public float disorderRate;
    public float disorderDamageRate;
    public int disorderInt;
    public int disorderTime;
    public int disorderCDTime;
    public float moveSpeedRate;
    public float attackSpeedRate;
    public float castingSpeedRate;
    public int movingSpeedLevel;
    public int attackSpeedLevel;
    public int castingSpeedLevel;
    public int stiffness;
    public int straight;
    public int antiMagicInt;
    public float faceDamageRate;
    public float backDamageRate;
    public float atkRate;
    public float skillDamageRate;
    public float breakDamageRate;
    public float treatmentEffectRate; // seeds RecoverRate
    public float skillAtkRate;
    public float beTreatmentEffectRate;
    public float dgTreatmentEffectRate;
    public float glTreatmentEffectRate;
    public float physicalPenetrationRate;
    public float magicPenetrationRate;
    public float physicalReductionRate;
    public float magicReductionRate;
    public float skillIncreaseRate;
    public int atkInt;
    public int atkDefInt;
    public float hpAtkRate;
    public float damageDefRate;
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
    public float addDamRate;
    public float electricityDamRate;
    public int electricityDamDefInt;
    public float bleedingDamRate;
    public int bleedingDamDefInt;
    public float burnDamRate;
    public int burnDamDefInt;
    public float baneDamRate;
    public int baneDamDefInt;
    public float tearDamRate;
    public int tearDamDefInt;
    public float plagueDamRate;
    public int plagueDamDefInt;
    public int angryMaxPointInt;
    public int angryPointInt;
    public int angryRecoverInt;
    public int angryTimeInt;
    public int angryCoolDownInt;
    public int angryEffectInt;
}

public sealed class UnitAttrsConfig : KeyedTable<UnitAttrConfig>;
