namespace Frameward.Game.Battle.Skills;

public partial class SkillControl : ActorControl
{
}

public enum SKILL_STEP
{
    None = 0,
    Sing = 1,
    Charge = 2,
    Free = 3,
    Joystick = 4,
}
