namespace Frameward.Game.SkillFiles.InputElements;

public partial class SkillActionBreakFreerItem : ISkillActionElement
{
}
