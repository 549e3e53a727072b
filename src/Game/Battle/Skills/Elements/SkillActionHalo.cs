namespace Frameward.Game.Battle.Skills.Elements;

public partial class SkillActionHalo : SkillAction<SkillActionHaloData>
{
}

public partial class SkillActionHaloData : ISkillActionData
{
    // UNBUILT
    public SkillActionHaloData(SkillHaloBoxItem item)
    {
    }
}
