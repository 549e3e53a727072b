using Frameward.Game.Battle.Attributes;
using Frameward.Game.Battle.Buffs.Kinds;
using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Skills;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Monsters;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Battle.States;

/// <summary>A blow makes the actor flinch: it stays on its feet, stiff and pushed back, until both are over.</summary>
public sealed class HurtActionState() : HitReactionState(ACTION_STATE.Hurt, ACTION_STATE_TAG.Busy)
{
    private const string StopTimer = "AnimHardEnterLoop";

    private ClipRound m_StandHurtNameList = new(nameof(Global.frontHurtAniNames), Global.frontHurtAniNames);
    private ClipRound m_StandBackHurtNameList = new(nameof(Global.backHurtAniNames), Global.backHurtAniNames);
    private string? m_StandHurtName = Global.hurtAniName;
    private ACTION_STATE m_LastState;
    private bool m_IsHarding;
    private UnitTimer? m_HardValueTimer;
    private int m_PushDirection;
    private Push _push;

    // The hit whose push waits for the end of its stop.
    private BattleEffectAttrConfig? _stopNumbers;
    private BattleUnit? _stopCaster;

    private TimerDelegate? _onHardOver, _onStopOver, _onThawed;
    private Action? _playPvpLoop;

    public HardType HardType { get; private set; }

    private bool IsFrozen => Owner.BuffController.Has(BuffRules.Stiffens);

    public override bool CanRepeated() => true;

    /// <param name="data">The hit.</param>
    public override void OnEnter(ACTION_STATE fromState, ReadOnlySpan<EventArg> data)
    {
        Owner.ClearMoveSpeed();
        SetAbility(false, UNIT_ABILITY_TYPE.ChangeDirection);
        m_LastState = fromState;
        if (Owner.BuffController.HasBuff((int)BUFF_TYPE.Sleep))
        {
            ExitState();
        }
        else if (IsFrozen)
        {
            WaitForThaw();
        }
        else
        {
            if (HitAt(data, 0) is { } hit && CheckFaceTo(hit))
                ActHurtLogic(hit);
            CheckState();
        }
    }

    /// <summary>A further hit. It takes the place of the last one, unless that holds the actor in a stop.</summary>
    public void OverHard(ReadOnlySpan<EventArg> data)
    {
        if (IsFrozen)
        {
            WaitForThaw();
            return;
        }
        if (HitAt(data, 0) is not { } hit || !CheckFaceTo(hit) || HardType == HardType.Stop)
            return;
        ForgetHit();
        ActHurtLogic(hit);
    }

    public override void OnUpdate(int delta)
    {
        if (!_push.m_IsForcePushing)
            return;
        if (!Owner.CanBePush())
        {
            // The push waits no longer than the stiffness lasts.
            if (m_HardValueTimer == null)
                EndPush();
            return;
        }

        Owner.StopBodyShake(true);
        var move = _push.Advance(delta, m_PushDirection);
        if (Owner is BattleMonster monster)
        {
            monster.m_UpdateDistList.Add(move);
            monster.m_LeftPushDis.Add(_push.m_ForceDist);
        }
        Owner.SetPosition(Owner.GetPosition() + move, false);
        if (!_push.m_IsForcePushing)
            EndPush();
    }

    /// <summary>What is left of a stop, in ms.</summary>
    public int GetHardTimeLeft() => HardType == HardType.Stop ? m_HardValueTimer?.TimeLeft ?? 0 : 0;

    public void ResetHurtTime(int time) => m_HardValueTimer?.ResetTime(time);

    public void ExitState()
    {
        if (m_LastState == ACTION_STATE.Sleep)
        {
            m_Control.EnterState(ACTION_STATE.Lying, [], true);
            return;
        }
        m_Control.EnterState(ACTION_STATE.Idle, [], true);
        Owner.ClearMoveSpeed();
        Owner.GoOnAsTold();
    }

    protected override void OnDoExit(ACTION_STATE toState)
    {
        SetAbility(true, UNIT_ABILITY_TYPE.ChangeDirection);
        ForgetHit();
        SetControlled(false);
        HardType = HardType.None;
    }

