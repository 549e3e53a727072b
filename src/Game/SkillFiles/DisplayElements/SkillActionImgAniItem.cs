namespace Frameward.Game.SkillFiles.DisplayElements;

/// <summary>Plays an animated picture on the interface.</summary>
public sealed class SkillActionImgAniItem() : ISkillActionElement(SkillActionElementType.SkillImgAnimation, "SkillImgAnimation", canMultiLayer: false)
{
    public string? aniClipName;
    public string? imgName;
}
