namespace Frameward.Game.Battle.Ai;

/// <summary>
/// Marks an agent action that takes several logic steps. In a behaviour tree, the action must be followed by a "wait" node, or the next action starts
/// immediately.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class LongRunningAttribute : Attribute;

// Enum types that behaviour trees can use.

public enum TreeStatus
{
    /// <summary>Unused.</summary>
    Invalid = 0,
    Success = 1,
    Failure = 2,
    Running = 3,
}

/// <summary>Selects the agent's own unit or its current target. In Condition_GetMonsterNum, selects the unit's own team or the enemy team.</summary>
public enum TargetType
{
    Enemy = 0,
    Self = 1,
}

/// <summary>The value that Condition_CheckAttr returns: HP as a percentage (Hp), HP as an absolute value (HpReal), or always -1 (None).</summary>
public enum ActorAttribute
{
    None = 0,
    Hp = 1,
    HpReal = 2,
}

/// <summary>How an agent selects its target.</summary>
public enum SearchTargetType
{
    /// <summary>A random enemy.</summary>
    None = 0,
    Nearest = 1,
    LowHp = 2,
    HighHp = 3,
    /// <summary>The attacker with the given threat rank, where 1 is the lowest threat.</summary>
    Hurt = 4,
    /// <summary>The current target of the actor that the unit follows.</summary>
    Follow = 5,
    /// <summary>An enemy with a given buff that was applied by the unit's master, or by the unit itself if it has no master.</summary>
    SpecialBuff = 6,
    EnemyBoss = 7,
    EnemyElite = 8,
    EnemyNormal = 9,
    /// <summary>An enemy that has a given buff from any caster.</summary>
    BuffTarget = 10,
}

/// <summary>Has no effect, because Action_SetFollow ignores it.</summary>
public enum FollowType
{
    Normal = 0,
}

public enum Boundary
{
    /// <summary>The left or right edge of the navigation grid, whichever the unit faces.</summary>
    Forward = 1,
    /// <summary>The left or right edge of the navigation grid, whichever is behind the unit.</summary>
    Back = 2,
    Top = 3,
    Bottom = 4,
}

/// <summary>The idle animation that Action_KeepStill plays. All other values select the default animation.</summary>
public enum IdleType
{
    BattleIdle1 = 1,
    BattleIdle2 = 2,
}
