namespace Frameward.Game.Battle.Attributes;

public enum HP_CHANGE_TYPE
{
    /// <summary>The game rules set the HP, for example when a unit is revived or reset for a new round.</summary>
    Mechanism = 0,
    Battle = 1,
}

public enum ATTACKRESULT_TYPE
{
    /// <summary>The hit has no damage result, for example because its effect deals no damage.</summary>
    None = 0,
    Miss = 1,
    Normal = 2,
    Critical = 3,
    /// <summary>The target is hit but takes no damage, because it is invulnerable or a buff absorbs the hit.</summary>
    Avoid = 4,
}
