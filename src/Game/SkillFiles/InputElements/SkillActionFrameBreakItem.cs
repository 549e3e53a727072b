namespace Frameward.Game.SkillFiles.InputElements;

public partial class SkillActionFrameBreakItem : ISkillActionElement
{
}
