namespace Frameward.Game.Battle.States;

public partial class GuideSpellSkillActionState : ActorActionState
{
}

public partial class SingSkillActionState : ActorActionState
{
}

public partial class ChargeSkillActionState : ActorActionState
{
}

public partial class JoystickSkillActionState : ActorActionState
{
}
