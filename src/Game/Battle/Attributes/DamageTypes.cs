namespace Frameward.Game.Battle.Attributes;

public enum HP_CHANGE_TYPE
{
    /// <summary>An HP change caused by the game rules, for example when a unit is revived or reset for a new round.</summary>
    Mechanism = 0,
    Battle = 1,
}

public enum ATTACKRESULT_TYPE
{
    /// <summary>No damage was calculated, for example because the hit's effect deals no damage.</summary>
    None = 0,
    Miss = 1,
    Normal = 2,
    Critical = 3,
    /// <summary>The target is hit but takes no damage, because it is invulnerable or a buff absorbs the hit.</summary>
    Avoid = 4,
}
