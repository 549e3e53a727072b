namespace Frameward.Game.Battle.Skills.Timeline;

public abstract partial class SkillAction
{
}
