namespace Frameward.Game.Config.Tables.Progression;

/// <summary>The equipment slots.</summary>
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

/// <summary>Equipment categories. The category of an item determines its gear score and refining bonuses.</summary>
public enum EquipPositionType
{
    Weapon = 1,
    Armor = 2,
    Ornament = 3,
    Support = 4,
}

/// <summary>The types of equipment in EquipProficientConfig, of which only Armor has an effect.</summary>
public enum EQUIP_PROFICIENT_LEVEL
{
    Weapon = 1,
    Armor = 2,
    Jewelry = 3,
}

/// <summary>The groups of equipment attributes that the player's peak level can increase. The peak level is separate from the hero's normal level.</summary>
public enum PeakLevelSpecialEquipAttrType
{
    Upgrade = 1,
    GrowthFix = 2,
    GrowthRandom = 3,
}

/// <summary>Where the idle animation of a cosmetic set is stored: in the hero's animation folder or in <c>modelAni</c>.</summary>
public enum FashionShapeAnimePathType
{
    HeroPath = 0,
    ModelPath = 1,
}

/// <summary>The types of bonus effects.</summary>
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

/// <summary>How an affix uses its two values.</summary>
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

/// <summary>The state of a soul link.</summary>
public enum SoulLinkLockState
{
    Lock = 1,
    Unlock = 2,
    Active = 3,
}
