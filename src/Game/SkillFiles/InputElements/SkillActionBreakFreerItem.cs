namespace Frameward.Game.SkillFiles.InputElements;

/// <summary>If the cast is interrupted while this element is active, also interrupts the skills of all units that were summoned by the cast.</summary>
public sealed class SkillActionBreakFreerItem() : ISkillActionElement(SkillActionElementType.BreakFreer, "");
