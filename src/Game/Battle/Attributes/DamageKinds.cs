/*
 * Gives battle code fixed numbers for damage types, elements, HP changes and attack results; 0 is
 * None or, for HP changes, Mechanism.
 */
namespace Frameward.Game.Battle.Attributes;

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

public enum HP_CHANGE_TYPE
{
    Mechanism = 0,
    Battle = 1,
}

public enum ATTACKRESULT_TYPE
{
    None = 0,
    Miss = 1,
    Normal = 2,
    Critical = 3,
    Avoid = 4,
}
