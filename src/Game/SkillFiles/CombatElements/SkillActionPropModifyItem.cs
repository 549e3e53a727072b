namespace Frameward.Game.SkillFiles.CombatElements;

public partial class SkillActionPropModifyItem : ISkillActionElement
{
}

public enum PropType
{
    JumpSpeed = 0,
    SprintSpeed = 1,
    JumpDistance = 2,
    SprintDistance = 3,
    ZDistance = 4,
    LocatePos = 5,
    SkillSummonLocatePos = 6,
    TagPos = 7,
}