    /// <summary>Turns the actor as the hit wants and chooses its clip. False when that turn has made a script end the stay.</summary>
    private bool CheckFaceTo(AttackInfo hit)
    {
        if (hit is { IsFaceCaster: true, Caster: { } caster })
        {
            var heading = Owner.Angle;
            Owner.LookTarget(caster.GetPosition());
            if (Owner.IsWillMove())
                Owner.Angle = heading; // it runs on as it was told, not towards the caster
        }
        bool isFromFront = Math.Sign(hit.CasterPosition.x - Owner.GetPosition().x) == Owner.GetFaceDirection();
        m_StandHurtName = isFromFront ? m_StandHurtNameList.Next() : m_StandBackHurtNameList.Next();
        return IsCurrent;
    }

    private void ActHurtLogic(AttackInfo hit)
    {
        m_PushDirection = DirectionOf(hit, m_PushDirection);
        BattleHelper.PlayBodyShakeExpression(Owner, hit.EffectAttrConfig, hit.CasterFaceDirection);
        int stopTime = Number(hit.EffectAttrConfig, BATTLE_EFFECT_ATTR_TYPE.NewHardValue);
        if (stopTime >= 1)
            Stop(hit, stopTime);
        else
            Stagger(hit);
    }

    private void Stop(AttackInfo hit, int time)
    {
        bool isPlayEnter = HardType != HardType.Normal;
        HardType = HardType.Stop;
        (_stopNumbers, _stopCaster) = (hit.EffectAttrConfig, hit.Caster);
        Stiffen(StopTimer, time, _onStopOver ??= OnStopOver);
        PlayHardAnimationSteps(isPlayEnter);
    }

    private void Stagger(AttackInfo hit)
    {
        HardType = HardType.Normal;
        int time = BattleAttribute.GetHurtHardTime(hit.Caster, Owner, hit.EffectAttrConfig);
        if (time >= 1)
            Stiffen(HardTimer, time, _onHardOver ??= OnHardOver);
        SetPushData(hit.EffectAttrConfig, hit.Caster);

        if (ClientPlayer.IsPvp)
            Ani.PlayAnim("action_hurt", OwnClip(Global.hardEnterAniName), 1, _playPvpLoop ??= PlayPvpLoop);
        else
            Ani.PlayAnim("action_hurt", OwnClip(hit.EffectConfig?.hardAniName is { Length: > 0 } wanted ? wanted : m_StandHurtName), 1);
        if (time < 1)
            CheckState();
    }

    private void PlayPvpLoop() => Ani.PlayAnim("action_hurtLoop", OwnClip(Global.hardloopAniName), 1);

    private void Stiffen(string timer, int time, TimerDelegate onOver)
    {
        SetControlled(true);
        SetIsHard(true);
        m_HardValueTimer = Owner.TimerController.AddTimer(timer, time, onOver);
    }

    /// <summary>Ice and stone show no reaction; the actor only stays here as long as they last.</summary>
    private void WaitForThaw()
    {
        int time = Math.Max(Owner.BuffController.GetHardTime(), 0);
        if (m_HardValueTimer != null)
            m_HardValueTimer.ResetTime(time);
        else
            m_HardValueTimer = Owner.TimerController.AddTimer(HardTimer, time, _onThawed ??= _ => ExitState());
    }

    private void OnHardOver(ReadOnlySpan<EventArg> args)
    {
        SetIsHard(false);
        m_HardValueTimer = null;
        if (!Owner.CanBePush())
            _push = default;
        CheckState();
    }

    // The actor stays stiff to the end of the push.
    private void OnStopOver(ReadOnlySpan<EventArg> args)
    {
        m_HardValueTimer = null;
        SetPushData(_stopNumbers, _stopCaster);
        if (_push.m_IsForcePushing)
            return;
        SetIsHard(false);
        CheckState();
    }

    private void SetPushData(BattleEffectAttrConfig? numbers, BattleUnit? caster)
    {
        if (Owner.CanBePush())
            _push = PushOf(numbers, caster);
    }

    private void EndPush()
    {
        _push = default;
        if (HardType == HardType.Stop)
            SetIsHard(false);
        CheckState();
    }

    private void CheckState()
    {
        if (m_IsHarding || !IsCurrent)
            return;
        SetControlled(false);
        if (_push.m_IsForcePushing)
            Owner.UpdateMoveCmd(false);
        else
            ExitState();
    }

    private void SetIsHard(bool isHard)
    {
        if (isHard == m_IsHarding)
            return;
        m_IsHarding = isHard;
        Owner.SetHurtHard(isHard);
    }

    private void ForgetHit()
    {
        _push = default;
        SetIsHard(false);
        m_HardValueTimer = null;
        _stopCaster = null;
        Owner.TimerController.Destroy(HardTimer);
        Owner.TimerController.Destroy(StopTimer);
    }
}
