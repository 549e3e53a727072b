namespace Frameward.Game.Battle.Skills.Elements;

public partial class SkillActionBreakFreer : SkillAction
{
}

public partial class SkillActionBreakFreerData : ISkillActionData
{
}
