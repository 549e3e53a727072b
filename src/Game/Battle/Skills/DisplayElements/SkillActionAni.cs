namespace Frameward.Game.Battle.Skills.DisplayElements;

public partial class SkillActionAni : SkillAction<SkillActionAniData>
{
}

public partial class SkillActionAniData : ISkillActionData
{
    // UNBUILT
    public SkillActionAniData(SkillActionAnimationItem item)
    {
    }
}
