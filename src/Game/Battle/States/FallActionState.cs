namespace Frameward.Game.Battle.States;

/// <summary>State of an actor that is being knocked down. After a fixed time, the actor enters the lying state (<see cref="LyingActionState"/>).</summary>
public sealed class FallActionState() : HitReactionState(ACTION_STATE.Fall, ACTION_STATE_TAG.Controlled | ACTION_STATE_TAG.Busy)
{
    private static readonly UNIT_ABILITY_TYPE[] _disabledAbilities = [UNIT_ABILITY_TYPE.FloatUp, UNIT_ABILITY_TYPE.Move, UNIT_ABILITY_TYPE.ChangeDirection];

    private readonly int m_FallTime = Math.Max(Global.fallTime, 1);
    private bool m_IsEnterLyingStand;
    private int m_PushDirection;
    private Knockback _knockback;

    /// <param name="data">The first argument is a <see cref="FallStateParam"/>. If it is <see cref="FallStateParam.Normal"/>, the second argument is the
    /// hit.</param>
    public override void OnEnter(ACTION_STATE fromState, ReadOnlySpan<EventArg> data)
    {
        m_IsEnterLyingStand = data.Length > 0 && data[0].Int == (int)FallStateParam.EnterLyingStand;
        if (m_IsEnterLyingStand)
            (_knockback, m_PushDirection) = (new Knockback(Global.standProtectSpeed, Global.standProtectDistance), -Owner.GetFaceDirection());
        else if (GetHitArgument(data, 1) is { } hit)
            (_knockback, m_PushDirection) = (CreateKnockback(hit.EffectAttrConfig, hit.Caster), hit.CasterFaceDirection);

        SetFalling(true);
        Ani.PlayAnim("action_fall");
        Duration = m_FallTime;
    }

    public override void OnUpdate(int delta)
    {
        if (_knockback.m_IsForcePushing)
            Owner.SetPosition(Owner.GetPosition() + _knockback.Advance(delta, m_PushDirection), false);
    }

    public override void TimeOut()
    {
        if (m_IsEnterLyingStand)
            m_Control.EnterState(ACTION_STATE.Lying, [(int)LyingStateParam.GoToLyingPhase, (int)LyingStatus.Standup], true);
        else
            m_Control.EnterState(ACTION_STATE.Lying, [], true);
    }

    protected override void OnDoExit(ACTION_STATE toState)
    {
        _knockback = default;
        SetFalling(false);
    }

    private void SetFalling(bool isFalling)
    {
        SetAbilitiesEnabled(!isFalling, _disabledAbilities);
        Owner.StateController.SetState(UNIT_S_STATE.Fall, clear: !isFalling);
    }
}

public enum FallStateParam
{
    Normal = 0,

    /// <summary>The actor breaks out of a combo, falls backwards and immediately stands up again.</summary>
    EnterLyingStand = 1,
}
