using Frameward.Game.Config;
using Frameward.Game.Config.Database;
using Frameward.Game.Shell.Resources;
using Frameward.Game.SkillFiles.CombatElements;
using Frameward.Game.SkillFiles.DisplayElements;
using Frameward.Game.SkillFiles.InputElements;
using Newtonsoft.Json;

namespace Frameward.Game.SkillFiles;

/// <summary>Something that a skill action does from one frame to another. In JSON, <see cref="type"/> tells which record it is.</summary>
/// <remarks>Each member of <see cref="SkillActionElementType"/> has its record here; new ones come last, since their places are stored.</remarks>
[Variants(
    typeof(SkillActionAdsorbItem), typeof(SkillActionAnimation2DItem), typeof(SkillActionAnimationItem), typeof(SkillActionAttackBoxItem),
    typeof(SkillActionAudioItem), typeof(SkillActionAvatarItem), typeof(SkillActionAvatarScaleItem), typeof(SkillActionBreakFreerItem),
    typeof(SkillActionBreakHurtItem), typeof(SkillActionBuffItem), typeof(SkillActionChangeDirItem), typeof(SkillActionComboItem),
    typeof(SkillActionElementItem), typeof(SkillActionDirJoystickItem), typeof(SkillActionEffectItem), typeof(SkillActionFrameBreakItem),
    typeof(SkillActionFrameGrabItem), typeof(SkillActionHurtBoxItem), typeof(SkillActionImgAniItem), typeof(SkillActionJoystickItem),
    typeof(SkillActionPandoraItem), typeof(SkillActionPropModifyItem), typeof(SkillActionScreenEffectItem), typeof(SkillActionScreenShakeItem),
    typeof(SkillActionShaderEffectItem), typeof(SkillActionShowHideItem), typeof(SkillActionSummonItem), typeof(SkillActionTrackItem),
    typeof(SkillActionTrajectoryItem), typeof(SkillActionWarnItem), typeof(SkillActionUIAlphaItem),
    JsonOnly = [typeof(SkillCounterItem), typeof(SkillHaloBoxItem)])]
public abstract class ISkillActionElement
{
    public int limitCount { get; } // stored, but no file can change it
    public SkillActionElementType type;
    [JsonProperty(NullValueHandling = NullValueHandling.Include)]
    [RequiredValue(WhenRecord = typeof(SkillActionAnimationItem))]
    [RequiredValue(WhenRecord = typeof(SkillActionShaderEffectItem))]
    [RefersTo(typeof(Prefab), ResourceDefine.EFFECT, WhenRecord = typeof(SkillActionTrajectoryItem))]
    [RefersTo(typeof(AnimationClip), ResourceDefine.ANI + "/{clipPath}", WhenRecord = typeof(SkillActionAnimationItem))]
    [RefersTo(typeof(Prefab), "Models2D", WhenRecord = typeof(SkillActionAnimation2DItem))]
    [RefersTo(typeof(ShaderEffectProfile), ResourceDefine.SHADER_EFFECT_PROFILE, WhenRecord = typeof(SkillActionShaderEffectItem))]
    public string? res; // meaning by kind; null is a value, not the default
    public int startFrame;
    public int endFrame; // still part of it
    public bool isPreview = true; // for editors, as canMultiLayer and isDoActionLayer
    public bool canMultiLayer;
    [RequiredValue] public int layer = -1; // bits; it starts only when it shares one with the play layer
    public bool isDoActionLayer;

    protected ISkillActionElement() { }

    protected ISkillActionElement(SkillActionElementType type, string? res, bool canMultiLayer = true, int limitCount = 0)
    {
        this.type = type;
        this.res = res;
        this.canMultiLayer = canMultiLayer;
        this.limitCount = limitCount;
        endFrame = 1;
    }
}

/// <summary>An element of a kind that the game does not know. It does nothing.</summary>
public sealed class SkillActionElementItem : ISkillActionElement;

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
