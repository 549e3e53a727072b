using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Flow.Modes;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Monsters;

namespace Frameward.Game.Battle.States;

/// <summary>State of a dying or dead actor. It only ends when the actor is revived.</summary>
public sealed class DeadActionState() : ActorActionState(ACTION_STATE.Dead, ACTION_STATE_TAG.Controlled | ACTION_STATE_TAG.Busy)
{
    /// <summary>Name of the unit timer that ends the death animation. Reviving the actor cancels it.</summary>
    public const string DeathEndTimerName = "Dead";

    /// <summary>
    /// The default duration of the death animation, in ms. Monsters use MonsterConfig.deadPlayTime instead, unless they die while lying on the ground.
    /// </summary>
    private const int DefaultDeathDurationMs = 1500;

    private const string ModelFallTimerName = "DeathFall";

    private TimerDelegate? _onModelFallEnd;
    private int _bossShaderEffectId;

    /// <param name="data">An optional bool: whether to finish without waiting for the death animation to end.</param>
    public override void OnEnter(ACTION_STATE fromState, ReadOnlySpan<EventArg> data)
    {
        bool isAirborne = Owner.IsAboveBirthY();
        if (isAirborne)
            Owner.StartModelFall();
        Owner.RecoverToBirthHeight(true);
        Owner.ClearMoveSpeed();
        int time = fromState == ACTION_STATE.Lying ? StartLyingDeath() : StartStandingDeath(data.Length > 0 && data[0].Bool, isAirborne);
        Owner.CurScene.CheckMonsterDrop(Owner, time);
    }

    /// <summary>Shows a revived monster as alive again.</summary>
    protected override void OnDoExit(ACTION_STATE toState)
    {
        if (Owner is not BattleMonster monster)
            return;
        monster.Avatar.StopShaderEffect(_bossShaderEffectId);
        _bossShaderEffectId = 0;
        monster.RestoreMarkerAndBossBar();
    }

    public void OnDeadFinished(ReadOnlySpan<EventArg> args) => Owner.AfterDeadState();

    /// <summary>Plays the landing. The death animation would show the fallen body standing again.</summary>
    private void OnModelFallEnd(ReadOnlySpan<EventArg> args)
    {
        if (IsCurrent)
            Ani.PlayAnim("action_fall");
    }

    private int StartLyingDeath()
    {
        // An actor that dies while lying on the ground plays the death animation only if it was already getting up. Otherwise, it keeps its current pose.
        if (m_Control.GetActionState(ACTION_STATE.Lying) is LyingActionState lying && lying.GetCurLyingStatus() == LyingStatus.Standup)
            Ani.PlayAnim("action_death");
        Owner.TimerController.AddTimer(DeathEndTimerName, DefaultDeathDurationMs, OnDeadFinished);
        return DefaultDeathDurationMs;
    }

    private int StartStandingDeath(bool ignoreAnimation, bool isAirborne)
    {
        if (isAirborne)
        {
            Ani.PlayAnim("action_float", GetClipPath(Global.floatDownAniName), 1);
            Owner.TimerController.AddTimer(ModelFallTimerName, BattleUnit.ModelFallMs, _onModelFallEnd ??= OnModelFallEnd);
        }
        else
        {
            Ani.PlayAnim("action_death");
        }
        int time = DefaultDeathDurationMs;
        if (Owner is BattleMonster monster)
        {
            var config = monster.UnitData.MonsterData;
            if ((MONSTER_TYPE)config!.type == MONSTER_TYPE.Boss)
                _bossShaderEffectId = monster.Avatar.PlayShaderEffect(Global.bossDeadShader, 0);
            time = config.deadPlayTime;
            if (BattleMain.Instance.Battle is TrainBattle training && training.IsSuperKillMonster(monster.EntityIndex))
                time = 0;
        }
        if (time < 1 || ignoreAnimation)
        {
            Owner.AfterDeadState();
            return 0;
        }
        Owner.TimerController.AddTimer(DeathEndTimerName, time, OnDeadFinished);
        return time;
    }
}
