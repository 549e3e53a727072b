namespace Frameward.Game.SkillFiles.CombatElements;

/// <summary>
/// Defines the frames in which a hit that interrupts the skill counts as a counter hit. Defaults to every frame until the caster can act again.
/// </summary>
public sealed class SkillActionBreakHurtItem() : ISkillActionElement(SkillActionElementType.BreakHurt, "");
