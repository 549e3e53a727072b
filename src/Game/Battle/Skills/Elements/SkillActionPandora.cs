namespace Frameward.Game.Battle.Skills.Elements;

public partial class SkillActionPandora : SkillAction<SkillActionPandoraData>
{
}

public partial class SkillActionPandoraData : ISkillActionData
{
    // UNBUILT
    public SkillActionPandoraData(SkillActionPandoraItem item)
    {
    }
}
