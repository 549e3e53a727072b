using Frameward.Game.Config;

namespace Frameward.Game.SkillFiles.DisplayElements;

/// <summary>Plays a clip on the caster. <c>res</c> is its name.</summary>
public sealed class SkillActionAnimationItem() : ISkillActionElement(SkillActionElementType.Animation, "")
{
    public string? clipPath = ""; // its folder
    [Factor] public float speed = 1;
    public bool isLoop;
    public bool isSmooth; // not used
    public int clipStart; // not used
    public int clipEnd; // not used
    [Factor] public Dictionary<int, float> speedModify = []; // speeds that begin at a frame
}
