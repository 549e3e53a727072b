using Frameward.Game.Config;
using Frameward.Game.Config.Database;
using Frameward.Game.Shell.Resources;
using Frameward.Game.SkillFiles.CombatElements;
using Frameward.Game.SkillFiles.DisplayElements;
using Frameward.Game.SkillFiles.InputElements;
using Newtonsoft.Json;

namespace Frameward.Game.SkillFiles;

/// <summary>Base class for the elements of a skill action file.</summary>
/// <remarks>
/// In JSON, <see cref="type"/> selects the derived class. Add new classes at the end of the list below, because binary files identify each class by its index.
/// </remarks>
[KnownTypes(
    typeof(SkillActionAdsorbItem), typeof(SkillActionAnimation2DItem), typeof(SkillActionAnimationItem), typeof(SkillActionAttackBoxItem),
    typeof(SkillActionAudioItem), typeof(SkillActionAvatarItem), typeof(SkillActionAvatarScaleItem), typeof(SkillActionBreakFreerItem),
    typeof(SkillActionBreakHurtItem), typeof(SkillActionBuffItem), typeof(SkillActionChangeDirItem), typeof(SkillActionComboItem),
    typeof(SkillActionElementItem), typeof(SkillActionDirJoystickItem), typeof(SkillActionEffectItem), typeof(SkillActionFrameBreakItem),
    typeof(SkillActionFrameGrabItem), typeof(SkillActionHurtBoxItem), typeof(SkillActionImgAniItem), typeof(SkillActionJoystickItem),
    typeof(SkillActionPandoraItem), typeof(SkillActionPropModifyItem), typeof(SkillActionScreenEffectItem), typeof(SkillActionScreenShakeItem),
    typeof(SkillActionShaderEffectItem), typeof(SkillActionShowHideItem), typeof(SkillActionSummonItem), typeof(SkillActionTrackItem),
    typeof(SkillActionTrajectoryItem), typeof(SkillActionWarnItem), typeof(SkillActionUIAlphaItem),
    JsonOnlyClasses = [typeof(SkillCounterItem), typeof(SkillHaloBoxItem)])]
public abstract class ISkillActionElement
{
    public int limitCount { get; } // written to files, but never read from them
    public SkillActionElementType type;
    [JsonProperty(NullValueHandling = NullValueHandling.Include)]
    [RequiredValue(WhenRecordType = typeof(SkillActionAnimationItem))]
    [RequiredValue(WhenRecordType = typeof(SkillActionShaderEffectItem))]
    [RefersTo(typeof(Prefab), ResourceDefine.EFFECT, WhenRecordType = typeof(SkillActionTrajectoryItem))]
    [RefersTo(typeof(AnimationClip), ResourceDefine.ANI + "/{clipPath}", WhenRecordType = typeof(SkillActionAnimationItem))]
    [RefersTo(typeof(Prefab), "Models2D", WhenRecordType = typeof(SkillActionAnimation2DItem))]
    [RefersTo(typeof(ShaderEffectProfile), ResourceDefine.SHADER_EFFECT_PROFILE, WhenRecordType = typeof(SkillActionShaderEffectItem))]
    public string? res; // the meaning depends on the type; null in a file overrides the default
    public int startFrame;
    public int endFrame; // last frame of the element
    public bool isPreview = true; // only for editors, like canMultiLayer and isDoActionLayer
    public bool canMultiLayer;
    [RequiredValue] public int layer = -1; // bit mask; the element starts only if it shares a bit with the active layer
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

/// <summary>An element whose type is unknown in this version of the game. It has no effect.</summary>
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
