namespace Frameward.Game.SkillFiles.DisplayElements;

/// <summary>Shows an animated 2D figure on the screen. <c>res</c> is its path below "Models2D/".</summary>
public sealed class SkillActionAnimation2DItem() : ISkillActionElement(SkillActionElementType.Animation2D, "")
{
    public float speed = 1;
    public bool isMirror; // mirrored when the caster faces left
    public float[] pos = [0, 0];
    public float[] rotate = [0, 0, 0]; // in degrees
    public float[] scale = [100, 100];
}
