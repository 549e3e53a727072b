using Frameward.Game.Config.Database;

namespace Frameward.Game.SkillFiles.DisplayElements;

/// <summary>Scales the caster frame by frame.</summary>
public sealed class SkillActionAvatarScaleItem() : ISkillActionElement(SkillActionElementType.AvatarScale, "")
{
    [MinCount(0)] public float[] scales = [0, 0]; // one factor per frame, starting at startFrame; 0 = no change
    public bool isResetWhenEnd = true;
    public bool isRealValue = true; // relative to the scale at the start of the element; otherwise, the factor is the new scale
}
