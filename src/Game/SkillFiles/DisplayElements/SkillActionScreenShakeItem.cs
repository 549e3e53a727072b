namespace Frameward.Game.SkillFiles.DisplayElements;

/// <summary>Shakes the camera for the duration of the element, or plays a camera animation clip.</summary>
public sealed class SkillActionScreenShakeItem() : ISkillActionElement(SkillActionElementType.ScreenShake, "ScreenShake")
{
    public float xOffset; // amplitude in metres
    public float yOffset;
    public int vibrato = 10; // movements per second
    public int randomness = 90; // maximum random change of the direction, in degrees
    public bool snapping; // not used
    public bool fadeOut = true;
    public int priority; // only the running shake with the highest priority is visible
    public string? clip; // for SHAKE_CLIP: camera animation clip
    public ShakeType op;
}
