namespace Frameward.Game.Battle.Skills.Elements;

public partial class SkillActionHalo : SkillAction
{
}

public partial class SkillActionHaloData : ISkillActionData
{
}
