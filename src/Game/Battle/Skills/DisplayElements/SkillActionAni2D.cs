namespace Frameward.Game.Battle.Skills.DisplayElements;

public partial class SkillActionAni2D : SkillAction<SkillActionAni2DData>
{
}

public partial class SkillActionAni2DData : ISkillActionData
{
    // UNBUILT
    public SkillActionAni2DData(SkillActionAnimation2DItem item)
    {
    }
}
