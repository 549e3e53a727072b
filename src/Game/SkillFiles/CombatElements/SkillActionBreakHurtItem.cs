namespace Frameward.Game.SkillFiles.CombatElements;

/// <summary>Defines the frames in which a hit that interrupts the skill counts as a counter hit. Without this element, all logic frames count.</summary>
public sealed class SkillActionBreakHurtItem() : ISkillActionElement(SkillActionElementType.BreakHurt, "");
