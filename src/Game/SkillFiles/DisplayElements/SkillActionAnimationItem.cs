namespace Frameward.Game.SkillFiles.DisplayElements;

public partial class SkillActionAnimationItem : ISkillActionElement
{
}
