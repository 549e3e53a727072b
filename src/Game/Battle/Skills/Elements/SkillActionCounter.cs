namespace Frameward.Game.Battle.Skills.Elements;

public partial class SkillActionCounter : SkillAction<SkillCounterData>
{
}

public partial class SkillCounterData : ISkillActionData
{
    // UNBUILT
    public SkillCounterData(SkillCounterItem item)
    {
    }
}
