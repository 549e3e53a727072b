namespace Frameward.Game.Battle.Skills.DisplayElements;

public partial class SkillActionWarn : SkillAction
{
}

public partial class SkillActionWarnData : ISkillActionData
{
}
