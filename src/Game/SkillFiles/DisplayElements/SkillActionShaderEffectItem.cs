namespace Frameward.Game.SkillFiles.DisplayElements;

/// <summary>Applies a colour effect to the caster. <c>res</c> is the name of the effect.</summary>
public sealed class SkillActionShaderEffectItem() : ISkillActionElement(SkillActionElementType.ShaderEffect, "");
