using Frameward.Game.Config;

namespace Frameward.Game.SkillFiles.DisplayElements;

/// <summary>Plays an animation clip on the caster. <c>res</c> is the name of the clip.</summary>
public sealed class SkillActionAnimationItem() : ISkillActionElement(SkillActionElementType.Animation, "")
{
    public string? clipPath = ""; // folder of the clip
    [Factor] public float speed = 1;
    public bool isLoop;
    public bool isSmooth; // not used
    public int clipStart; // not used
    public int clipEnd; // not used
    [Factor] public Dictionary<int, float> speedModify = []; // playback speeds by the frame from which they apply
}
