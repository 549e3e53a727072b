namespace Frameward.Game.Config.Tables.Progression;

/// <summary>The slots for equipment.</summary>
public enum EquipType
{
    Head = 0,
    Shoulder = 1,
    Coat = 2,
    Trousers = 3,
    Shoe = 4,
    Weapon = 5,
    Wing = 6,
    Necklace = 7,
    Bracelet = 8,
    Secret = 9,
    Stone = 10,
    Pyx = 11,
}

/// <summary>The kinds of equipment that score and refine alike.</summary>
public enum EquipPositionType
{
    Weapon = 1,
    Armor = 2,
    Ornament = 3,
    Support = 4,
}

/// <summary>The kinds of equipment that a job can be proficient in.</summary>
public enum EQUIP_PROFICIENT_LEVEL
{
    Weapon = 1,
    Armor = 2,
    Jewelry = 3,
}

/// <summary>The equipment attributes that a peak level strengthens.</summary>
public enum PeakLevelSpecialEquipAttrType
{
    Upgrade = 1,
    GrowthFix = 2,
    GrowthRandom = 3,
}

/// <summary>Where the clips of a fashion shape lie: with the hero, or with the shape.</summary>
public enum FashionShapeAnimePathType
{
    HeroPath = 0,
    ModelPath = 1,
}

/// <summary>What a random effect does.</summary>
public enum EquipRandType
{
    Pandora = 1,
    AddSkillLevel = 2,
    ChangeSkill = 3,
    Attr = 4,
    HolyAttr = 5,
    MainPetSkillAdd = 6,
    EquipGrowthAttrEnhance = 7,
}

/// <summary>What an affix does with its two values.</summary>
public enum MysteryRandType
{
    AddSkillLevel = 1,
    AttrPercent = 2,
    Pandora = 4,
    ChangePassiveSkill = 7,
    AddPassiveSkillLevel = 8,
    AttrPermille = 10,
    UnitPandora = 12,
}

/// <summary>The soul partners.</summary>
public enum SoulPartnerType
{
    Role = 1,
    Kairen = 2,
    Holvane = 3,
    Mirel = 4,
    Selvara = 5,
}

/// <summary>How far a soul link has come.</summary>
public enum SoulLinkLockState
{
    Lock = 1,
    Unlock = 2,
    Active = 3,
}
