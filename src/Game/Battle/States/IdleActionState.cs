namespace Frameward.Game.Battle.States;

public partial class IdleActionState : ActorActionState
{
    public void PlayIdleAni()
    {
    }
}
