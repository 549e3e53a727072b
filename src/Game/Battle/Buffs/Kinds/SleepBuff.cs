using Frameward.Game.Battle.States;
using Frameward.Game.Battle.Units;

namespace Frameward.Game.Battle.Buffs.Kinds;

/// <summary>Puts the owner to sleep until it is hit.</summary>
public sealed class SleepBuff : BaseBuff
{
    public override void OnBehit(BattleUnit? caster, bool isDamage)
    {
        if (!IsEnable)
            return;
        var sleeper = victim;
        SetDead(false);
        // Exit the sleep state explicitly, because a hit without a hit reaction does not change the action state.
        WakeUp(sleeper);
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        InterruptSkillIfAllowed();
        if (IsEnable && !victim.IsDead())
            victim.ActionStateController.EnterState(ACTION_STATE.Sleep, [], true);
    }

    protected override void OnTimeout() => WakeUp(victim);

    private static void WakeUp(BattleActor sleeper)
    {
        if (sleeper.GetCurActionStateId() == ACTION_STATE.Sleep)
            sleeper.ActionStateController.EnterState(ACTION_STATE.Lying, [], true);
    }
}
