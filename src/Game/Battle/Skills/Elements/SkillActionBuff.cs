namespace Frameward.Game.Battle.Skills.Elements;

public partial class SkillActionBuff : SkillAction
{
}

public partial class SkillActionBuffData : ISkillActionData
{
}
