using Frameward.Game.Config;

namespace Frameward.Game.SkillFiles;

/// <summary>A camera shake that is caused by a hit.</summary>
public sealed class ShakeData
{
    [Seconds] public float duration;
    public float xOffset; // amplitude in metres
    public float yOffset;
    public int vibrato; // movements per second
    public int randomness; // maximum random change of the direction, in degrees
    public bool snapping; // not used
    public bool fadeOut = true;
    public int priority; // only the running shake with the highest priority is visible
    public string? clip = ""; // for SHAKE_CLIP: animation clip of the camera
    public ShakeType op;
}

public enum ShakeType
{
    SHAKE_FRAME = 0,
    SHAKE_CLIP = 1,
}
