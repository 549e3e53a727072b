namespace Frameward.Game.Battle.Skills.DisplayElements;

public partial class SkillActionImgAni : SkillAction<SkillActionImgAniData>
{
}

public partial class SkillActionImgAniData : ISkillActionData
{
    // UNBUILT
    public SkillActionImgAniData(SkillActionImgAniItem item)
    {
    }
}
