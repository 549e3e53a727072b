namespace Frameward.Game.Battle.Skills.Elements;

public partial class SkillActionPandora : SkillAction
{
}

public partial class SkillActionPandoraData : ISkillActionData
{
}
