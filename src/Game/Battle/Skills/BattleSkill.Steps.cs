using Frameward.Game.Battle.Skills.Elements;
using Frameward.Game.Battle.Skills.Timeline;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Battle.View.Huds;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Shell.LuaHost;

namespace Frameward.Game.Battle.Skills;

// Handles the cast time, charging, aiming and channelling of a skill. The caster's action states decide when each phase ends.
public partial class BattleSkill
{
    private const int m_ChargeMinTime = 10;
    private const int NoChargeStage = -1;

    /// <summary>The duration of the latest cast time in ms. Later reductions do not change it.</summary>
    private int m_SingTime;
    private int m_SingPastTime;
    private bool m_IsSinging;
    private bool m_IsPlayedSingMaxEff;

    private SkillConfig.ChargeStage[] _chargeStages = [];
    private int m_ChargeStage = NoChargeStage;
    private int m_ChargePastTime;
    private int m_ChargeMaxTime;
    private int m_MaxChargeFreeTime;
    private bool m_IsCharging;
    private bool m_IsPlayedChargeMaxEff;

    private int m_GuideSpellTime;
    private int m_GuideSpellLeftTime;
    private bool _isInAimingPhase;

    public bool m_IsGuideSpelling { get; private set; }

    /// <summary>The remaining time of the channel in ms.</summary>
    internal int RemainingChannelTime => m_GuideSpellLeftTime;

    /// <summary>
    /// Whether the skill is in a timed phase, such as charging. If the actor enters a non-skill state during this phase, the cast is interrupted.
    /// </summary>
    internal bool IsInTimedCastPhase => m_IsSinging || m_IsCharging || _isInAimingPhase || m_IsGuideSpelling;

    /// <summary>Whether the cast time or charging phase has just ended and the next phase of the cast has not started yet.</summary>
    internal bool IsStartingNextCastPhase { get; private set; }

    private static BattleGlobalConfig Global => DataManager.GetContainer<BattleGlobalsConfig>().Global;
    private bool IsButtonHeld => m_ComboSkill is { IsPressing: true };
    /// <summary>Whether the caster cannot turn during the aiming phase. Always false while the player can move the caster with the joystick.</summary>
    private bool IsTurningDisabledWhileAiming => !SkillController.IsResponseDirJoystick && m_JoystickData is { isMovingDontTurn: true };

    public bool IsNeedSingSkill() => GetReducedSingTime() > 0;
    public bool IsNeedCharging() => m_IsCharge && IsButtonHeld;
    public bool IsCharging() => m_IsCharging && IsButtonHeld;
    public bool IsGuideSpellSkill() => RealSkillConfig is { isGuideSkill: true };
    public bool IsSingTimeOut() => m_SingPastTime >= m_SingTime;
    public bool IsChargeTimeOut() => m_ChargePastTime >= m_MaxChargeFreeTime;
    public bool IsGuideSpellTimeOut() => m_GuideSpellLeftTime < 1;

    /// <summary>Returns whether the player can aim as soon as the button is pressed.</summary>
    public bool JoyStateCanDrag() =>
        m_IsJoystick && (IsNeedSingSkill() ? m_joyUsePhase == JoyUsePhase.Sing : !m_IsCharge || m_joyUsePhase == JoyUsePhase.Charge);

    public void UpdateLogic(int delta)
    {
        if (m_IsCoolDown)
            AdvanceCooldown(delta);
        if (m_IsSinging)
            UpdateCastProgress(delta);
        else if (m_IsCharging)
            UpdateCharge(delta);
        else if (m_IsGuideSpelling)
            UpdateChannelling(delta);
        CheckChangeSkillId();
        ExitQteIfScriptEnded();
        if (_isQteTargetSkillOutdated)
            RecreateQteFollowUpSkill();
        m_QteTargetSkill?.UpdateLogic(delta);
    }

    /// <summary>Extends the cast time, or shortens the channel, when the caster is hit.</summary>
    public void OnHurt()
    {
        if (m_IsSinging)
            m_SingPastTime = Math.Max(m_SingPastTime - RealSkillConfig!.delSingTimeOnHurt, 0);
        else if (m_IsGuideSpelling)
            m_GuideSpellLeftTime = Math.Max(m_GuideSpellLeftTime - RealSkillConfig!.delGuideTimeOnHurt, 0);
    }

    // Cast time

    /// <summary>Starts casting the skill, or restarts the cast with a follow-up timeline.</summary>
    /// <param name="data">The follow-up timeline, or null to start with the default timeline.</param>
    public void StartSingSkill(SkillActionData? data)
    {
        m_IsSinging = true;
        m_IsPlayedSingMaxEff = false;
        m_SingPastTime = 0;
        m_SingTime = GetReducedSingTime();
        SkillController.PlaySingSkillAction(data ?? m_SingActionData, m_SingTime, IsSingingCanMove, data != null);
        if (data == null && m_IsSinging)
            SendOwnerEvent(BATTLE_UNIT_EVENT.OnLuaSkillSingStart, RealSkillId, m_HashCode);
        StartAimingDuringCast(JoyUsePhase.Sing);
    }

