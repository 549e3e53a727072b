using Frameward.Game.Battle.Skills.Elements;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Shell.LuaHost;

namespace Frameward.Game.Battle.Skills;

// Handles button and joystick input, and direct requests to cast a skill.
public partial class SkillControl
{
    private const string SkillCancelShaderEffectName = "qiangzhiSB";

    /// <summary>Bit mask of the timeline layers that become active when the hero starts moving.</summary>
    private int m_ResponseDirJoystickMoveLayer;
    /// <summary>Bit mask of the timeline layers that become active when the hero stops moving.</summary>
    private int m_ResponseDirJoystickStopMoveLayer;
    /// <summary>The movement state that SetSingChargeMoveAni last handled. Used to detect when the hero starts or stops moving.</summary>
    private bool m_IsSingChargeMoving;

    /// <summary>Whether the player can move the actor with the joystick during the skill.</summary>
    public bool IsResponseDirJoystick { get; private set; }
    /// <summary>
    /// Bit mask of the movement directions that the current skill allows: 1 = all directions, 2 = forward, 4 = backward. If no bit is set, all directions are
    /// allowed.
    /// </summary>
    public FMask DirJoyMask { get; } = new(0);

    /// <summary>Whether the actor can still cast. Interrupting the previous cast may have stunned or killed it.</summary>
    private bool CanStillCast => m_Actor.IsAlive() && m_Actor.HasFreeSkillAbility();

    /// <summary>Casts a skill that does not belong to a slot.</summary>
    /// <param name="callback">Called when the skill has finished, or immediately if the cast is refused.</param>
    public void DoSkill(BattleSkill skill, Action? callback)
    {
        if (!m_Actor.CanFreeSkill(skill, out _, true, false))
        {
            callback?.Invoke();
            return;
        }
        if (IsInSkillState())
            Break(true);
        if (!CanStillCast)
        {
            callback?.Invoke();
            return;
        }
        CancelTimedCastPhase();
        EndCast();
        AddFinishCallback(callback);
        m_CurFreeSkill = skill;
        skill.Free();
    }

    /// <summary>Handles a skill button press. The press can continue the current combo, be buffered for later, or cast the next skill.</summary>
    /// <param name="callback">Called when the skill has finished, or immediately if the cast is refused. Not called if the press continues the current
    /// combo.</param>
    public void DoComboSkill(BattleComboSkill comboSkill, int angle, Action? callback)
    {
        if (comboSkill == CurFreeComboSkill && CheckComboSkillAction(comboSkill.SlotId, true))
            return;
        TryBufferButtonPress(comboSkill);
        if (!TryCastFromSlot(comboSkill, angle, callback))
            callback?.Invoke();
    }

    /// <summary>Returns whether the slot's next skill can be cast now. No costs are deducted.</summary>
    public bool CanDoComboSkill(BattleComboSkill comboSkill, out int phase, out BattleSkill? nextSkill, out int skillId, out bool isQte, bool autoDoCombo)
    {
        (phase, nextSkill, skillId, isQte) = (-1, null, 0, false);
        if (comboSkill == CurFreeComboSkill && CheckComboSkillAction(comboSkill.SlotId, autoDoCombo) || !comboSkill.CanUseSkill(0))
            return false;
        (phase, nextSkill, skillId, isQte) = ChooseNextSkill(comboSkill);
        return skillId != -1 && phase >= 0 && m_Actor.CanFreeSkill(nextSkill, out _, true, false);
    }

    /// <summary>Returns whether the skill timeline has combo elements at the current frame.</summary>
    /// <param name="autoDoCombo">Whether to also notify them that the slot's button was pressed.</param>
    public bool CheckComboSkillAction(int slotId, bool autoDoCombo)
    {
        bool hasCombo = false;
        foreach (var element in CurrentFrameElements)
        {
            if (element is not SkillActionCombo combo)
                continue;
            hasCombo = true;
            if (autoDoCombo && combo.GetActor() != null)
                combo.OnClickSkill(slotId);
        }
        return hasCombo;
    }

    /// <summary>Whether the current skill continues if the player presses its button now.</summary>
    internal bool IsComboWaitingForPress
    {
        get
        {
            foreach (var element in CurrentFrameElements)
                if (element is SkillActionCombo { IsWaitingForPress: true })
                    return true;
            return false;
        }
    }

    public void CheckComboSkillActionHitTarget(BattleSkill skill, BattleUnit unit)
    {
        foreach (var element in CurrentFrameElements)
            if (element is SkillActionCombo combo && combo.GetActor() != null && combo.GetCondition() == COMBO_TRIGGER_CONDITION.HitTarget)
                combo.OnHitTarget(skill, unit);
    }

