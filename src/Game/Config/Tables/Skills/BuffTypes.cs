namespace Frameward.Game.Config.Tables.Skills;

public enum BUFF_TYPE
{
    Bati = 1,
    Fast = 2,
    Bless = 3,
    Lucency = 4,
    Hard = 5,
    Electricity = 6,
    Bleeding = 7,
    Burn = 8,
    Bane = 9,
    Blind = 10,
    Stun = 11,
    Stone = 12,
    Frozen = 13,
    Sleep = 14,
    Chaos = 15,
    Constraint = 16,
    Slow = 17,
    Curse = 18,
    Disarm = 19,
    Armour = 20,
    Recover = 21,
    WordBuff = 22,
    WordDebuff = 23,
    Invisibility = 24,
    CommonBuff = 25,
    BianTa = 26,
    DamageAvoid = 27,
    SystemProtect = 28,
    DamageJump = 29,
    CoexistStun = 34,
    EquipMinBuff = 51,
    EquipMaxBuff = 70,
    HaloStart = 501,
    HaloEnd = 701,
    Max = 702,
}

public enum BUFF_CATEGORY
{
    Gainbuff = 0,
    Debuff = 1,
}

public enum BUFFCYCLE_TYPE
{
    /// <summary>The buff ends after its duration.</summary>
    Time = 0,
    /// <summary>The buff lasts until it is removed or its unit dies.</summary>
    Perpetual = 1,
}

public enum BUFF_VISIBLE_TYPE
{
    None = 0,
    OnlyCaster = 1,
}

public enum BUFF_TARGET_TYPE
{
    Self = 0,
    Alliance = 1,
    AllianceWithoutSelf = 2,
    Hostile = 3,
    Boss = 4,
    Monster = 5,
    Region = 6,
    AllActor = 7,
    MySummonMonster = 8,
    AllianceAllHero = 9,
    EnemyHeros = 10,
    EnemySummonMonster = 11,
}

public enum BUFF_RANGE
{
    Circle = 0,
    Rect = 1,
    Sector = 2,
}

public enum BUFF_SELECTTARGET
{
    All = 0,
    Random = 1,
    Near = 2,
}

public enum HaloTriggerType
{
    Direct = 0,
    FixTime = 1,
    ValueChange = 2,
}
