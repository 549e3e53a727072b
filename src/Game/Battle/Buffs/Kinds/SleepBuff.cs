namespace Frameward.Game.Battle.Buffs.Kinds;

/// <summary>Puts the owner to sleep until it is hit.</summary>
public sealed class SleepBuff : BaseBuff
{
    public override void OnBehit(BattleUnit? caster)
    {
        if (IsEnable)
            SetDead(false);
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        BreakSkill();
        if (IsEnable && !victim.IsDead())
            victim.ActionStateController.EnterState(ACTION_STATE.Sleep, [], true);
    }

    protected override void OnTimeout()
    {
        if (victim.GetCurActionStateId() == ACTION_STATE.Sleep)
            victim.ActionStateController.EnterState(ACTION_STATE.Lying, [], true);
    }
}
