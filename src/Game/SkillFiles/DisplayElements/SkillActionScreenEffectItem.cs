namespace Frameward.Game.SkillFiles.DisplayElements;

public partial class SkillActionScreenEffectItem : ISkillActionElement
{
}

public enum SCREEN_EFFECT_TYPE
{
    None = 0,
    Fixoffset = 1,
    BlackScene = 2,
    CameraParamModify = 3,
    TargetOffset = 4,
    TargetPosition = 5,
    TargetMatter = 6,
}

public enum CAMERA_FOLLOW_MATTER_TYPE
{
    None = 0,
    Monster = 1,
    Destructable = 2,
}
