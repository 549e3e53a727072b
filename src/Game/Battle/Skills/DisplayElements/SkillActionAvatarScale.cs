namespace Frameward.Game.Battle.Skills.DisplayElements;

public partial class SkillActionAvatarScale : SkillAction
{
}

public partial class SkillActionAvatarScaleData : ISkillActionData
{
}
