namespace Frameward.Game.Battle.States;

public partial class ActionState
{
}

public partial class ActorActionState : ActionState
{
}

public enum ACTION_STATE
{
    None = 0,
    Idle = 1,
    Walk = 2,
    Run = 3,
    Hurt = 4,
    Dead = 5,
    Skill = 6,
    Jump = 7,
    Lying = 8,
    Controlled = 9,
    Grabed = 10,
    Float = 11,
    EnterShapeShift = 12,
    ExitShapeShift = 13,
    SingSkill = 14,
    GuideSpellSkill = 15,
    Birth = 16,
    BeGrabbed = 17,
    Stun = 18,
    Sleep = 19,
    ChargeSkill = 20,
    Air = 21,
    Fall = 22,
    JoystickSkill = 23,
}

public enum ACTION_STATE_TAG
{
    None = 0,
    Controlled = 1,
    Busy = 2,
    LimitJump = 4,
}
