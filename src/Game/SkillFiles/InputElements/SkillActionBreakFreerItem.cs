namespace Frameward.Game.SkillFiles.InputElements;

/// <summary>Interrupting the cast during this element also interrupts the skills of all units summoned by this cast.</summary>
public sealed class SkillActionBreakFreerItem() : ISkillActionElement(SkillActionElementType.BreakFreer, "");
