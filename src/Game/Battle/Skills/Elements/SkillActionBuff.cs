namespace Frameward.Game.Battle.Skills.Elements;

public partial class SkillActionBuff : SkillAction<SkillActionBuffData>
{
}

public partial class SkillActionBuffData : ISkillActionData
{
    // UNBUILT
    public SkillActionBuffData(SkillActionBuffItem item)
    {
    }
}
