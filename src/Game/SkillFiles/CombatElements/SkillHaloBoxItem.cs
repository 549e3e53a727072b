namespace Frameward.Game.SkillFiles.CombatElements;

public partial class SkillHaloBoxItem : ISkillActionElement
{
}

public partial class HaloEventItem
{
}

public partial class ActionItem
{
}

public enum CounterActionType
{
    PANDORA = 0,
    MARK = 1,
    BUFF = 2,
}

public enum HaloFilterTargetType
{
    FRIENDS = 0,
    ENEMYS = 1,
    HERO = 2,
}

public enum HaloEffectiveTargetType
{
    SELF = 0,
    FILTERS = 1,
    ALL = 2,
}
