namespace Frameward.Game.Battle.Skills.Elements;

public partial class SkillActionBreakFreer : SkillAction<SkillActionBreakFreerData>
{
}

public partial class SkillActionBreakFreerData : ISkillActionData
{
    // UNBUILT
    public SkillActionBreakFreerData(SkillActionBreakFreerItem item)
    {
    }
}
