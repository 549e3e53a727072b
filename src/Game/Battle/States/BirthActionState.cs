/*
 * Keeps a monster in its spawn animation with some abilities disabled, then makes it idle. OnEnter
 * either calls Finish at once or starts a timer that does. Finish changes the state, and OnDoExit
 * then undoes the setup.
 */
using Frameward.Game.Battle.Units.Monsters;
using Frameward.Game.Battle.View;

namespace Frameward.Game.Battle.States;

/// <summary>State of a monster that is playing its spawn animation. The monster cannot act or be hit.</summary>
public sealed class BirthActionState() : ActorActionState(ACTION_STATE.Birth, ACTION_STATE_TAG.Busy)
{
    private const string BirthEndTimerName = "BirthToIdle";

    private static readonly UNIT_ABILITY_TYPE[] _disabledAbilities =
        [UNIT_ABILITY_TYPE.Move, UNIT_ABILITY_TYPE.Attack, UNIT_ABILITY_TYPE.BeHit, UNIT_ABILITY_TYPE.BeGrab];

    public override void OnEnter(ACTION_STATE fromState, ReadOnlySpan<EventArg> data)
    {
        SetAbilitiesEnabled(false, _disabledAbilities);
        Ani.SetCullMode(AnimatorCullingMode.None);
        if (Owner is not BattleMonster { UnitData.MonsterData: { birthAnim: { Length: > 0 } } config })
        {
            // Without a birth clip there is nothing to wait for. Changing state here works because
            // EnterState sets m_CurState before calling OnEnter.
            Finish();
            return;
        }
        int time = config.birthAniPlayTime != 0 ? config.birthAniPlayTime : Global.birthAniPlayTime;
        Ani.PlayAnim("action_birth");
        Owner.TimerController.AddTimer(BirthEndTimerName, time, _ => Finish());
        if (config.birthEffect is { effect: { Length: > 0 } effect } birth)
            PlaySpawnEffect(effect, birth.time);
    }

    protected override void OnDoExit(ACTION_STATE toState)
    {
        SetAbilitiesEnabled(true, _disabledAbilities);
        Ani.SetCullMode(AnimatorCullingMode.Pose);
        // If death ends this state early, a timer left running would still force the unit into
        // idle.
        Owner.TimerController.Destroy(BirthEndTimerName);
    }

    private void Finish()
    {
        var owner = Owner;
        m_Control.EnterState(ACTION_STATE.Idle, [], true);
        // Sent after the state change, so listeners run once OnDoExit has restored the abilities.
        owner.EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnBirthFinish);
    }

    private void PlaySpawnEffect(string effect, int time)
    {
        // A time below 1, such as 0, selects the overload without a time.
        var instance = time >= 1
            ? BattleView.Effects.SpawnEffect(Owner.EntityIndex, effect, time)
            : BattleView.Effects.SpawnEffect(Owner.EntityIndex, effect, false, false);
        instance?.SetParent(EffectDot.GetDotTrans(Owner.Avatar.m_ModelObj, ""));
    }
}
