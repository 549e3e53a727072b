using Frameward.Game.Battle.Attributes;
using Frameward.Game.Battle.Buffs.Kinds;
using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Skills;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Monsters;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Battle.States;

/// <summary>State of an actor that is in hit stun but still standing. Ends when both the hit stun and the knockback are over.</summary>
public sealed class HurtActionState() : HitReactionState(ACTION_STATE.Hurt, ACTION_STATE_TAG.Busy)
{
    private const string KnockbackDelayTimerName = "AnimHardEnterLoop";

    private ClipCycle m_StandHurtNameList = new(nameof(Global.frontHurtAniNames), Global.frontHurtAniNames);
    private ClipCycle m_StandBackHurtNameList = new(nameof(Global.backHurtAniNames), Global.backHurtAniNames);
    private string? m_StandHurtName = Global.hurtAniName;
    private ACTION_STATE m_LastState;
    private bool m_IsHarding;
    private UnitTimer? m_HardValueTimer;
    private int m_PushDirection;
    private Knockback _knockback;

    // The attributes and attacker of the pending knockback, which starts when the delay timer ends.
    private BattleEffectAttrConfig? _pendingKnockbackAttributes;
    private BattleUnit? _pendingKnockbackCaster;

    /// <summary>By how many ms freezing buffs have extended the current hit stun.</summary>
    private int _freezeExtension;

    private TimerDelegate? _onHitStunEnd, _onKnockbackDelayEnd, _onFreezeTimerEnd;
    private Action? _playPvpHurtLoop;

    public HardType HardType { get; private set; }

    /// <summary>The remaining hit stun in ms.</summary>
    internal int HitStunTimeLeft => m_HardValueTimer?.TimeLeft ?? 0;

    private bool HasFreezeBuff => Owner.BuffController.HasActiveBuffWithTraits(BuffTraits.FreezesAnimation);

    public override bool CanRepeated() => true;

    /// <param name="data">The hit that triggered this state.</param>
    public override void OnEnter(ACTION_STATE fromState, ReadOnlySpan<EventArg> data)
    {
        Owner.ClearMoveSpeed();
        SetAbilityEnabled(false, UNIT_ABILITY_TYPE.ChangeDirection);
        m_LastState = fromState;
        if (Owner.BuffController.HasBuff((int)BUFF_TYPE.Sleep))
        {
            ExitState();
        }
        else if (HasFreezeBuff)
        {
            StartFreezeTimer();
        }
        else
        {
            if (GetHitArgument(data, 0) is { } hit && CheckFaceTo(hit))
                ActHurtLogic(hit);
            CheckState();
        }
    }

    /// <summary>
    /// Handles another hit during this state. The new hit replaces the current one, unless a buff freezes the actor, the current hit has a delayed knockback,
    /// or the new hit only deals damage.
    /// </summary>
    public void OverHard(ReadOnlySpan<EventArg> data)
    {
        if (HasFreezeBuff)
        {
            StartFreezeTimer();
            return;
        }
        if (GetHitArgument(data, 0) is not { } hit || !HasReaction(hit) || !CheckFaceTo(hit) || HardType == HardType.Stop)
            return;
        // The hit stun continues without a break, so that the stunlock protection counts the whole combo.
        ClearHitReaction();
        ActHurtLogic(hit);
    }

    public override void OnUpdate(int delta)
    {
        if (!_knockback.m_IsForcePushing)
            return;
        if (!Owner.CanBePush())
        {
            // The actor cannot be pushed at the moment. Pause the knockback, or cancel it if the hit stun is already over.
            if (m_HardValueTimer == null)
                EndKnockback();
            return;
        }

        Owner.StopBodyShake(true);
        var move = _knockback.Advance(delta, m_PushDirection);
        if (Owner is BattleMonster monster)
        {
            monster.m_UpdateDistList.Add(move);
            monster.m_LeftPushDis.Add(_knockback.m_ForceDist);
        }
        Owner.SetPosition(Owner.GetPosition() + move, false);
        if (!_knockback.m_IsForcePushing)
            EndKnockback();
    }

    /// <summary>Returns the time until a delayed knockback starts, in ms. Returns 0 if there is none, even if the actor is in hit stun.</summary>
    public int GetHardTimeLeft() => HardType == HardType.Stop ? m_HardValueTimer?.TimeLeft ?? 0 : 0;

    public void ResetHurtTime(int time) => m_HardValueTimer?.ResetTime(time);

    /// <summary>Extends the hit stun to the given time in ms, because a buff freezes the actor. A longer hit stun does not change.</summary>
    public void ExtendWhileFrozen(int time)
    {
        if (m_HardValueTimer is not { } timer || timer.TimeLeft >= time)
            return;
        _freezeExtension += time - timer.TimeLeft;
        timer.ResetTime(time);
    }

    /// <summary>Removes the extension by freezing buffs. The rest of the hit stun continues.</summary>
    public void EndFreeze()
    {
        if (_freezeExtension > 0)
            m_HardValueTimer?.ResetTime(Math.Max(m_HardValueTimer.TimeLeft - _freezeExtension, 1));
        _freezeExtension = 0;
    }

    public void ExitState()
    {
        if (m_LastState == ACTION_STATE.Sleep)
        {
            m_Control.EnterState(ACTION_STATE.Lying, [], true);
            return;
        }
        m_Control.EnterState(ACTION_STATE.Idle, [], true);
        Owner.ClearMoveSpeed();
        Owner.ReapplyMoveCommand();
    }

    protected override void OnDoExit(ACTION_STATE toState)
    {
        SetAbilityEnabled(true, UNIT_ABILITY_TYPE.ChangeDirection);
        ClearHitReaction();
        SetIsHard(false);
        SetControlledTag(false);
        HardType = HardType.None;
    }

