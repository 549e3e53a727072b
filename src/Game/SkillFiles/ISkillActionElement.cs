namespace Frameward.Game.SkillFiles;

public abstract partial class ISkillActionElement
{
}

public partial class SkillActionElementItem : ISkillActionElement
{
}

public enum SkillActionElementType
{
    Animation = 1,
    Effect = 2,
    Audio = 3,
    AttackBox = 4,
    HurtBox = 5,
    Trajectory = 6,
    ScreenShake = 7,
    Buff = 8,
    FrameGrab = 9,
    Combo = 10,
    PropModify = 11,
    FrameBreak = 12,
    Summon = 13,
    AvatarChange = 14,
    Adsorb = 15,
    ScreenEffect = 16,
    Joystick = 17,
    ShowHide = 18,
    SkillImgAnimation = 19,
    Warn = 20,
    DirJoystick = 21,
    AvatarScale = 22,
    ShaderEffect = 23,
    BreakHurt = 24,
    BreakFreer = 25,
    Pandora = 26,
    ChangeDir = 27,
    Animation2D = 28,
    Track = 29,
    UIAlpha = 30,
    Counter = 31,
    HaloBox = 32,
}
