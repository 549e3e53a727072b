using Frameward.Game.Battle.Buffs.Kinds;
using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.FrameSync.Commands;
using Frameward.Game.Battle.Skills;
using Frameward.Game.Battle.Skills.Elements;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Battle.Units.Heroes;

// Skill commands of a hero. All clients execute them in the same logic step.
public partial class BattleHero
{
    /// <summary>Executes a skill command. The angle is in degrees.</summary>
    public void OnFreeSkillCommand(int slot, JoyVec joy, FREE_SKILL_ACTION action, int angle)
    {
        if (!IsAlive())
            return;
        // A petrified hero uses the basic attack button to break free.
        if (slot == (int)SKILL_SLOT.Normal && BuffController.GetFirstBuff((int)BUFF_TYPE.Stone) is StoneBuff stone)
        {
            if (action == FREE_SKILL_ACTION.Press)
                stone.StoneClick(false);
            // If the hero was petrified while aiming, releasing the button must still cancel aiming mode.
            else if (action == FREE_SKILL_ACTION.Up)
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
                TryInterruptSkillOnPlayerCommand();
                break;
        }
    }

    /// <summary>
    /// Simulates a press of the given slot's skill button, but without manual aiming. Casts the slot's next skill, continues the current combo, or buffers the
    /// press.
    /// </summary>
    public override void FreeSkillBySlotId(int slot, int angle, Action? callback)
    {
        if (GetComboSkill(slot) is not { } combo)
            return;
        combo.ResetCursorIfNotAiming();
        CastSkillInSlot(combo, angle, callback);
    }

    /// <summary>Finds the slot that contains the given skill, and casts the next skill in that slot's combo. The callback is never called.</summary>
    public override void FreeSkillBySkillId(int skillId, int angle, Action? callback)
    {
        if (FindSlotWithSkill(skillId, true, true) is not { } slot)
            return;
        if (slot.ShouldCastOnPress)
            SimulatePress(slot, angle);
        else if (IsAlive())
            FreeSkillBySlotId(slot.SlotId, angle, null);
    }

    /// <summary>Returns the target position of the current skill, or <see cref="FVector3.up"/> if the skill is not aimed with a cursor.</summary>
    public FVector3 GetCursorSkillFreePos() =>
        SkillController is { m_CurFreeSkill: { m_IsJoystick: true, m_JoystickData.joystickType: JOYSTICK_TYPE.Cursor }, CurFreeComboSkill: { } slot }
            ? slot.CastTargetPosition
            : FVector3.up;

    /// <summary>Presses the button of the given slot. Releases it when the cast has ended, or immediately if there is no cast.</summary>
    private void SimulatePress(BattleComboSkill slot, int angle)
    {
        slot.ReleaseSimulatedPress(); // a script may press the button again during the cast
        bool isHeldByPlayer = slot.IsPressing;
        OnFreeSkillCommand(slot.SlotId, JoyVec.zero, FREE_SKILL_ACTION.Press, angle);
        if (isHeldByPlayer || !slot.IsPressing)
            return;
        slot.MarkPressAsSimulated();
        if (SkillController.CurFreeComboSkill != slot && SkillController.m_PreInputComboSkill != slot)
            slot.ReleaseSimulatedPress();
    }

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
        // Reset the aim if the button press was cancelled, for example by the hero's death.
        if (slot is { IsPressing: false })
            slot.ResetCursorIfNotAiming();
        slot?.OnPressUp(angle);
        SkillController.UpSkillJoystick(slotId);
        if (slot is { ShouldCastOnRelease: true })
            CastSkillInSlot(slot, angle, null);
    }

    private void CastSkillInSlot(BattleComboSkill slot, int angle, Action? callback)
    {
        LogicEventDispatcher.Instance.SendLogicEvent(LOGICEVENT_TYPE.OpenTreasureBoxBreak);
        SkillController.DoComboSkill(slot, angle, callback);
    }

    private void TryInterruptSkillOnPlayerCommand()
    {
        if (SkillController.IsInSkillAction() && SkillController.m_CurFreeSkill?.CanBreak(SKILL_BREAK_CONDITION.ManualBreak) == true)
            InterruptSkillAndResumeMovement();
    }
}
