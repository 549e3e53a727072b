namespace Frameward.Game.SkillFiles.InputElements;

public partial class SkillActionJoystickItem : ISkillActionElement
{
    public enum JoystickType
    {
        FixedForward = 0,
        Free = 1,
        Cursor = 2,
    }
}

public partial class JoystickRangeItem
{
}
