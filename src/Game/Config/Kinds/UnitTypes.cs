using Frameward.Game.Config.Tables.Levels;
using Frameward.Game.Config.Tables.Units;

namespace Frameward.Game.Config.Kinds;

public enum ENTITY_TYPE
{
    Hero = 0,
    Monster = 1,
    Region = 2,
    Trajectory = 3,
    Drop = 4,
    NPC = 5,
    TreasureBox = 6,
    Destructible = 7,
    Adsorb = 8,
    Pet = 9,
}

public enum UNIT_CAMP
{
    Hero = 0,
    Enemy = 1,
    Neutral = 2,
}

/// <summary>Capabilities of a unit, such as moving or being targeted. Buffs and states can disable them.</summary>
public enum UNIT_ABILITY_TYPE
{
    Move = 1,
    Attack = 2,
    [NoEffect] Couch = 3,
    FloatUp = 4,
    BeGrab = 5,
    [NoEffect] BeBreak = 6,
    BeHit = 7,
    /// <summary>Can be targeted by hits that deal damage.</summary>
    BeTargeted = 8,
    [NoEffect] Block = 9,
    /// <summary>Is affected by gravity in the air.</summary>
    Gravity = 10,
    BePush = 11,
    /// <summary>Can be interrupted by hits from the front.</summary>
    BeFaceHurt = 12,
    /// <summary>Can be interrupted by hits from behind.</summary>
    BeBackHurt = 13,
    BeFall = 14,
    ChangeDirection = 15,
    /// <summary>Can be pulled by a vortex.</summary>
    BeAttract = 16,
    /// <summary>Can lose HP.</summary>
    BeDamage = 17,
    BeStun = 18,
    MAX = 19,
}

public enum MONSTER_TYPE
{
    None = 0,
    Common = 1,
    Elite = 2,
    Boss = 3,
    Summon = 4,
    Invisible = 5,
    JobSummon = 6,
}

public enum BattleHpStyle
{
    None = 0,
    Boss = 1,
}

public enum MonsterSkillLvSource
{
    SelfLv = 0,
    SummonCreaterSkillLv = 1,
    MasterHeroSoul = 2,
}

public enum SkillSummonType
{
    [NoEffect] NPC = 0,
    [RefersTo(typeof(MonsterConfig))] MONSTER = 1,
    [RefersTo(typeof(DestructConfig))] DESTRUCTIBLE = 2,
    [RefersTo(typeof(SceneRegionConfig))] REGION = 3,
    [NoEffect] BOX = 4,
    [RefersTo(typeof(UnitCreaterConfig))] SummonPoint = 5,
    SkillFreeMonster = 6,
}

public enum Sex
{
    Man = 0,
    Woman = 1,
}

public enum RUNE_TYPE
{
    AttrNone = 1,
    AttrLight = 2,
    AttrIce = 3,
    AttrFire = 4,
    AttrDark = 5,
}

public enum BATTLEITEM_MAINTYPE
{
    Medicine = 6,
    RebornCoin = 12,
    Rss = 13,
}

public enum PRELOAD_RES_TYPE
{
    Effect = 0,
    Model = 1,
    Ani = 2,
    Audio = 3,
    Sprite = 4,
}
