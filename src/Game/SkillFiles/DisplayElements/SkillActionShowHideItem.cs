namespace Frameward.Game.SkillFiles.DisplayElements;

public partial class SkillActionShowHideItem : ISkillActionElement
{
}
