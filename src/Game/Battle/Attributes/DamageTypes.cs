namespace Frameward.Game.Battle.Attributes;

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
