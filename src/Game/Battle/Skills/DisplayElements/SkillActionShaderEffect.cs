namespace Frameward.Game.Battle.Skills.DisplayElements;

public partial class SkillActionShaderEffect : SkillAction<SkillActionShaderEffectData>
{
}

public partial class SkillActionShaderEffectData : ISkillActionData
{
    // UNBUILT
    public SkillActionShaderEffectData(SkillActionShaderEffectItem item)
    {
    }
}
