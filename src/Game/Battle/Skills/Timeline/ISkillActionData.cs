namespace Frameward.Game.Battle.Skills.Timeline;

public partial class ISkillActionData
{
}
