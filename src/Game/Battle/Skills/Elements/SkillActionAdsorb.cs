namespace Frameward.Game.Battle.Skills.Elements;

public partial class SkillActionAdsorb : SkillAction
{
}

public partial class SkillActionAdsorbData : ISkillActionData
{
}
