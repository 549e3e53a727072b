namespace Frameward.Game.Battle.Skills.Elements;

public partial class SkillActionJoystick : SkillAction<SkillActionJoystickData>
{
}

public partial class SkillActionJoystickData : ISkillActionData
{
    // UNBUILT
    public SkillActionJoystickData(SkillActionJoystickItem item)
    {
    }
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
