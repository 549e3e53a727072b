using Frameward.Game.Battle.States;

namespace Frameward.Game.Battle.Buffs.Kinds;

/// <summary>Stuns the owner. If the owner is in another action, it enters the stun state when it next becomes idle.</summary>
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
                BreakSkill(); // the owner may be about to start a skill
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

/// <summary>A stun that has its own buff type, so that it can have different stacking rules. It also affects units that cannot be stunned.</summary>
public sealed class CoexistStunBuff : StunBuff;
