namespace Frameward.Game.Battle.Skills.DisplayElements;

public partial class SkillActionAni2D : SkillAction
{
}

public partial class SkillActionAni2DData : ISkillActionData
{
}
