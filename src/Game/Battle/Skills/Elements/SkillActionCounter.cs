namespace Frameward.Game.Battle.Skills.Elements;

public partial class SkillActionCounter : SkillAction
{
}

public partial class SkillCounterData : ISkillActionData
{
}
