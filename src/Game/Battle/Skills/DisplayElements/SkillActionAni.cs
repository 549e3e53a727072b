namespace Frameward.Game.Battle.Skills.DisplayElements;

public partial class SkillActionAni : SkillAction
{
}

public partial class SkillActionAniData : ISkillActionData
{
}
