namespace Frameward.Game.SkillFiles.DisplayElements;

public partial class SkillActionAvatarScaleItem : ISkillActionElement
{
}
