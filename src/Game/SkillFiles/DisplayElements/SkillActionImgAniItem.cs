/*
 * Holds the data of a timeline element that pairs an animation clip with a sprite, each referenced
 * by name.
 */
using Frameward.Game.Config;
using Frameward.Game.Shell.Resources;

namespace Frameward.Game.SkillFiles.DisplayElements;

/// <summary>Plays an animated image on the screen.</summary>
public sealed class SkillActionImgAniItem() : ISkillActionElement(SkillActionElementType.SkillImgAnimation, "SkillImgAnimation", canMultiLayer: false)
{
    /// <summary>
    /// Unlike in SkillActionAnimationItem, the clip is named here and not in res.
    /// </summary>
    [RefersTo(typeof(AnimationClip), ResourceDefine.ANI_SKILLIMG)] public string? aniClipName;
    [RefersTo(typeof(Sprite), ResourceDefine.UI_SKILLNAME_ICON)] public string? imgName;
}
