namespace Frameward.Game.Battle.Skills.Projectiles;

public partial class SkillActionTrajectory : SkillAction<SkillActionTrajectoryData>
{
}

public partial class SkillActionTrajectoryData : ISkillActionData
{
    // UNBUILT
    public SkillActionTrajectoryData(SkillActionTrajectoryItem item)
    {
    }
}
