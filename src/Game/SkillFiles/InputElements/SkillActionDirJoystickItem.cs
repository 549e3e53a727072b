namespace Frameward.Game.SkillFiles.InputElements;

public partial class SkillActionDirJoystickItem : ISkillActionElement
{
}
