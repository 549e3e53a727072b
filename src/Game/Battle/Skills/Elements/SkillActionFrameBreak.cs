namespace Frameward.Game.Battle.Skills.Elements;

public partial class SkillActionFrameBreak : SkillAction
{
}

public partial class SkillActionFrameBreakData : ISkillActionData
{
}
