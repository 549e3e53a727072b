using Frameward.Game.Battle.Buffs.Kinds;
using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.FrameSync.Commands;
using Frameward.Game.Battle.Skills;
using Frameward.Game.Battle.Skills.Elements;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Battle.Units.Heroes;

// What a hero does when a command of its skill buttons fires, on every client in the same step.
public partial class BattleHero
{
    /// <summary>A fired skill command; angle is in whole degrees.</summary>
    public void OnFreeSkillCommand(int slot, JoyVec joy, FREE_SKILL_ACTION action, int angle)
    {
        if (!IsAlive())
            return;
        // Who is turned to stone struggles with the attack button.
        if (slot == (int)SKILL_SLOT.Normal && BuffController.GetFirstBuff((int)BUFF_TYPE.Stone) is StoneBuff stone)
        {
            stone.StoneClick(false);
            // A button pressed before holds the hero's aim until it is let go.
            if (action == FREE_SKILL_ACTION.Up)
                GetComboSkill(slot)?.OnPressUp(angle);
            return;
        }
        switch (action)
        {
            case FREE_SKILL_ACTION.Press:
                OnSlotPressed(slot, angle);
                break;
            case FREE_SKILL_ACTION.Drag:
                OnSlotDragged(slot, joy, angle);
                break;
            case FREE_SKILL_ACTION.Up:
                OnSlotReleased(slot, angle);
                break;
            case FREE_SKILL_ACTION.ManualBreak:
                OnManualBreak();
                break;
        }
    }

    /// <summary>Casts without a cursor, as agents do.</summary>
    public override void FreeSkillBySlotId(int slot, int angle, Action? callback)
    {
        if (GetComboSkill(slot) is not { } combo)
            return;
        combo.ResetCursorIfNotAiming();
        CastSlot(combo, angle, callback);
    }

    /// <summary>
    /// Presses the button that holds the skill; one that would only aim casts at once, as nobody will release it. The callback is never called.
    /// </summary>
    public override void FreeSkillBySkillId(int skillId, int angle, Action? callback)
    {
        if (FindSlot(skillId, true, true) is not { } slot)
            return;
        if (slot.ShouldCastOnPress)
            OnFreeSkillCommand(slot.SlotId, JoyVec.zero, FREE_SKILL_ACTION.Press, angle);
        else if (IsAlive())
            FreeSkillBySlotId(slot.SlotId, angle, null);
    }

    /// <summary>Where the running skill was aimed; <see cref="FVector3.up"/> when it has no cursor.</summary>
    public FVector3 GetCursorSkillFreePos() =>
        SkillController is { m_CurFreeSkill: { m_IsJoystick: true, m_JoystickData.joystickType: JOYSTICK_TYPE.Cursor }, CurFreeComboSkill: { } slot }
            ? slot.CastTargetPosition
            : FVector3.up;

    private void OnSlotPressed(int slotId, int angle)
    {
        if (GetComboSkill(slotId) is not { } slot)
            return;
        slot.OnPressDown();
        if (slot.ShouldCastOnPress)
            FreeSkillBySlotId(slotId, angle, null);
        else
            slot.CreateCursor(false);
    }

    private void OnSlotDragged(int slotId, JoyVec joy, int angle)
    {
        var slot = GetComboSkill(slotId);
        slot?.OnDrag(angle);
        if (slot is not { IsJoyCursorSkill: true })
            SkillController.DragSkillJoystick(slotId, angle);
        m_SkillJoyMoveDir = joy;
    }

    private void OnSlotReleased(int slotId, int angle)
    {
        AIOperationCheck();
        if (AIToggle)
            ResetAutoOpenAI();
        var slot = GetComboSkill(slotId);
        // Pressed in another life or round: what that one aimed at is no aim of this one.
        if (slot is { IsPressing: false })
            slot.ResetCursorIfNotAiming();
        slot?.OnPressUp(angle);
        SkillController.UpSkillJoystick(slotId);
        if (slot is { ShouldCastOnRelease: true })
            CastSlot(slot, angle, null);
    }

    private void CastSlot(BattleComboSkill slot, int angle, Action? callback)
    {
        LogicEventDispatcher.Instance.SendLogicEvent(LOGICEVENT_TYPE.OpenTreasureBoxBreak);
        SkillController.DoComboSkill(slot, angle, callback);
    }

    private void OnManualBreak()
    {
        if (SkillController.IsInSkillAction() && SkillController.m_CurFreeSkill?.CanBreak(SKILL_BREAK_CONDITION.ManualBreak) == true)
            BreakSkillAndResumeMovement();
    }
}
