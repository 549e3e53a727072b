namespace Frameward.Game.Battle.Skills.Elements;

public partial class SkilActionDirJoystick : SkillAction<SkillActionDirJoystickData>
{
}

public partial class SkillActionDirJoystickData : ISkillActionData
{
    // UNBUILT
    public SkillActionDirJoystickData(SkillActionDirJoystickItem item)
    {
    }
}
