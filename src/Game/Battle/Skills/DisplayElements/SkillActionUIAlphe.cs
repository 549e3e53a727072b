namespace Frameward.Game.Battle.Skills.DisplayElements;

public partial class SkillActionUIAlphe : SkillAction<SkillActionUIAlphaData>
{
}

public partial class SkillActionUIAlphaData : ISkillActionData
{
    // UNBUILT
    public SkillActionUIAlphaData(SkillActionUIAlphaItem item)
    {
    }
}
