using Frameward.Game.Config;

namespace Frameward.Game.SkillFiles.DisplayElements;

/// <summary>Plays an animation clip on the caster. <c>res</c> is the name of the clip.</summary>
public sealed class SkillActionAnimationItem() : ISkillActionElement(SkillActionElementType.Animation, "")
{
    /// <summary>
    /// The animation set that contains the clip, such as humanoid. Required for monsters. For heroes, leave it empty to use the animations of their job.
    /// </summary>
    public string? clipPath = "";
    /// <summary>The playback speed.</summary>
    [Factor]
    public float speed = 1;
    public bool isLoop;
    public bool isSmooth; // not used
    public int clipStart; // not used
    public int clipEnd; // not used
    /// <summary>Playback speed changes, keyed by frame. For example, <c>{ "13": 1 }</c> plays at normal speed from frame 13 onwards.</summary>
    [Factor]
    public Dictionary<int, float> speedModify = [];
}
