using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Skills;
using Frameward.Game.Battle.Units;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Battle.States;

/// <summary>State of an actor that was launched into the air by a hit.</summary>
/// <remarks>The actor bounces off the ground once and then enters the lying state.</remarks>
public sealed class FloatActionState() : HitReactionState(ACTION_STATE.Float, ACTION_STATE_TAG.Controlled | ACTION_STATE_TAG.Busy)
{
    private static readonly UNIT_ABILITY_TYPE[] _disabledAbilities = [UNIT_ABILITY_TYPE.Move, UNIT_ABILITY_TYPE.ChangeDirection];

    private readonly FFactor m_UpChangeDownTime = new(Global.floatAniChangeTime);

    private BattleEffectConfig? m_HurtEffectConfig;

    /// <summary>The attributes of the last hit. They are kept after the state has ended, because they determine how the actor bounces after a grab.</summary>
    private BattleEffectAttrConfig? m_HurtAttrConfig;

    private int m_CasterFaceDirection;
    private int m_PushDirection;
    private int m_ContinueFloatCount;

    // Launch speeds in thousandths of a world unit per second
    private int xForce;
    private int yForce;

    private bool m_IsHard;
    private bool m_IsPatGround;
    private bool m_IsBreakFloat;
    private int m_BreakFloatDuration;

    private ClipCycle _hitClips = new(nameof(Global.floatHitAniNames), Global.floatHitAniNames);
    private FloatPhase m_FloatPhase;
    private bool m_IsPlayFloatHit;
    private int m_LastY;
    private StuckOnGroundTimer _stuckOnGroundTimer;

    private LogicEventHandler? _onHitGround, _onHurt;
    private TimerDelegate? _onHitStunEnd;
    private Action? _onHitClipEnd;

    /// <summary>Whether further hits can launch the actor again.</summary>
    public bool CanContinueFloat { get; private set; } = true;

    /// <summary>Unused. HardType.Stop if the actor was frozen before being launched, HardType.Normal if the actor was launched immediately.</summary>
    public HardType HardType { get; private set; }

    public override bool CanRepeated() => true;

