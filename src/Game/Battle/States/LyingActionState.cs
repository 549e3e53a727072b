using Frameward.Game.Battle.Buffs;
using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Monsters;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Battle.States;

/// <summary>State of an actor that is lying on the ground. It gets up after a while, or dies if it has no HP left.</summary>
public sealed class LyingActionState() : HitReactionState(ACTION_STATE.Lying)
{
    private static readonly UNIT_ABILITY_TYPE[] _disabledAbilities = [UNIT_ABILITY_TYPE.Move, UNIT_ABILITY_TYPE.ChangeDirection];
    private static readonly UNIT_ABILITY_TYPE[] _abilitiesDisabledWhileStandingUp =
        [UNIT_ABILITY_TYPE.BeHit, UNIT_ABILITY_TYPE.BeGrab, UNIT_ABILITY_TYPE.BeTargeted];

    private readonly string? m_LyingAniName = Global.floatFallAniName;
    private readonly string? m_GetupAniName = ClientPlayer.IsPvp ? Global.getupAniNamePvp : Global.getupAniName;
    private readonly int m_StandUpAddBuffId = ClientPlayer.IsPvp ? Global.standupAddBuffPvp : Global.standupAddBuff;
    private ClipCycle m_LyingHitAniNames = new(nameof(Global.lyingHitAniNames), Global.lyingHitAniNames);

    // Durations of the BeHurt, Crouch and Standup phases, in ms
    private int beHurtTime;
    private int crouchTime;
    private int standUpTime;
    // Time in the current status, in ms
    private int runTime;

    private LyingStatus m_Status;
    private bool m_IsConstrantAbility;
    private bool m_IsAddStandupBuff;
    private int m_PushDirection;

    /// <summary>The time in ms until the actor has got up, or 0 if it has not started to get up.</summary>
    internal int StandUpTimeLeft => m_Status == LyingStatus.Standup ? standUpTime - runTime : 0;

    private bool IsOwnerFeigningDeath => Owner is BattleMonster { IsFakeDead: true };

    /// <summary>Returns the current phase of the knockdown, or the last phase if the actor is no longer knocked down.</summary>
    public LyingStatus GetCurLyingStatus() => m_Status;

    /// <param name="data">Either empty, or <see cref="LyingStateParam.GoToLyingPhase"/> followed by the initial <see cref="LyingStatus"/>.</param>
    public override void OnEnter(ACTION_STATE fromState, ReadOnlySpan<EventArg> data)
    {
        m_IsAddStandupBuff = false;
        m_Status = LyingStatus.None;
        runTime = 0;
        SetLying(true);

        if (data.IsEmpty && fromState == ACTION_STATE.Sleep)
            EnterStatus(LyingStatus.Standup);
        else if (data.IsEmpty)
            LieDown(IsOwnerFeigningDeath ? LyingStatus.FakeDead : LyingStatus.BeHurt);
        else if (data is not [{ Int: (int)LyingStateParam.GoToLyingPhase }, var status])
            return;
        else if (IsOwnerFeigningDeath)
            LieDown(LyingStatus.FakeDead);
        else
            EnterStatus((LyingStatus)status.Int);
    }

    public override void OnUpdate(int delta)
    {
        runTime += delta;
        switch (m_Status)
        {
            case LyingStatus.BeHurt when runTime >= beHurtTime:
                EnterStatus(LyingStatus.Crouch);
                break;
            case LyingStatus.Crouch when runTime >= crouchTime && Owner.IsReadyDead():
            case LyingStatus.FakeDead when Owner.IsReadyDead(): // killed while playing dead
                Owner.Dead(false);
                break;
            case LyingStatus.Crouch when runTime >= crouchTime:
                EnterStatus(IsOwnerFeigningDeath ? LyingStatus.FakeDead : LyingStatus.Standup);
                break;
            case LyingStatus.Standup when runTime >= standUpTime || Owner.IsReadyDead():
                ExitLying();
                break;
        }
    }

    public void EnterStatus(LyingStatus status)
    {
        var previous = m_Status;
        m_Status = status;
        runTime = 0;

        var events = Owner.EventDispatcher;
        if (status == LyingStatus.Crouch)
            events.SendLogicEvent(BATTLE_UNIT_EVENT.OnEnterLyingCrouch);
        else if (previous == LyingStatus.Crouch)
            events.SendLogicEvent(BATTLE_UNIT_EVENT.OnExitLyingCrouch);
        if (status == LyingStatus.FakeDead)
            events.SendLogicEvent(BATTLE_UNIT_EVENT.OnUnitFakeDeadStatus, true);

        if (status != LyingStatus.Standup || previous == LyingStatus.Standup)
            return;
        if (previous == LyingStatus.FakeDead)
            events.SendLogicEvent(BATTLE_UNIT_EVENT.OnUnitFakeDeadStatus, false);
        if (IsCurrent)
            StandUp();
    }

