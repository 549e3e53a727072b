namespace Frameward.Game.Battle.Skills.DisplayElements;

public partial class SkillActionScreenEffect : SkillAction
{
}

public partial class SkillActionScreenEffectData : ISkillActionData
{
}
