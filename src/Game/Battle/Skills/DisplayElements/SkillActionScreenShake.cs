namespace Frameward.Game.Battle.Skills.DisplayElements;

public partial class SkillActionScreenShake : SkillAction<SkillActionScreenShakeData>
{
}

public partial class SkillActionScreenShakeData : ISkillActionData
{
    // UNBUILT
    public SkillActionScreenShakeData(SkillActionScreenShakeItem item)
    {
    }
}

public enum ScreenShakeType
{
    SHAKE_FRAME = 0,
    SHAKE_CLIP = 1,
}
