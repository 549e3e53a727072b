namespace Frameward.Game.SkillFiles.DisplayElements;

public partial class SkillActionAnimation2DItem : ISkillActionElement
{
}
