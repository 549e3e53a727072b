namespace Frameward.Game.Battle.Skills.DisplayElements;

public partial class SkillActionAvatarScale : SkillAction<SkillActionAvatarScaleData>
{
}

public partial class SkillActionAvatarScaleData : ISkillActionData
{
    // UNBUILT
    public SkillActionAvatarScaleData(SkillActionAvatarScaleItem item)
    {
    }
}
