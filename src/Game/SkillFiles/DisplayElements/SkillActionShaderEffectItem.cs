namespace Frameward.Game.SkillFiles.DisplayElements;

public partial class SkillActionShaderEffectItem : ISkillActionElement
{
}
