using Frameward.Game.Battle.Units.Monsters;
using Frameward.Game.Battle.View;

namespace Frameward.Game.Battle.States;

/// <summary>A new monster shows itself and can neither act nor be hit.</summary>
public sealed class BirthActionState() : ActorActionState(ACTION_STATE.Birth, ACTION_STATE_TAG.Busy)
{
    private const string EndTimer = "BirthToIdle";

    private static readonly UNIT_ABILITY_TYPE[] _lost =
        [UNIT_ABILITY_TYPE.Move, UNIT_ABILITY_TYPE.Attack, UNIT_ABILITY_TYPE.BeHit, UNIT_ABILITY_TYPE.BeGrab];

    public override void OnEnter(ACTION_STATE fromState, ReadOnlySpan<EventArg> data)
    {
        SetAbilities(false, _lost);
        Ani.SetCullMode(AnimatorCulling.None);
        if (Owner is not BattleMonster { UnitData.MonsterData: { birthAnim: { Length: > 0 } } config })
        {
            Finish();
            return;
        }
        int time = config.birthAniPlayTime != 0 ? config.birthAniPlayTime : Global.birthAniPlayTime;
        Ani.PlayAnim("action_birth");
        Owner.TimerController.AddTimer(EndTimer, time, _ => Finish());
        if (config.birthEffect is { effect: { Length: > 0 } effect } birth)
            ShowEffect(effect, birth.time);
    }

    protected override void OnDoExit(ACTION_STATE toState)
    {
        SetAbilities(true, _lost);
        Ani.SetCullMode(AnimatorCulling.Pose);
        Owner.TimerController.Destroy(EndTimer);
    }

    private void Finish()
    {
        var owner = Owner;
        m_Control.EnterState(ACTION_STATE.Idle, [], true);
        owner.EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnBirthFinish);
    }

    private void ShowEffect(string effect, int time)
    {
        var shown = time >= 1
            ? BattleView.Effects.SpawnEffect(Owner.EntityIndex, effect, time)
            : BattleView.Effects.SpawnEffect(Owner.EntityIndex, effect, false, false);
        shown?.SetParent(EffectDot.GetDotTrans(Owner.Avatar.m_ModelObj, ""));
    }
}
