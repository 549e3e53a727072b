namespace Frameward.Game.Battle.Skills.Elements;

public partial class SkillActionBreakHurtData : ISkillActionData
{
}