    /// <summary>If the first skill of the given slot has breakSkillComboGroup set, resets the combos of the hero's other slots and returns true.</summary>
    public bool CheckBreakOtherCombos(BattleComboSkill comboSkill)
    {
        if (comboSkill.GetSkillByPhase(0) is not { IsBreakSkillComboGroup: true } first)
            return false;
        (m_Actor as BattleHero)?.BreakOtherComboSkill(comboSkill.SlotId, CurFreeComboSkill?.SlotId ?? -1, first.RealSkillConfig!.breakQteSkillComboGroup);
        return true;
    }

    /// <summary>Plays the visual effect shown when a skill cancels another one.</summary>
    public void PlayShadowMesh() => m_Actor.Avatar.PlayShaderEffect(SkillCancelShaderEffectName, 1);

    /// <summary>Handles the release of a slot's button. Interrupts the current skill if it only runs while its button is held.</summary>
    public void UpSkillJoystick(int slotId)
    {
        if (CurFreeComboSkill?.SlotId != slotId || m_CurFreeSkill is not { } skill)
            return;
        skill.SetSkillBtnUp(true);
        if (skill.CanBreak(SKILL_BREAK_CONDITION.ButtonUp))
            m_Actor.InterruptSkillAndResumeMovement();
    }

    /// <summary>Switches the current skill to the timeline layers for the new joystick angle. Does not move the targeting cursor.</summary>
    public void DragSkillJoystick(int slotId, int angle)
    {
        if (CurFreeComboSkill?.SlotId != slotId)
            return;
        foreach (var element in CurrentFrameElements)
        {
            if (element is not SkillActionJoystick { IsPlaying: true } joystick)
                continue;
            joystick.OnDragSkillJoystick(angle);
            return;
        }
    }

    /// <summary>Adds the given bits to DirJoyMask.</summary>
    public void SetResponDirJoyMask(int bits) => DirJoyMask.SetMask(bits, null);

    /// <summary>Allows movement in all directions.</summary>
    public void ClearResponDirJoyMask() => DirJoyMask.Clear();

    /// <summary>
    /// Sets whether the joystick can move the actor during the skill, and which timeline layers become active when the actor starts or stops moving.
    /// </summary>
    public void SetResponseDirJoystick(bool isResponse, int moveLayer, int stopMoveLayer)
    {
        IsResponseDirJoystick = isResponse;
        m_IsSingChargeMoving = false;
        m_ResponseDirJoystickMoveLayer = moveLayer;
        m_ResponseDirJoystickStopMoveLayer = stopMoveLayer;
        if (!isResponse)
            DirJoyMask.Clear();
        m_Actor.UpdateMoveCmd(true);
        if (m_Actor.IsWillMove())
            SetSingChargeMoveAni(true);
    }

    /// <summary>Activates the timeline layers for a moving or a standing hero, if the current skill allows the hero to move.</summary>
    public void SetSingChargeMoveAni(bool isMove)
    {
        if (m_CurSkillActionData == null || m_CurFreeSkill is not { } skill || m_Actor is not BattleHero)
        {
            m_IsSingChargeMoving = false;
            return;
        }
        bool canMove = Step switch
        {
            SKILL_STEP.Sing => skill.IsSingingCanMove,
            SKILL_STEP.Charge => skill.IsChargingCanMove,
            _ => IsResponseDirJoystick,
        };
        if (!canMove || m_ResponseDirJoystickMoveLayer == 0 || m_ResponseDirJoystickStopMoveLayer == 0 || isMove == m_IsSingChargeMoving)
            return;
        m_IsSingChargeMoving = isMove;
        SetSkillActionPlayLayer(isMove ? m_ResponseDirJoystickMoveLayer : m_ResponseDirJoystickStopMoveLayer);
    }

    private void AddFinishCallback(Action? callback)
    {
        if (callback != null)
            m_SkillCallBack.Add(callback);
    }

    private void TryBufferButtonPress(BattleComboSkill slot)
    {
        if (CanCheckSoft() && m_CurFreeSkill is { } skill && skill.HasSoftCheck() && m_IsEnterSoftPreInputDetect && !m_IsEnterPreComboDetectSoft)
        {
            CanDoComboSkill(slot, out _, out _, out int skillId, out _, true);
            if (skill.CanBeSoftBySkill(skillId))
                m_PreInputComboSkillSoft = slot;
        }

        // Before the first frame of a timeline, m_IsEnterPreInputDetect is not yet up to date, so evaluate its conditions here.
        bool takesPresses = m_CurLogicFrame == NoFrame ? CanInputDetect() && CanEnterPreInputDetect(false) : m_IsEnterPreInputDetect;
        if (takesPresses && !m_IsEnterPreComboDetect)
            (m_PreInputComboSkill, m_PreInputComboSkillSoft) = (slot, null);
    }

