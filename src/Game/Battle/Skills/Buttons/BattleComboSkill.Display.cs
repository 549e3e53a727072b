using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.View;

namespace Frameward.Game.Battle.Skills;

// Updates the skill button of the local hero and displays the aiming cursor.
public partial class BattleComboSkill
{
    private const int NoJoystick = -1;

    private SceneObject? m_CursorTran;
    private string? _cursorEffect;
    private UnitTimer? m_CursorDeathTimer;
    private FVector3 m_GraphicPostion;

    /// <summary>Updates the skill button with the joystick settings of the given skill in the combo chain.</summary>
    public void NotifySkillJoystick(int phase)
    {
        if (GetSkillByPhase(phase) is { m_IsJoystick: true, m_JoystickData: { } stick } skill)
            SendButtonEvent(LOGICEVENT_TYPE.Skill_UpdateJoystick, SlotId, stick.minAngle, stick.maxAngle, (int)stick.joystickType, skill.JoyStateCanDrag());
        else
            SendButtonEvent(LOGICEVENT_TYPE.Skill_UpdateJoystick, SlotId, 0, 0, NoJoystick, false);
    }

    /// <summary>Updates the skill button after a skill has been replaced. If a skill chain is active, the update is delayed until the chain ends.</summary>
    internal void UpdateButtonAfterSkillChange(BattleSkill skill)
    {
        if (FreePhase != NoPhase || FindSkillAtPhase(0) != skill)
            return;
        SendButtonEvent(LOGICEVENT_TYPE.Skill_UpdatePhase, SlotId, 0, 0);
        NotifySkillJoystick(0);
    }

    public void UpdateGraphic(int delta, float lerpValue)
    {
        bool isMoving = GetActiveCursorSettings() != null;
        if (m_CursorTran == null || !isMoving && !IsMovingJoyCursorSkill)
            return;
        // While the aiming stick is released, the cursor does not move and m_LastFramePosition is not updated.
        if (lerpValue >= 1 || !isMoving)
            m_GraphicPostion = m_CursorPosition;
        else if (m_GraphicPostion != m_CursorPosition)
            m_GraphicPostion = FVector3.Lerp(m_LastFramePosition, m_CursorPosition, lerpValue);
        m_CursorTran.WorldPosition = m_GraphicPostion.vector3;
    }

    private void SendButtonEvent(LOGICEVENT_TYPE type, params ReadOnlySpan<EventArg> args)
    {
        if (Owner.IsMainActor())
            LogicEventDispatcher.Instance.SendLogicEvent(type, args);
    }

    private void ResetButtonToFirstSkill()
    {
        SendButtonEvent(LOGICEVENT_TYPE.Skill_UpdatePhase, SlotId, 0, 0);
        SendButtonEvent(LOGICEVENT_TYPE.UpdateSkillActionComboPhase, SlotId, 0, 0);
    }

    private void UpdateButtonCooldown() => SendButtonEvent(LOGICEVENT_TYPE.Skill_CDUpdate, SlotId, m_RealCdTime, m_RealCdTime - m_HasCoolTime);

    /// <summary>
    /// Resets the button's joystick settings to those of the first skill. If isCooldownFinished is true, also removes the cooldown from the button.
    /// </summary>
    private void ResetButtonState(bool isCooldownFinished)
    {
        if (isCooldownFinished)
            SendButtonEvent(LOGICEVENT_TYPE.Skill_CDFinish, SlotId);
        NotifySkillJoystick(0);
    }

    /// <summary>Shows the aiming cursor, but only to the player who is aiming, and to spectators of this player.</summary>
    private void ShowCursorObject(string? effect)
    {
        if (!BattleView.IsShown || Owner != Owner.CurScene.ViewedHero)
            return;
        if (effect != _cursorEffect)
            ReleaseCursorObject();
        _cursorEffect = effect;
        m_CursorTran ??= BattleView.Effects.SpawnEffect(effect ?? "", true, BattleQualitySetting.EffQualityLevel(Owner.EntityIndex));
        if (m_CursorTran == null)
        {
            GameLog.LogErrorFormat("Skill {0} creation Cursor error!", effect);
            return;
        }
        StopCursorTimer();
        m_GraphicPostion = m_CursorPosition;
        m_CursorTran.Active = true;
        m_CursorTran.WorldPosition = m_CursorPosition.vector3;
    }

    private void HideCursorObject(int delay)
    {
        if (m_CursorTran == null)
            return;
        StopCursorTimer();
        if (delay > 0)
            // Include the slot id in the timer's name, because AddTimer reuses an existing timer with the same name.
            m_CursorDeathTimer = Owner.TimerController.AddTimer($"{Owner.EntityIndex}Cursor{SlotId}", delay, OnCursorHideTimer);
        else
            m_CursorTran.Active = false;
    }

    private void OnCursorHideTimer(ReadOnlySpan<EventArg> args) => HideCursorObject(0);

    private void ReleaseCursorObject()
    {
        StopCursorTimer();
        if (m_CursorTran != null)
            BattleView.Effects.Release(m_CursorTran);
        m_CursorTran = null;
    }

    private void StopCursorTimer()
    {
        m_CursorDeathTimer?.Destroy();
        m_CursorDeathTimer = null;
    }
}
