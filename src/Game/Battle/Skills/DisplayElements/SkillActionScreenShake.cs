namespace Frameward.Game.Battle.Skills.DisplayElements;

public partial class SkillActionScreenShake : SkillAction
{
}

public partial class SkillActionScreenShakeData : ISkillActionData
{
}

public enum ScreenShakeType
{
    SHAKE_FRAME = 0,
    SHAKE_CLIP = 1,
}