    private bool TryCastFromSlot(BattleComboSkill slot, int angle, Action? callback)
    {
        if (!slot.CanUseSkill(0))
            return false;
        var (phase, skill, skillId, isQte) = ChooseNextSkill(slot);
        if (skillId == -1 || !slot.CanUseSkill(skillId) || phase < 0)
            return false;
        if (!m_Actor.CanFreeSkill(skill, out string tip, true, true))
        {
            if (tip != "")
                GameLuaBridge.ShowNormalTip(tip);
            return false;
        }
        int freePhase = slot.FreePhase;
        if (Step is SKILL_STEP.Sing or SKILL_STEP.Charge)
            IsComboSkillAction = false;
        m_Actor.EndHitReactionAndReapplyMoveCommand();
        InterruptForNewCast(slot, skill, skillId);
        // Event listeners triggered by the calls above may have stunned the caster or cast another skill from this slot.
        if (!CanStillCast || slot.FreePhase != freePhase)
            return false;
        StartCastFromSlot(slot, angle, callback, isQte);
        return true;
    }

    /// <summary>Returns the next skill of the chain, or the slot's QTE skill if a script has enabled it. SkillId is -1 if there is no skill to cast.</summary>
    private (int Phase, BattleSkill? Skill, int SkillId, bool IsQte) ChooseNextSkill(BattleComboSkill slot)
    {
        int phase = slot.GetNextPhase(), skillId = slot.GetNextPhaseId();
        var skill = slot.GetSkillByPhase(phase);
        if (slot.m_CurFreeSkill is not { } lastSkill)
            return (phase, skill, skillId, skill is { IsQteSkill: true });

        var qte = slot.CurrentQteSkill;
        if (qte is { IsQteEnableFree: false })
            m_Actor.EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnLuaQteCheck, qte.RealSkillId);
        // A quick-time event (QTE) skill must be enabled by a script. If it continues a skill chain, the chain must also still be active.
        if (qte is not { IsQteEnableFree: true } || !lastSkill.IsSingleQte() && slot.FreePhase < 0)
            return (phase, skill, skillId, false);
        return (lastSkill.IsSingleQte() ? phase : slot.FreePhase, qte, qte.RealSkillId, true);
    }

    /// <summary>Interrupts the current cast, and resets the combos of other slots if the new skill requires it.</summary>
    private void InterruptForNewCast(BattleComboSkill slot, BattleSkill skill, int skillId)
    {
        var current = m_CurFreeSkill;
        bool interrupts = current != null && skill.CanInterruptSkill(current.RealSkillId);
        bool isOther = current != null && CurFreeComboSkill != slot;
        if (isOther && interrupts && IsInFreeSkillLogicFrame())
        {
            bool stopNow = CheckBreakOtherCombos(slot);
            PlayShadowMesh();
            ActiveBreak(stopNow);
        }
        else if (isOther && IsPlaySkillAction() && CanBreakAndEnterCombo(skillId))
        {
            if (current != null && current.CanBeSoftBySkill(skillId) && CanCheckSoft())
                CostSoftNextSkillCount();
            bool stopNow = CheckBreakOtherCombos(slot);
            if (interrupts)
                PlayShadowMesh();
            // Interrupt the current cast even if its first frame has not run yet, so that its finish events are raised.
            ActiveBreak(stopNow || interrupts);
        }
        else if (CurFreeComboSkill == null)
        {
            if (skill.IsBreakSkillComboGroup)
                (m_Actor as BattleHero)?.BreakOtherComboSkill(slot.SlotId);
            BreakOtherQteChainsIfConfigured(slot, skill);
        }
        else if (!isOther && IsInFreeSkillLogicFrame())
        {
            if (interrupts)
            {
                slot.RefreshComboPhase();
                Break(false, isByOwnButton: true);
                PlayShadowMesh();
            }
            BreakActions();
        }
        else if (current != null && !IsInSkillAction() && CurFreeComboSkill.IsQteMode())
            BreakOtherQteChainsIfConfigured(slot, skill);
    }

    private void BreakOtherQteChainsIfConfigured(BattleComboSkill slot, BattleSkill skill)
    {
        if (skill.RealSkillConfig is { breakQteSkillComboGroup: true })
            (m_Actor as BattleHero)?.BreakOtherQteComboSkill(slot.SlotId);
    }

    private void StartCastFromSlot(BattleComboSkill slot, int angle, Action? callback, bool isQte)
    {
        CancelTimedCastPhase();
        EndCast(slot);
        CurFreeComboSkill = slot;
        AddFinishCallback(callback);
        CurFreeAngle = angle;
        if (isQte && slot.m_CurFreeSkill is { } lastSkill && !slot.IsSingleQte())
        {
            m_CurFreeSkill = lastSkill.IsQteSkill ? lastSkill : lastSkill.m_QteTargetSkill;
            slot.FreeQte();
        }
        else
        {
            m_CurFreeSkill = (isQte ? slot.m_CurFreeSkill : null) ?? slot.GetNextPhaseSkill();
            slot.Free();
        }
        ClearPreInputComboSkill();
    }
}
