namespace Frameward.Game.Battle.Skills.Elements;

public partial class SkillActionFrameBreak : SkillAction<SkillActionFrameBreakData>
{
}

public partial class SkillActionFrameBreakData : ISkillActionData
{
    // UNBUILT
    public SkillActionFrameBreakData(SkillActionFrameBreakItem item)
    {
    }
}
