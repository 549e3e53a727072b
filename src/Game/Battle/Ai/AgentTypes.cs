namespace Frameward.Game.Battle.Ai;

/// <summary>
/// Marks an agent action that runs for several logic steps. Behaviour trees must wait for it to finish, because the next action would replace it.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class LongRunningAttribute : Attribute;

// Enum types that behaviour trees can use.

public enum TreeStatus
{
    Invalid = 0,
    Success = 1,
    Failure = 2,
    Running = 3,
}

public enum TargetType
{
    Enemy = 0,
    Self = 1,
}

public enum ActorAttribute
{
    None = 0,
    Hp = 1,
    HpReal = 2,
}

public enum SearchTargetType
{
    None = 0,
    Nearest = 1,
    LowHp = 2,
    HighHp = 3,
    Hurt = 4,
    Follow = 5,
    SpecialBuff = 6,
    EnemyBoss = 7,
    EnemyElite = 8,
    EnemyNormal = 9,
    BuffTarget = 10,
}

public enum FollowType
{
    Normal = 0,
}

public enum Boundary
{
    Forward = 1,
    Back = 2,
    Top = 3,
    Bottom = 4,
}

public enum IdleType
{
    BattleIdle1 = 1,
    BattleIdle2 = 2,
}
