namespace Frameward.Game.SkillFiles.CombatElements;

/// <summary>
/// Defines the frames in which a hit that interrupts the skill counts as a counter hit. Without this element, every hit that interrupts the skill before the
/// caster can act again counts as one.
/// </summary>
public sealed class SkillActionBreakHurtItem() : ISkillActionElement(SkillActionElementType.BreakHurt, "");
