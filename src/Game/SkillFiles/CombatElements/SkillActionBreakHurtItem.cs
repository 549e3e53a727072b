namespace Frameward.Game.SkillFiles.CombatElements;

/// <summary>
/// Defines the frames in which a hit that interrupts the skill is a counter hit. Without this element, any hit that interrupts the skill before the caster can
/// act again is a counter hit.
/// </summary>
public sealed class SkillActionBreakHurtItem() : ISkillActionElement(SkillActionElementType.BreakHurt, "");
