namespace Frameward.Game.Battle.Skills.DisplayElements;

public partial class SkillActionAvatarChange : SkillAction
{
}

public partial class SkillActionAvatarData : ISkillActionData
{
}
