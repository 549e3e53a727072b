namespace Frameward.Game.Battle.Skills.Elements;

public partial class SkillActionJoystick : SkillAction
{
}

public partial class SkillActionJoystickData : ISkillActionData
{
}

public enum JOYSTICK_TYPE
{
    FixedForward = 0,
    Free = 1,
    Cursor = 2,
}

public partial class JoystickRange
{
}