    public void FinishSingSkill()
    {
        int playbackId = SkillController.PlaybackId;
        IsStartingNextCastPhase = true;
        EndSingSkill();
        SendOwnerEvent(BATTLE_UNIT_EVENT.OnLuaSkillSingFinish, RealSkillId, m_HashCode);
        if (TryFinishCastPhase(playbackId))
            StartChargeOrMainTimeline();
        IsStartingNextCastPhase = false;
    }

    public void OnBreakSingSkill() => EndSingSkill();

    // Charging

    /// <summary>Starts charging the skill, or restarts the charge with a follow-up timeline.</summary>
    /// <param name="data">The follow-up timeline, or null to start with the default timeline.</param>
    public void StartChargeSkill(SkillActionData? data)
    {
        m_IsCharging = true;
        m_IsPlayedChargeMaxEff = false;
        m_ChargeStage = NoChargeStage;
        m_ChargePastTime = 0;
        m_ChargeMaxTime = _chargeStages is [.., var last] ? Math.Max(ReduceByPermille(last.time, m_ChargeReduce), 0) : 0;
        m_MaxChargeFreeTime = Math.Max(ReduceByPermille(SkillsConfig.GetMaxChargeFreeTime(RealSkillConfig), m_MaxChargeFreeTimeReduce), 0);
        SkillController.PlayChargeSkillAction(data ?? m_ChargeActionData, IsChargingCanMove, data != null);
        if (data == null && m_IsCharging)
            SendOwnerEvent(BATTLE_UNIT_EVENT.OnLuaStartSkillCharge, RealSkillId);
        StartAimingDuringCast(JoyUsePhase.Charge);
    }

    public void FinishChargeSkill()
    {
        int playbackId = SkillController.PlaybackId;
        IsStartingNextCastPhase = true;
        EndChargeSkill();
        if (TryFinishCastPhase(playbackId))
            DoSkill();
        IsStartingNextCastPhase = false;
    }

    public void OnBreakChargeSkill() => EndChargeSkill();

    // Aiming

    /// <summary>Unused. Starts an aiming phase that lasts until the skill button is released.</summary>
    public void StartJoystickSkill()
    {
        m_ComboSkill?.IsJoyCursorSkill = true;
        m_ComboSkill?.CreateCursor(true);
        if (IsTurningDisabledWhileAiming)
            SkillController.DisableAbility(UNIT_ABILITY_TYPE.ChangeDirection);
        UpdateJoyCanUse();
        _isInAimingPhase = true;
        SkillController.PlayJoystickSkillAction();
    }

    public void FinishJoystickSkill()
    {
        EndJoystickSkill();
        if (m_joyUsePhase == JoyUsePhase.Sing)
            StartChargeOrMainTimeline();
        else
            DoSkill();
    }

    public void OnBreakJoystickSkill() => EndJoystickSkill();

    // Channelling

    public void FinishGuideSpell()
    {
        EndGuideSpell();
        SkillController.ForceFinish();
    }

    public void EndGuideSpell()
    {
        if (!m_IsGuideSpelling)
            return;
        m_IsGuideSpelling = false;
        m_Owner.ActiveProgressHud(HUD_TYPE.SkillSpell, false);
    }

    /// <summary>Ends all timed phases of the cast (cast time, charging, aiming and channelling) and hides their progress bars.</summary>
    internal void EndTimedCastPhases()
    {
        EndSingSkill();
        EndChargeSkill();
        EndJoystickSkill();
        EndGuideSpell();
    }

    /// <summary>Returns the duration reduced by the given rate. The rate is in thousandths.</summary>
    private static int ReduceByPermille(int time, int rate) => time - time * new FFactor(rate);

    private int GetReducedSingTime() => Math.Max(ReduceByPermille(SkillsConfig.GetSingTime(RealSkillConfig), m_SingReduce), 0);

    private void StartChargeOrMainTimeline()
    {
        if (IsNeedCharging())
            StartChargeSkill(null);
        else
            DoSkill();
    }

    /// <summary>Ends the timeline of the casting or charging phase. Returns false if the cast was interrupted or the caster has died.</summary>
    private bool TryFinishCastPhase(int playbackId) => !WasCastInterrupted(playbackId) && SkillController.FinishContinueStatus() && m_Owner.IsAlive();

