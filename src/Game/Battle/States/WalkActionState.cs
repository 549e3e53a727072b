namespace Frameward.Game.Battle.States;

/// <summary>State of a walking actor. It only plays the animation and does not move the actor.</summary>
public sealed class WalkActionState() : ActorActionState(ACTION_STATE.Walk)
{
    private float playBackState = 1;

    /// <param name="data">A single bool: whether the actor walks backwards.</param>
    public override void OnEnter(ACTION_STATE fromState, ReadOnlySpan<EventArg> data)
    {
        float speed = playBackState;
        if (data.Length > 0)
        {
            speed = data[0].Bool ? -1 : 1;
            if (fromState == ACTION_STATE.Walk && speed == playBackState)
                return;
        }
        playBackState = speed;
        Ani.PlayAnim("action_walk", speed);
    }

    protected override void OnDoExit(ACTION_STATE toState) => ResetAnimationSpeed(toState);
}
