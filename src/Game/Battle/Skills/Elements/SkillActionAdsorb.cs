namespace Frameward.Game.Battle.Skills.Elements;

public partial class SkillActionAdsorb : SkillAction<SkillActionAdsorbData>
{
}

public partial class SkillActionAdsorbData : ISkillActionData
{
    // UNBUILT
    public SkillActionAdsorbData(SkillActionAdsorbItem item)
    {
    }
}
