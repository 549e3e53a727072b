namespace Frameward.Game.Battle.Skills.Elements;

public partial class SkilActionDirJoystick : SkillAction
{
}

public partial class SkillActionDirJoystickData : ISkillActionData
{
}
