namespace Frameward.Game.Battle.Skills.Projectiles;

public partial class SkillActionTrajectory : SkillAction
{
}

public partial class SkillActionTrajectoryData : ISkillActionData
{
}