    /// <param name="data">The hit that launches the actor into the air. If there is no hit, the actor only falls.</param>
    public override void OnEnter(ACTION_STATE fromState, ReadOnlySpan<EventArg> data)
    {
        m_FloatPhase = FloatPhase.None;
        m_ContinueFloatCount = 0;
        _stuckOnGroundTimer = default;
        Owner.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnHitGround, _onHitGround ??= OnHitGround);
        Owner.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnHurted, _onHurt ??= OnHurted);
        SetFloating(true);
        Owner.StopBodyShake(true);
        if (GetHitArgument(data, 0) is not { } hit)
        {
            PlayClip(Global.floatDownAniName);
            return;
        }

        StoreHit(hit);
        ReadLaunchForces(hit, fromState);
        if (hit.HardTime > 0)
        {
            SetHardTime(hit.HardTime);
        }
        else if (GetEffectAttribute(m_HurtAttrConfig, BATTLE_EFFECT_ATTR_TYPE.NewHardValue) > 0)
        {
            SetHardTime(0);
            PlayHardAnimationSteps(true);
        }
        else
        {
            HardType = HardType.Normal;
            ActFloat();
            UpdateUpStatus();
        }
    }

    public override void OnUpdate(int delta)
    {
        if (m_IsHard)
            return;
        if (m_IsBreakFloat)
        {
            UpdateAirFreeze(delta);
            return;
        }

        if (_stuckOnGroundTimer.Update(Owner, delta))
        {
            Owner.ClearMoveSpeed();
            m_Control.EnterState(ACTION_STATE.Lying, [], true);
            return;
        }

        var speed = Owner.GetJumpSpeed();
        if (Owner.IsGrounded)
            Owner.EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnHitGround);
        else if (m_FloatPhase == FloatPhase.Top && speed < 0)
            EnterPhase(FloatPhase.Down);
        // Switch to the apex clip shortly before the apex.
        else if (m_FloatPhase == FloatPhase.Up && speed <= FMath.Abs(Owner.GetRealGravity() * m_UpChangeDownTime) && m_LastY < Owner.GetPosition().y)
            EnterPhase(FloatPhase.Top);
    }

    // The bounce flag and the gravity multiplier are reset in the idle state, not here.
    protected override void OnDoExit(ACTION_STATE toState)
    {
        CanContinueFloat = true;
        m_HurtEffectConfig = null;
        m_IsPlayFloatHit = m_IsPatGround = false;
        EndAirFreeze();
        EndHitStun();
        Owner.TimerController.Destroy(HitStunTimerName);
        HardType = HardType.None;
        SetFloating(false);
    }

    private void SetFloating(bool isFloating)
    {
        Owner.StateController.SetState(UNIT_S_STATE.FloatUp, clear: !isFloating);
        SetAbilitiesEnabled(!isFloating, _disabledAbilities);
    }

    private void StoreHit(AttackInfo hit)
    {
        (m_HurtEffectConfig, m_HurtAttrConfig) = (hit.EffectConfig, hit.EffectAttrConfig);
        m_CasterFaceDirection = hit.CasterFaceDirection;
        m_PushDirection = GetHitDirection(hit, m_PushDirection);
    }

    private void ReadLaunchForces(AttackInfo hit, ACTION_STATE fromState)
    {
        ReadForceAttributes(BATTLE_EFFECT_ATTR_TYPE.HitFloatXForce, BATTLE_EFFECT_ATTR_TYPE.HitFloatYForce);
        yForce = ApplyCasterForceBonus(yForce, hit.Caster, BATTLE_EXTRA_ATTR.FloatDefInt);
        if (fromState == ACTION_STATE.Lying && BattleEffectsConfig.GetCanPatGround(m_HurtEffectConfig))
            ReadForceAttributes(BATTLE_EFFECT_ATTR_TYPE.HitFloatXForce3, BATTLE_EFFECT_ATTR_TYPE.HitFloatYForce3);
        else if (fromState != ACTION_STATE.Lying && yForce < 1)
            GameLog.LogWarningFormat("first float y force is <= 0, battleEffectAttr id: {0}, skillId: {1}", hit.EffectAttrConfig.id, hit.EffectConfig.skillID);
    }

    private void ReadForceAttributes(BATTLE_EFFECT_ATTR_TYPE x, BATTLE_EFFECT_ATTR_TYPE y) =>
        (xForce, yForce) = (GetEffectAttribute(m_HurtAttrConfig, x), GetEffectAttribute(m_HurtAttrConfig, y));

    /// <summary>Launches the actor into the air, using the current launch forces.</summary>
    private void ActFloat()
    {
        if (m_HurtEffectConfig == null)
            return;
        CanContinueFloat = BattleEffectsConfig.GetCanContinueFloat(m_HurtEffectConfig);
        SetLaunchSpeed(xForce, yForce);
        if (Owner.IsGrounded)
            Owner.EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnHitGround);
        if (Owner.IsHitGround && Owner.IsNormalGravityRate())
            StartGravityIncrease();
    }

    private void SetLaunchSpeed(int x, int y)
    {
        Owner.SetSpeedY(new FFactor(y));
        Owner.SetSpeedX(new FFactor((long)x * m_PushDirection));
    }

    /// <summary>Gradually increases the actor's gravity, so that hits cannot keep it in the air forever.</summary>
    private void StartGravityIncrease()
    {
        Owner.SetGraviteRate(false);
        int rate = GetEffectAttribute(m_HurtAttrConfig, BATTLE_EFFECT_ATTR_TYPE.FallBackBounceGravityRate);
        bool hasCustomRate = rate is not (0 or 1000);
        if (hasCustomRate)
            Owner.MultipyCurGraviteRate(new FFactor(rate));
        Owner.StartRepeatAddGravityRate(hasCustomRate ? new FFactor(rate) : FFactor.one);
    }

    /// <summary>Returns whether the hit stops, slams or launches airborne targets. Other hits do not change the flight.</summary>
    private static bool AffectsFlight(AttackInfo hit) =>
        BattleEffectsConfig.GetCanPatGround(hit.EffectConfig)
        || GetEffectAttribute(hit.EffectAttrConfig, BATTLE_EFFECT_ATTR_TYPE.BreakFloatDuration) > 0
        || GetEffectAttribute(hit.EffectAttrConfig, BATTLE_EFFECT_ATTR_TYPE.HitFloatYForce2) != 0
        || GetEffectAttribute(hit.EffectAttrConfig, BATTLE_EFFECT_ATTR_TYPE.HitFloatXForce2) != 0;

    private void OnHurted(int type, ReadOnlySpan<EventArg> args)
    {
        if (m_IsHard || !IsCurrent || GetHitArgument(args, 0) is not { } hit)
            return;
        if (!AffectsFlight(hit))
        {
            if (HasReaction(hit))
                PlayFloatHitAni();
            return;
        }
        m_ContinueFloatCount++;
        StoreHit(hit);
        ReadForceAttributes(BATTLE_EFFECT_ATTR_TYPE.HitFloatXForce2, BATTLE_EFFECT_ATTR_TYPE.HitFloatYForce2);
        m_IsPatGround = BattleEffectsConfig.GetCanPatGround(m_HurtEffectConfig);

        int holdTime = GetEffectAttribute(m_HurtAttrConfig, BATTLE_EFFECT_ATTR_TYPE.BreakFloatDuration);
        if (m_IsPatGround)
        {
            Owner.IsHitGround = false;
            ActFloat();
        }
        else if (CanContinueFloat && holdTime >= 1)
        {
            FloatStop(holdTime);
        }
        else if (CanContinueFloat)
        {
            ActFloat();
            PlayFloatHitAni();
        }
        if (!m_IsBreakFloat)
            UpdateUpStatus();
    }

    private void OnHitGround(int type, ReadOnlySpan<EventArg> args)
    {
        if (!IsCurrent)
            return;
        if (Owner.IsHitGround || Owner.IsLockHp)
        {
            m_Control.EnterState(ACTION_STATE.Lying, [], true);
            return;
        }
        Owner.IsHitGround = true;
        Owner.ClearMoveSpeed();
        if (m_IsPatGround)
            RelaunchAfterSlam();
        else
            Bounce();
    }

    /// <summary>Launches the actor again after a slam. The actor can still bounce when it lands.</summary>
    private void RelaunchAfterSlam()
    {
        m_IsPatGround = false;
        ReadForceAttributes(BATTLE_EFFECT_ATTR_TYPE.HitFloatXForce3, BATTLE_EFFECT_ATTR_TYPE.HitFloatYForce3);
        Owner.IsHitGround = false;
        Relaunch();
    }

    /// <summary>Launches the actor again and plays the matching animation, unless the launch has already ended on the ground.</summary>
    private void Relaunch()
    {
        bool hadBounced = Owner.IsHitGround;
        ActFloat();
        if (Owner.IsHitGround == hadBounced)
            UpdateUpStatus();
    }

    private void Bounce()
    {
        var (xForceType, yForceType) = m_ContinueFloatCount < 1
            ? (BATTLE_EFFECT_ATTR_TYPE.FallBackBounceForceX, BATTLE_EFFECT_ATTR_TYPE.FallBackBounceForceY)
            : (BATTLE_EFFECT_ATTR_TYPE.FallBackBounceForceX2, BATTLE_EFFECT_ATTR_TYPE.FallBackBounceForceY2);
        int x = m_HurtAttrConfig == null ? Global.fallBackForceX : GetEffectAttribute(m_HurtAttrConfig, xForceType);
        int y = GetEffectAttribute(m_HurtAttrConfig, yForceType);
        SetLaunchSpeed(x, y != 0 ? y : Global.fallBackForceY);
        PlayClip(Global.floatLowAniName);
    }

    /// <summary>Freezes the actor for the given time in ms before it is launched. The time is always 0, so the actor is launched in its next update.</summary>
    private void SetHardTime(int time)
    {
        HardType = HardType.Stop;
        m_IsHard = true;
        SetControlledTag(true);
        SetAbilityEnabled(false, UNIT_ABILITY_TYPE.Gravity);
        Owner.TimerController.AddTimer(HitStunTimerName, time, _onHitStunEnd ??= OnHitStunEnd);
    }

    private void OnHitStunEnd(ReadOnlySpan<EventArg> args)
    {
        EndHitStun();
        ActFloat();
    }

    private void EndHitStun()
    {
        if (!m_IsHard)
            return;
        m_IsHard = false;
        SetControlledTag(false);
        SetAbilityEnabled(true, UNIT_ABILITY_TYPE.Gravity);
    }

    /// <summary>Holds the actor in the air for the given time in ms, then launches it again.</summary>
    private void FloatStop(int time)
    {
        if (!m_IsBreakFloat)
            SetAbilityEnabled(false, UNIT_ABILITY_TYPE.Gravity);
        m_IsBreakFloat = true;
        m_BreakFloatDuration = time;
        BattleHelper.PlayBodyShakeExpression(Owner, m_HurtAttrConfig, m_CasterFaceDirection);
    }

    private void UpdateAirFreeze(int delta)
    {
        m_BreakFloatDuration -= delta;
        if (m_BreakFloatDuration >= 1)
            return;
        EndAirFreeze();
        Owner.StopBodyShake(true);
        Relaunch();
    }

    private void EndAirFreeze()
    {
        if (m_IsBreakFloat)
            SetAbilityEnabled(true, UNIT_ABILITY_TYPE.Gravity);
        m_IsBreakFloat = false;
    }

    private void UpdateUpStatus()
    {
        if (IsCurrent)
            EnterPhase(Owner.GetJumpSpeed() > 0 ? FloatPhase.Up : FloatPhase.Down);
    }

    private void EnterPhase(FloatPhase phase)
    {
        bool isNewPhase = phase != m_FloatPhase;
        m_FloatPhase = phase;
        m_LastY = Owner.GetPosition().y;
        if (isNewPhase && !m_IsPlayFloatHit)
            PlayPhaseClip();
    }

    private void PlayPhaseClip()
    {
        if (m_FloatPhase != FloatPhase.None)
            PlayClip(m_FloatPhase switch { FloatPhase.Up => Global.floatUpAniName, FloatPhase.Top => Global.floatTopAniName, _ => Global.floatDownAniName });
    }

    private void PlayFloatHitAni()
    {
        if (m_IsPlayFloatHit || !IsCurrent)
            return;
        PlayClip(_hitClips.Next(), _onHitClipEnd ??= OnHitClipEnd);
    }

    private void OnHitClipEnd()
    {
        m_IsPlayFloatHit = false;
        if (IsCurrent)
            PlayPhaseClip();
    }

    // Plays an animation clip. Clips with an onEnd callback are not interrupted by the rise and fall animations.
    private void PlayClip(string? clip, Action? onEnd = null)
    {
        m_IsPlayFloatHit = onEnd != null;
        Ani.PlayAnim("action_float", GetClipPath(clip), 1, onEnd);
    }
}

public enum FloatPhase
{
    /// <summary>The actor's rise and fall are not tracked, for example because the actor fell without being hit.</summary>
    None = 0,
    Up = 1,
    Top = 2,
    /// <summary>The actor is falling or bouncing off the ground.</summary>
    Down = 3,
}
