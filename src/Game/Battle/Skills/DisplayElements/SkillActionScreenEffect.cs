namespace Frameward.Game.Battle.Skills.DisplayElements;

public partial class SkillActionScreenEffect : SkillAction<SkillActionScreenEffectData>
{
}

public partial class SkillActionScreenEffectData : ISkillActionData
{
    // UNBUILT
    public SkillActionScreenEffectData(SkillActionScreenEffectItem item)
    {
    }
}
