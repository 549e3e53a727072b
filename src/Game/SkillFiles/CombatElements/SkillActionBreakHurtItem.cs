namespace Frameward.Game.SkillFiles.CombatElements;

/// <summary>The frames in which a hit that interrupts the skill counts as a counter hit. Without this element, this applies to all logic frames.</summary>
public sealed class SkillActionBreakHurtItem() : ISkillActionElement(SkillActionElementType.BreakHurt, "");
