namespace Frameward.Game.Config.Kinds;

public enum BATTLE_ATTR_TYPE
{
    [RefersTo(typeof(BATTLE_BASE_ATTR))] BaseAttr = 1,
    [RefersTo(typeof(BATTLE_HIGH_ATTR))] HighAttr = 2,
    [RefersTo(typeof(BATTLE_ELEMENT_ATTR))] Element = 3,
    [RefersTo(typeof(BATTLE_EXTRA_ATTR))] Extra = 4,
    [RefersTo(typeof(BATTLE_ABNORMAL_ATTR))] Abnormal = 5,
    [RefersTo(typeof(BATTLE_ANGRY_ATTR))] Angry = 6,
    Max = 7,
}

public enum BATTLE_BASE_ATTR
{
    BaseStr = 0,
    BaseIntel = 1,
    BaseSou = 2,
    BaseSpirit = 3,
    Max = 4,
}

public enum BATTLE_HIGH_ATTR
{
    MaxHp = 0,
    [NoEffect] MaxMp = 1,
    PhyAtk = 2,
    MagicAtk = 3,
    PhyDef = 4,
    MagicDef = 5,
    PhyImmune = 6,
    MagicImmune = 7,
    HpRecover = 8,
    [NoEffect] MpRecover = 9,
    DexRate = 10,
    DodgeRate = 11,
    PhyCritRate = 12,
    MagicCritRate = 13,
    CrackPhysicalAttack = 14,
    CrackMagicAttack = 15,
    PhysicalDamageFreeRate = 16,
    MagicDamageFreeRate = 17,
    HitLevel = 18,
    DodgeLevel = 19,
    PhysicalCritLevel = 20,
    MagicCritLevel = 21,
    CritDamageRate = 22,
    CritDamageLevelInt = 23,
    FaceDamageRate = 24,
    BackDamageRate = 25,
    AtkRate = 26,
    SkillDamageRate = 27,
    BreakDamageRate = 28,
    RecoverRate = 29,
    SkillAtkRate = 30,
    BeTreatEffRate = 31,
    BeDgTreatEffRate = 32,
    BeGlobalTreatEffRate = 33,
    PhyPentrate = 34,
    MagicPentrate = 35,
    PhyDamageReductionRate = 36,
    MagicDamageReductionRate = 37,
    SkillIncreaseRate = 38,
    AtkInt = 39,
    AtkDefInt = 40,
    HpAtkRate = 41,
    DamageDefRate = 42,
    ResilienceInt = 43,
    IgnoreResilienceInt = 44,
    Max = 45,
}

public enum BATTLE_ELEMENT_ATTR
{
    IceAtk = 0,
    IceDef = 1,
    FireAtk = 2,
    FireDef = 3,
    LightAtk = 4,
    LightDef = 5,
    DarkAtk = 6,
    DarkDef = 7,
    AllAtk = 8,
    AllDef = 9,
    DisorderRate = 10,
    DisorderDamageRate = 11,
    DisorderInt = 12,
    DisorderTime = 13,
    DisorderCDTime = 14,
    Max = 15,
}

public enum BATTLE_EXTRA_ATTR
{
    MoveSpeedRate = 0,
    AttackSpeedRate = 1,
    CastingSpeedRate = 2,
    MovingSpeedLevel = 3,
    AttackSpeedLevel = 4,
    CastingSpeedLevel = 5,
    Stiffness = 6,
    Straight = 7,
    [NoEffect] AntiMagicInt = 9,
    EleDef = 10,
    BleedingDef = 11,
    BurnDef = 12,
    BaneDef = 13,
    BlindDef = 14,
    StunDef = 15,
    StoneDef = 16,
    FrozenDef = 17,
    SleepDef = 18,
    ChaosDef = 19,
    ConstrainDef = 20,
    SlowDef = 21,
    RateDamageDef = 22,
    DefBreakDef = 23,
    FloatDefInt = 24,
    RepelDisEffectInt = 25,
    RepelSpeedEffectInt = 26,
    FaceDisInt = 27,
    FowardRangeInt = 28,
    SideRangeInt = 29,
    HpRateInt = 30,
    [NoEffect] RealDamageDefInt = 31,
    Max = 32,
}

public enum BATTLE_ABNORMAL_ATTR
{
    AddDamageRate = 0,
    ElectricityDamRate = 1,
    ElectricityDamDefInt = 2,
    BleedingDamRate = 3,
    BleedingDamDefInt = 4,
    BurnDamRate = 5,
    BurnDamDefInt = 6,
    BaneDamRate = 7,
    BaneDamDefInt = 8,
    TearDamRate = 9,
    TearDamDefInt = 10,
    PlagueDamRate = 11,
    PlagueDamDefInt = 12,
    Max = 13,
}

public enum BATTLE_ANGRY_ATTR
{
    AngryMaxPointInt = 0,
    [NoEffect] AngryPointInt = 1,
    AngryRecoverInt = 2,
    AngryTimeInt = 3,
    AngryCoolDownInt = 4,
    AngryEffectInt = 5,
    Max = 6,
}

public enum ATTR_OVERLAY_TYPE
{
    /// <summary>A flat bonus. For rate attributes, it adds percentage points: a bonus of 10 % turns 20 % into 30 %.</summary>
    FixNumAdd = 0,
    /// <summary>A percentage bonus that is applied to the sum of the base value and the flat bonuses.</summary>
    RateAdd = 1,
    [NoEffect] RateMultiply = 2,
    /// <summary>A flat bonus that is added after the percentage bonuses.</summary>
    ExtraFixNumAdd = 3,
    /// <summary>Same as FixNumAdd, but only while the hero is in rage mode.</summary>
    AngryFixNumAdd = 4,
    /// <summary>A percentage bonus that only applies while the hero is in rage mode.</summary>
    AngryRateAdd = 5,
    /// <summary>Same as ExtraFixNumAdd, but only while the hero is in rage mode.</summary>
    AngryExtraFixNumAdd = 6,
}

public enum BUFF_DEFATTR_TYPE
{
    Time = 1,
    Damage = 2,
}

public enum DAMAGE_TYPE
{
    None = 0,
    Physics = 1,
    Magic = 2,
}

public enum DAMAGE_ELEMENT_TYPE
{
    None = 0,
    Ice = 1,
    Fire = 2,
    Light = 3,
    Dark = 4,
}

public enum LeagueWeekAttrDisType
{
    None = 0,
    Fashion = 1,
    Pet = 2,
    Fumo = 3,
    BaoZhu = 4,
    QiangHuaYiHua = 5,
    NoRune = 6,
    HeartSource = 7,
}
