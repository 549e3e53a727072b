namespace Frameward.Game.SkillFiles.InputElements;

/// <summary>If the skill is interrupted while this element is active, the skills of all units that it has summoned are interrupted too.</summary>
public sealed class SkillActionBreakFreerItem() : ISkillActionElement(SkillActionElementType.BreakFreer, "");
