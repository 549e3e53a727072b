namespace Frameward.Game.Battle.Skills;

public partial class AttackInfo
{
}

public static partial class AttackInfoFactory
{
}

public enum HIT_SOURCE
{
    None = 0,
    ActorSkill = 1,
    Trajectory = 2,
    Region = 3,
    Buff = 4,
}
