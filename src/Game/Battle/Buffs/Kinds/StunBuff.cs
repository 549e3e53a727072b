using Frameward.Game.Battle.States;

namespace Frameward.Game.Battle.Buffs.Kinds;

/// <summary>Stuns the owner. If the owner is busy, it enters the stun state as soon as it becomes idle.</summary>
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
                InterruptSkillIfAllowed(); // the owner may be about to start a skill
                victim.ActionStateController.EnterState(ACTION_STATE.Stun, [], true);
                break;
            default:
                InterruptSkillIfAllowed();
                break;
        }
    }

    /// <summary>Returns a stunned owner to the idle state. Called when the buff ends or is disabled by a conflicting buff.</summary>
    protected override void OnDisable()
    {
        base.OnDisable();
        if (victim.GetCurActionStateId() == ACTION_STATE.Stun)
            victim.ActionStateController.EnterState(ACTION_STATE.Idle, [], true);
    }
}

/// <summary>A stun with its own stacking rules. Ignores stun immunity if the unit is idle or running when the buff starts.</summary>
public sealed class CoexistStunBuff : StunBuff;
