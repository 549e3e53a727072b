namespace Frameward.Game.SkillFiles.CombatElements;

/// <summary>The frames in which a hit breaks the skill. Without it, a hit does so until the logic part ends.</summary>
public sealed class SkillActionBreakHurtItem() : ISkillActionElement(SkillActionElementType.BreakHurt, "");
