namespace Frameward.Game.Battle.Skills.DisplayElements;

public partial class SkillActionWarn : SkillAction<SkillActionWarnData>
{
}

public partial class SkillActionWarnData : ISkillActionData
{
    // UNBUILT
    public SkillActionWarnData(SkillActionWarnItem item)
    {
    }
}
