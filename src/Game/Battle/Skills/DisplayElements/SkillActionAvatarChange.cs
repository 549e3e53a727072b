namespace Frameward.Game.Battle.Skills.DisplayElements;

public partial class SkillActionAvatarChange : SkillAction<SkillActionAvatarData>
{
}

public partial class SkillActionAvatarData : ISkillActionData
{
    // UNBUILT
    public SkillActionAvatarData(SkillActionAvatarItem item)
    {
    }
}
