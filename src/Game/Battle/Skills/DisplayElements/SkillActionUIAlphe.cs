namespace Frameward.Game.Battle.Skills.DisplayElements;

public partial class SkillActionUIAlphe : SkillAction
{
}

public partial class SkillActionUIAlphaData : ISkillActionData
{
}
