namespace Frameward.Game.Battle.States;

public partial class RunActionState : ActorActionState
{
    public void PlayRunAnimation()
    {
    }
}
