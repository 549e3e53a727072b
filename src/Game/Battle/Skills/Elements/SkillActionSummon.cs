namespace Frameward.Game.Battle.Skills.Elements;

public partial class SkillActionSummon : SkillAction
{
}

public partial class SkillActionSummonData : ISkillActionData
{
}

public partial class SkillActionSummonFrameData
{
}
