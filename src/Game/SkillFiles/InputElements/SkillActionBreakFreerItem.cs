namespace Frameward.Game.SkillFiles.InputElements;

/// <summary>The frames in which an interruption of the skill also interrupts the units that it summoned.</summary>
public sealed class SkillActionBreakFreerItem() : ISkillActionElement(SkillActionElementType.BreakFreer, "");
