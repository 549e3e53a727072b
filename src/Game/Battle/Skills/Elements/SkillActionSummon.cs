namespace Frameward.Game.Battle.Skills.Elements;

public partial class SkillActionSummon : SkillAction<SkillActionSummonData>
{
}

public partial class SkillActionSummonData : ISkillActionData
{
    // UNBUILT
    public SkillActionSummonData(SkillActionSummonItem item)
    {
    }
}

public partial class SkillActionSummonFrameData
{
}
