namespace Frameward.Game.SkillFiles.CombatElements;

/// <summary>The frames in which a hit on the caster interrupts the skill. Without this element, hits interrupt the skill until its logic part ends.</summary>
public sealed class SkillActionBreakHurtItem() : ISkillActionElement(SkillActionElementType.BreakHurt, "");
