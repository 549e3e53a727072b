namespace Frameward.Game.SkillFiles.InputElements;

/// <summary>If the skill is interrupted in these frames, the skills of the units that it has summoned are interrupted too.</summary>
public sealed class SkillActionBreakFreerItem() : ISkillActionElement(SkillActionElementType.BreakFreer, "");
