namespace Frameward.Game.SkillFiles;

public partial class ActionBoxItem
{
}

public partial class AttackActionBoxItem : ActionBoxItem
{
}

public partial class HurtActionBox : ActionBoxItem
{
}

public partial class TrajectoryAttackBox : ActionBoxItem
{
}

public enum AttackBoxTargetType
{
    All = 0,
    Hero = 1,
    ExcludeHero = 2,
    TagList = 3,
}

public enum BattleUnitSortType
{
    None = 0,
    PlaneDistanceNearToFar = 1,
    PlaneDistanceFarToNear = 2,
    DistanceNearToFar = 3,
    DistanceFarToNear = 4,
    HpLowToHigh = 5,
    HpHighToLow = 6,
}
