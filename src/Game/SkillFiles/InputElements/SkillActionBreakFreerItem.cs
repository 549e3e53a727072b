namespace Frameward.Game.SkillFiles.InputElements;

/// <summary>Defines the frames in which an interruption of the skill also interrupts the skills of the units that it has summoned.</summary>
public sealed class SkillActionBreakFreerItem() : ISkillActionElement(SkillActionElementType.BreakFreer, "");
