using Frameward.Game.Battle.States;

namespace Frameward.Game.Battle.Buffs.Kinds;

/// <summary>Dazes the owner. One that is busy otherwise is dazed when it next stands idle.</summary>
public class StunBuff : BaseBuff
{
    protected override void OnEnable()
    {
        base.OnEnable();
        if (!IsEnable)
            return;
        switch (victim.GetCurActionStateId())
        {
            case ACTION_STATE.Hurt:
                victim.AniController?.PlayAnim("action_stun");
                break;
            case ACTION_STATE.Idle or ACTION_STATE.Run:
                BreakSkill(); // the cast may be on its way to its first step
                victim.ActionStateController.EnterState(ACTION_STATE.Stun, [], true);
                break;
            default:
                BreakSkill();
                break;
        }
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        if (victim.GetCurActionStateId() == ACTION_STATE.Stun)
            victim.ActionStateController.EnterState(ACTION_STATE.Idle, [], true);
    }
}

/// <summary>A stun of a type of its own, so that it meets other buffs by other rules and no immunity refuses it.</summary>
public sealed class CoexistStunBuff : StunBuff;
