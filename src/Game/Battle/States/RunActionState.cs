namespace Frameward.Game.Battle.States;

/// <summary>State of a running actor. It only plays the animation and does not move the actor.</summary>
public sealed class RunActionState() : ActorActionState(ACTION_STATE.Run)
{
    private float curAniSpeed = 1;
    private float curAniSpeedState = 1;

    /// <param name="data">An optional bool: whether the actor runs backwards.</param>
    public override void OnEnter(ACTION_STATE fromState, ReadOnlySpan<EventArg> data)
    {
        float speed = curAniSpeedState;
        if (data.Length > 0)
        {
            speed = data[0].Bool ? -1 : 1;
            if (fromState == ACTION_STATE.Run && speed == curAniSpeedState)
                return;
        }
        curAniSpeed = curAniSpeedState = speed;
        if (Owner.UnitData.MonsterData is { } monster)
            curAniSpeed *= monster.moveAniSpeed;
        Ani.PlayAnim("action_run", curAniSpeed);
    }

    protected override void OnDoExit(ACTION_STATE toState) => ResetAnimationSpeed(toState);

    /// <summary>Restarts the run animation after the actor's clips have been replaced.</summary>
    public void PlayRunAnimation()
    {
        if (Ani.CurStateAniName == "action_run")
            Ani.PlayAnim("action_run", curAniSpeed);
    }
}
