namespace Frameward.Game.SkillFiles.DisplayElements;

/// <summary>Plays a shader effect on the caster. <c>res</c> is the name of the effect.</summary>
public sealed class SkillActionShaderEffectItem() : ISkillActionElement(SkillActionElementType.ShaderEffect, "");
