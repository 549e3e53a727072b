using Frameward.Game.Config.Database;

namespace Frameward.Game.SkillFiles.DisplayElements;

/// <summary>Makes the caster larger or smaller, frame by frame.</summary>
public sealed class SkillActionAvatarScaleItem() : ISkillActionElement(SkillActionElementType.AvatarScale, "")
{
    [MinCount(0)] public float[] scales = [0, 0]; // one for each frame from startFrame on; 0 = stays as it is
    public bool isResetWhenEnd = true;
    public bool isRealValue = true; // times the size at the start; else times the natural size
}
