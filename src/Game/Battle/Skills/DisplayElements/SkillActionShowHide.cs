namespace Frameward.Game.Battle.Skills.DisplayElements;

public partial class SkillActionShowHide : SkillAction
{
}

public partial class SkillActionShowHideData : ISkillActionData
{
}
