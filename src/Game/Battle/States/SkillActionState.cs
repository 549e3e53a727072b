namespace Frameward.Game.Battle.States;

public partial class SkillActionState : ActorActionState
{
}
