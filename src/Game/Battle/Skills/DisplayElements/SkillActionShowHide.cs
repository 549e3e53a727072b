namespace Frameward.Game.Battle.Skills.DisplayElements;

public partial class SkillActionShowHide : SkillAction<SkillActionShowHideData>
{
}

public partial class SkillActionShowHideData : ISkillActionData
{
    // UNBUILT
    public SkillActionShowHideData(SkillActionShowHideItem item)
    {
    }
}
