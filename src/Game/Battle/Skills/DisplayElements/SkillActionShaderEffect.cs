namespace Frameward.Game.Battle.Skills.DisplayElements;

public partial class SkillActionShaderEffect : SkillAction
{
}

public partial class SkillActionShaderEffectData : ISkillActionData
{
}
