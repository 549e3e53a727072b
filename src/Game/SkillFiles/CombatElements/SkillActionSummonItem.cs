namespace Frameward.Game.SkillFiles.CombatElements;

public partial class SkillActionSummonItem : ISkillActionElement
{
}

public partial class SkillSummonData
{
}

public enum SkillSummonType
{
    NPC = 0,
    MONSTER = 1,
    DESTRUCTIBLE = 2,
    REGION = 3,
    BOX = 4,
    SummonPoint = 5,
    SkillFreeMonster = 6,
}

public enum SkillSummonOffsetType
{
    ActorDir = 1,
    ScenePos = 2,
    TargetPos = 3,
    LocatePos = 4,
    JoyAppointPos = 5,
}

public enum SkillSummonDirection
{
    Right = 0,
    Left = 1,
}
