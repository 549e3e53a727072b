namespace Frameward.Game.Battle.Skills.DisplayElements;

public partial class SkillActionImgAni : SkillAction
{
}

public partial class SkillActionImgAniData : ISkillActionData
{
}
