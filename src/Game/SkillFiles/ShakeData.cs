using Frameward.Game.Config;

namespace Frameward.Game.SkillFiles;

/// <summary>The shake of the camera that a hit causes.</summary>
public sealed class ShakeData
{
    [Seconds] public float duration;
    public float xOffset; // strength in world units
    public float yOffset;
    public int vibrato; // moves a second
    public int randomness; // degrees by which moves differ
    public bool snapping; // not used
    public bool fadeOut = true;
    public int priority; // a shake gives way only to one that is as important
    public string? clip = ""; // for SHAKE_CLIP: animation of the camera
    public ShakeType op;
}

public enum ShakeType
{
    SHAKE_FRAME = 0,
    SHAKE_CLIP = 1,
}
