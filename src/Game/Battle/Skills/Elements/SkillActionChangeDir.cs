namespace Frameward.Game.Battle.Skills.Elements;

public partial class SkillActionChangeDir : SkillAction
{
}

public partial class SkillActionChangeDirData : ISkillActionData
{
}

public enum SkillActionFaceDirection
{
    Left = -1,
    Right = 1,
    Different = 2,
    LookTagPos = 3,
}