    public void ExitLying()
    {
        if (m_Status != LyingStatus.Standup)
            return;
        Owner.StateController.SetState(UNIT_S_STATE.StandUp, clear: true);
        if (Owner.IsReadyDead())
            Owner.Dead(false);
        else
            m_Control.EnterState(ACTION_STATE.Idle, [], true);
    }

    /// <summary>
    /// Handles a hit on an actor that is lying on the ground. If the actor is waiting to get up, the hit restarts its get-up timer, unless the actor has no HP
    /// left or the hit only deals damage.
    /// </summary>
    public void BeHit(ReadOnlySpan<EventArg> data)
    {
        var hit = GetHitArgument(data, 0);
        if (hit != null && !HasReaction(hit))
            return;
        Ani.PlayAnim("action_hurt", GetClipPath(m_LyingHitAniNames.Next()));
        if (m_Status == LyingStatus.None || m_Status is LyingStatus.BeHurt or LyingStatus.Crouch && !Owner.IsReadyDead())
            EnterStatus(LyingStatus.BeHurt);
        if (hit == null || !BattleEffectsConfig.GetCanSweep(hit.EffectConfig))
            return;
        m_PushDirection = GetHitDirection(hit, m_PushDirection);
        Owner.SetSpeedY(new FFactor(GetEffectAttribute(hit.EffectAttrConfig, BATTLE_EFFECT_ATTR_TYPE.SweepFloorYForce)));
        Owner.SetSpeedX(new FFactor((long)GetEffectAttribute(hit.EffectAttrConfig, BATTLE_EFFECT_ATTR_TYPE.SweepFloorXForce) * m_PushDirection));
    }

    public override void AfterExit()
    {
        if (m_Status == LyingStatus.Crouch && !IsCurrent)
            Owner.EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnExitLyingCrouch);
    }

    protected override void OnInit()
    {
        if ((Owner.ProtectType == ProtectType.Pvp ? Global.getUpDurationPvps : Global.getUpDurations) is [var hurt, var crouch, var standUp, ..])
            (beHurtTime, crouchTime, standUpTime) = (hurt, crouch, standUp);
    }

    protected override void OnDoExit(ACTION_STATE toState)
    {
        SetStandUpImmunity(false);
        SetLying(false);
    }

    private void LieDown(LyingStatus status)
    {
        Ani.PlayAnim("action_lying", GetClipPath(m_LyingAniName));
        m_LyingHitAniNames.Restart();
        EnterStatus(status);
    }

    private void StandUp()
    {
        if (Owner.IsReadyDead())
        {
            Owner.Dead(false);
            return;
        }
        if (!m_IsAddStandupBuff && m_StandUpAddBuffId != 0)
        {
            m_IsAddStandupBuff = true;
            BuffControl.TryAddBuff(m_StandUpAddBuffId, 0, 0, Owner, Owner, false, null);
        }
        if (!IsCurrent)
            return;
        Owner.StateController.SetState(UNIT_S_STATE.StandUp, clear: false);
        SetStandUpImmunity(true);
        Ani.PlayAnim("action_lying", GetClipPath(m_GetupAniName));
    }

    private void SetLying(bool isLying)
    {
        Owner.StateController.SetState(UNIT_S_STATE.Lying, clear: !isLying);
        SetAbilitiesEnabled(!isLying, _disabledAbilities);
    }

    private void SetStandUpImmunity(bool isUntargetable)
    {
        if (isUntargetable == m_IsConstrantAbility)
            return;
        m_IsConstrantAbility = isUntargetable;
        SetAbilitiesEnabled(!isUntargetable, _abilitiesDisabledWhileStandingUp);
    }
}

public enum LyingStatus
{
    None = 0,
    BeHurt = 1,
    /// <summary>The actor still lies on the ground, but can cast skills that have the precondition Lying_Crouch.</summary>
    Crouch = 2,

    /// <summary>The monster plays dead until a battle script makes it stand up.</summary>
    FakeDead = 3,

    Standup = 4,
}

public enum LyingStateParam
{
    GoToLyingPhase = 0,
}
