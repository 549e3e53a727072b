namespace Frameward.Game.Config.Tables.Skills;

/// <summary>The skill slots of a hero.</summary>
public enum SKILL_SLOT
{
    Normal = 0,
    Slot1 = 1,
    Slot2 = 2,
    Slot3 = 3,
    Slot4 = 4,
    Slot5 = 5,
    Slot6 = 6,
    Slot7 = 7,
    Slot8 = 8,
    Slot9 = 9,
    Slot10 = 10,
    Slot11 = 11,
    Slot12 = 12,
    ZhuanZhi = 30,
    JueXing1 = 31,
    JueXing2 = 32,
    Buff1 = 40,
    Buff2 = 41,
    Buff3 = 42,
    TeChang1 = 50,
    TeChang2 = 51,
    TeChang3 = 52,
    TeChang4 = 53,
    TeChang5 = 54,
    TeChang6 = 55,
    TeChang7 = 56,
    TeChang8 = 57,
    TeChang9 = 58,
    TeChang10 = 59,
    Dodge = 80,
}

public enum SKILL_TYPE
{
    Active = 1,
    Passive = 2,
    Buff = 3,
}

public enum SKILL_CATEGORY
{
    None = 0,
    Normal = 1,
    Common = 2,
}

public enum SKILL_FREE_PRE_CONDITION
{
    Idle = 1,
    Walk = 2,
    Run = 3,
    BeHurt = 4,
    Dead = 5,
    Birth = 6,
    Jump = 7,
    Lying_Crouch = 8,
    Air = 9,
    Float = 10,
}

public enum SKILL_WALK_MODE
{
    NoWalk = 0,
    CanWalk = 1,
    /// <summary>The caster cannot walk. If the caster is moving, a backwards jump of the skill goes in this direction.</summary>
    NoWalkButUseDir = 2,
}

public enum SKILL_TARGET_TYPE
{
    None = 0,
    Own = 1,
    Enemy = 2,
}

public enum SKILL_BREAK_CONDITION
{
    None = 0,
    Move = 1,
    NormalControlled = 2,
    BuffControlled = 3,
    ButtonUp = 4,
    ManualBreak = 5,
    SingingCanBreakByOtherSkill = 6,
}

public enum SkillFeatureType
{
    Normal = 0,
    GuiXiSkill = 1,
}