    /// <summary>
    /// Turns the actor towards the attacker if the hit requires it, and selects the hit reaction animation. Returns false if the turn triggered a script that
    /// changed the actor's state.
    /// </summary>
    private bool CheckFaceTo(AttackInfo hit)
    {
        if (hit is { IsFaceCaster: true, Caster: { } caster })
        {
            var previousAngle = Owner.Angle;
            Owner.LookTarget(caster.GetPosition());
            if (Owner.IsWillMove())
                Owner.Angle = previousAngle; // a moving actor keeps its movement direction
        }
        bool isFromFront = Math.Sign(hit.CasterPosition.x - Owner.GetPosition().x) == Owner.GetFaceDirection();
        m_StandHurtName = isFromFront ? m_StandHurtNameList.Next() : m_StandBackHurtNameList.Next();
        return IsCurrent;
    }

    private void ActHurtLogic(AttackInfo hit)
    {
        m_PushDirection = GetHitDirection(hit, m_PushDirection);
        BattleHelper.PlayBodyShakeExpression(Owner, hit.EffectAttrConfig, hit.CasterFaceDirection);
        int holdTime = GetEffectAttribute(hit.EffectAttrConfig, BATTLE_EFFECT_ATTR_TYPE.NewHardValue);
        if (holdTime >= 1)
            StartHitStunWithDelayedKnockback(hit, holdTime);
        else
            StartNormalHitStun(hit);
    }

    private void StartHitStunWithDelayedKnockback(AttackInfo hit, int time)
    {
        bool isPlayEnter = HardType != HardType.Normal;
        HardType = HardType.Stop;
        (_pendingKnockbackAttributes, _pendingKnockbackCaster) = (hit.EffectAttrConfig, hit.Caster);
        ApplyHitStun(KnockbackDelayTimerName, time, _onKnockbackDelayEnd ??= OnKnockbackDelayEnd);
        PlayHardAnimationSteps(isPlayEnter);
    }

    private void StartNormalHitStun(AttackInfo hit)
    {
        HardType = HardType.Normal;
        int time = BattleAttribute.GetHurtHardTime(hit.Caster, Owner, hit.EffectAttrConfig);
        if (time >= 1)
            ApplyHitStun(HitStunTimerName, time, _onHitStunEnd ??= OnHitStunEnd);
        else
            SetIsHard(false);
        SetPushData(hit.EffectAttrConfig, hit.Caster);

        if (ClientPlayer.IsPvp)
            Ani.PlayAnim("action_hurt", GetClipPath(Global.hardEnterAniName), 1, _playPvpHurtLoop ??= PlayPvpHurtLoop);
        else
            Ani.PlayAnim("action_hurt", GetClipPath(hit.EffectConfig?.hardAniName is { Length: > 0 } customClip ? customClip : m_StandHurtName), 1);
        if (time < 1)
            CheckState();
    }

    private void PlayPvpHurtLoop() => Ani.PlayAnim("action_hurtLoop", GetClipPath(Global.hardloopAniName), 1);

    private void ApplyHitStun(string timerName, int time, TimerDelegate onEnd)
    {
        SetControlledTag(true);
        SetIsHard(true);
        m_HardValueTimer = Owner.TimerController.AddTimer(timerName, time, onEnd);
    }

    /// <summary>Keeps a frozen or petrified actor in this state for the remaining duration of the buff.</summary>
    private void StartFreezeTimer()
    {
        int time = Math.Max(Owner.BuffController.GetHardTime(), 0);
        m_HardValueTimer ??= Owner.TimerController.AddTimer(HitStunTimerName, 0, _onFreezeTimerEnd ??= _ => ExitState());
        ExtendWhileFrozen(time);
    }

    private void OnHitStunEnd(ReadOnlySpan<EventArg> args)
    {
        SetIsHard(false);
        m_HardValueTimer = null;
        if (!Owner.CanBePush())
            _knockback = default;
        CheckState();
    }

    // Starts the delayed knockback. The hit stun lasts until the knockback has ended.
    private void OnKnockbackDelayEnd(ReadOnlySpan<EventArg> args)
    {
        m_HardValueTimer = null;
        SetPushData(_pendingKnockbackAttributes, _pendingKnockbackCaster);
        if (_knockback.m_IsForcePushing)
            return;
        SetIsHard(false);
        CheckState();
    }

    private void SetPushData(BattleEffectAttrConfig? effectAttrs, BattleUnit? caster)
    {
        if (Owner.CanBePush())
            _knockback = CreateKnockback(effectAttrs, caster);
    }

    private void EndKnockback()
    {
        _knockback = default;
        if (HardType == HardType.Stop)
            SetIsHard(false);
        CheckState();
    }

    /// <summary>Ends this state if both the hit stun and the knockback are over. The actor's movement command is kept.</summary>
    private void CheckState()
    {
        if (m_IsHarding || !IsCurrent)
            return;
        SetControlledTag(false);
        if (_knockback.m_IsForcePushing)
            Owner.UpdateMoveCmd(false);
        else
            ExitState();
    }

    /// <summary>Sets whether the actor is in hit stun, and updates the actor's stunlock protection.</summary>
    private void SetIsHard(bool isHard)
    {
        if (isHard == m_IsHarding)
            return;
        m_IsHarding = isHard;
        Owner.SetHurtHard(isHard);
    }

    private void ClearHitReaction()
    {
        _knockback = default;
        m_HardValueTimer = null;
        _freezeExtension = 0;
        _pendingKnockbackCaster = null;
        Owner.TimerController.Destroy(HitStunTimerName);
        Owner.TimerController.Destroy(KnockbackDelayTimerName);
    }
}
