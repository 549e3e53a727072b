namespace Frameward.Game.SkillFiles.DisplayElements;

public partial class SkillActionScreenShakeItem : ISkillActionElement
{
}