    private void UpdateCastProgress(int delta)
    {
        var castSpeed = m_Owner.UnitData.Attr?.GetActualCastSpeed() ?? FFactor.one;
        m_SingPastTime += (castSpeed * BattleSkillDefine.FGlobalCastSpeedFactor * delta).integer;
        if (RealSkillConfig!.isSingUi)
            m_Owner.SetProgressHudValue(HUD_TYPE.SkillSing, m_SingPastTime, m_SingTime);
        if (!RealSkillConfig.isSingEffect || !IsSingTimeOut() || m_IsPlayedSingMaxEff)
            return;
        m_IsPlayedSingMaxEff = true;
        m_Owner.GetHud<UnitSkillSingHud>(HUD_TYPE.SkillSing)?.PlayEff(Global.skillSingEffect);
    }

    private void EndSingSkill()
    {
        if (!m_IsSinging)
            return;
        m_IsSinging = false;
        if (IsSingingCanMove)
            SkillController.ResetIsComboSkillAction();
        m_Owner.ActiveProgressHud(HUD_TYPE.SkillSing, false);
        SendOwnerEvent(BATTLE_UNIT_EVENT.OnLuaSkillSingEnd, RealSkillId, m_HashCode);
        EndAiming();
    }

    private void UpdateCharge(int delta)
    {
        m_ChargePastTime += delta;
        if (m_ChargePastTime < m_ChargeMinTime)
            return;
        if (SkillCommonConfig.GetIsChargeUi(RealSkillConfig!))
            m_Owner.SetProgressHudValue(HUD_TYPE.SkillCharge, m_ChargePastTime, m_ChargeMaxTime);
        if (!RealSkillConfig!.isChargeEffect || m_ChargePastTime < m_ChargeMaxTime || m_IsPlayedChargeMaxEff)
            return;
        m_IsPlayedChargeMaxEff = true;
        m_Owner.GetHud<UnitSkillChargeHud>(HUD_TYPE.SkillCharge)?.PlayEff(Global.skillChargeEffect);
    }

    private void EndChargeSkill()
    {
        if (!m_IsCharging)
            return;
        m_IsCharging = false;
        if (IsChargingCanMove)
            SkillController.ResetIsComboSkillAction();
        for (int i = 0; i < _chargeStages.Length; i++)
            if (m_ChargePastTime >= _chargeStages[i].time - (long)_chargeStages[i].time * m_ChargeReduce / 1000)
                m_ChargeStage = i;
        m_Owner.ActiveProgressHud(HUD_TYPE.SkillCharge, false);
        SendOwnerEvent(BATTLE_UNIT_EVENT.OnLuaEndSkillCharge, RealSkillId, OriginalBaseSkillId);
        EndAiming();
    }

    /// <summary>Returns the timeline for the charge stage that was reached, and resets the stage. Returns null if no stage was reached.</summary>
    private SkillActionData? ConsumeChargeStageTimeline()
    {
        if (!m_IsCharge || m_ChargeStage == NoChargeStage)
            return null;
        string name = (m_ChargeStage < _chargeStages.Length ? _chargeStages[m_ChargeStage].sa : null) ?? "";
        m_ChargeStage = NoChargeStage;
        if (m_ChargeStageSkillActions.TryGetValue(name, out var timeline) && timeline.framesData.Length > 0)
            return timeline;
        GameLog.LogWarning($"ChargeStageAction is null! name:{name}");
        return null;
    }

    private void EndJoystickSkill()
    {
        if (!_isInAimingPhase)
            return;
        _isInAimingPhase = false;
        if (IsTurningDisabledWhileAiming)
            SkillController.RecoverAbility(UNIT_ABILITY_TYPE.ChangeDirection);
        EndAiming();
    }

    private void StartChannelling(SkillActionData? timeline)
    {
        m_IsGuideSpelling = true;
        m_GuideSpellLeftTime = m_GuideSpellTime;
        SkillController.PlayGuideSpellSkillAction(timeline);
    }

    private void UpdateChannelling(int delta)
    {
        m_GuideSpellLeftTime -= delta;
        m_Owner.SetProgressHudValue(HUD_TYPE.SkillSpell, m_GuideSpellLeftTime, m_GuideSpellTime);
    }

    private void StartAimingDuringCast(JoyUsePhase step)
    {
        // An event listener may already have ended the casting or charging phase.
        if (m_ComboSkill is not { } slot || m_joyUsePhase != step || !m_IsSinging && !m_IsCharging)
            return;
        UpdateJoyCanUse();
        if (m_JoystickData is not { joystickType: JOYSTICK_TYPE.Cursor })
            return;
        slot.IsJoyCursorSkill = true;
        slot.CreateCursor(true);
    }

    private void EndAiming()
    {
        m_ComboSkill?.HideCursor();
        m_ComboSkill?.IsJoyCursorSkill = false;
    }

    private void UpdateJoyCanUse()
    {
        if (m_ComboSkill != null && m_Owner is BattleHero && m_Owner.IsMainActor())
            GameLuaBridge.UpdateSkillFreeingSkillJoyCanUse(m_ComboSkill.SlotId, true, (int?)m_JoystickData?.joystickType ?? -1);
    }
}
