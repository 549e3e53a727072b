namespace Frameward.Game.SkillFiles.DisplayElements;

/// <summary>Shakes the camera, for the length of the element or of the clip.</summary>
public sealed class SkillActionScreenShakeItem() : ISkillActionElement(SkillActionElementType.ScreenShake, "ScreenShake")
{
    public float xOffset; // strength in world units
    public float yOffset;
    public int vibrato = 10; // moves a second
    public int randomness = 90; // degrees by which moves differ
    public bool snapping; // not used
    public bool fadeOut = true;
    public int priority; // a shake gives way only to one that is as important
    public string? clip; // for SHAKE_CLIP: animation of the camera
    public ShakeType op;
}
