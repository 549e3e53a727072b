namespace Frameward.Game.SkillFiles.DisplayElements;

public partial class SkillActionUIAlphaItem : ISkillActionElement
{
}
