using Frameward.Game.Battle.Skills.Elements;
using Frameward.Game.Battle.Units.Heroes;

namespace Frameward.Game.Battle.Skills;

// The point on the ground that the player aims at while the button is held. It moves whether or not anybody sees it.
public partial class BattleComboSkill
{
    private const int CastOnButtonRelease = 1;

    private bool _isCastStepAiming;
    private bool _isTurningDisabled;
    private bool _hasCursor;
    private FVector3 m_CursorPosition;
    private FVector3 m_LastFramePosition;

    // From the owner to the cursor, so that the cursor goes with it.
    private FVector3 m_LastOpposePosition;

    /// <summary>The button aims: because of the first skill, or while a step of the cast does.</summary>
    public bool IsJoyCursorSkill { get => _isCastStepAiming || JudgeIsJoyCursorSkill(); set => _isCastStepAiming = value; }

    /// <summary>
    /// Also where the first skill is aimed, unless the release will cast what comes next: a later phase, a follow-up or a combo need not be aimed.
    /// </summary>
    public bool ShouldCastOnPress => !IsJoyCursorSkill || !_isCastStepAiming && !ShouldCastOnRelease;
    public bool ShouldCastOnRelease =>
        (GetNextPhaseSkill() ?? (JudgeIsJoyCursorSkill() ? FollowUp : null)) is { RealSkillConfig.skillFreeBtnState: CastOnButtonRelease };

    public bool IsMovingJoyCursorSkill { get; private set; }

    public FVector3 CursorPosition => m_CursorPosition;

    /// <summary>Where the running cast places its summons. The next press already moves the cursor for the next cast.</summary>
    internal FVector3 CastTargetPosition { get; private set; }

    private SkillActionJoystickData? CurrentJoystickData => GetJoystickDataByPhase(Math.Max(FreePhase, 0));

    /// <summary>Skills that aim while they sing or charge switch the cursor on and off by themselves.</summary>
    public bool JudgeIsJoyCursorSkill() =>
        FindSkillAtPhase(0) is { m_IsJoystick: true, m_IsCharge: false, m_JoystickData.joystickType: JOYSTICK_TYPE.Cursor } first && !first.IsNeedSingSkill();

    /// <summary>Where the cursor starts, in front of the owner, and the centre of its range.</summary>
    public FVector3 GetInitPos() => Owner.GetXZPosition() + new FVector3((GetJoystickDataByPhase(0)?.initDistance ?? 0) * Owner.GetFaceDirection(), 0, 0);

    /// <summary>Who casts without a cursor must not aim where the last one was left.</summary>
    internal void ResetCursorIfNotAiming()
    {
        if (!_isCastStepAiming && !IsMovingJoyCursorSkill)
            SetCursorPosition(GetInitPos());
    }

    /// <param name="isSkilling">A sing or a charge asks for the cursor, not the button.</param>
    public void CreateCursor(bool isSkilling)
    {
        if (!IsJoyCursorSkill || CurrentJoystickData is not { } joystickData)
            return;

        // Also for an agent, or a press that was buffered and let go.
        SetCursorPosition(GetInitPos());
        if (!IsPressing)
            return;
        _hasCursor = IsMovingJoyCursorSkill = true;
        DragAngle = 0;
        m_LastFramePosition = m_CursorPosition;
        ShowCursorObject(joystickData.cursorPreRes);
        if (!isSkilling && joystickData.isMovingDontTurn)
            SetTurningDisabled(true);
    }

    /// <summary>Whoever hides the cursor ends the aim, and with it what the aim has taken: the button may be held on for long.</summary>
    public void HideCursor()
    {
        if (!IsMovingJoyCursorSkill)
            return;
        HideCursorObject(CurrentJoystickData?.cursorDeathDelay ?? 0);
        (Owner as BattleHero)?.StopSkillJoyMove();
        IsMovingJoyCursorSkill = false;
        m_LastOpposePosition = FVector3.zero;
        SetTurningDisabled(false);
    }

    /// <summary>Beside what a cast takes: of a held button and the cast of another, either may end first.</summary>
    private void SetTurningDisabled(bool isDisabled)
    {
        if (_isTurningDisabled == isDisabled)
            return;
        _isTurningDisabled = isDisabled;
        Owner.StateController.SetAbilityEnable(UNIT_ABILITY_TYPE.ChangeDirection, !isDisabled);
    }

    public void UpdateCursorPosition(int delta)
    {
        if (FindDraggedCursorData() is not { } joystickData)
            return;
        m_LastFramePosition = m_CursorPosition;
        float step = (joystickData.moveSpeed * new FFactor(delta, 1000)).single;
        var (sin, cos) = Angles.SinCos(DragAngle);
        var point = Owner.GetPosition() + m_LastOpposePosition + new FVector3(cos * step, 0, sin * step);

        var centre = GetInitPos();
        var offset = point - centre;
        if (offset.magnitude > joystickData.moveRang)
            point = centre + offset.Normalized * new FFactor(joystickData.moveRang, 10000);
        SetCursorPosition(point);
    }

    /// <summary>The settings of the cursor while the player pushes it; else null.</summary>
    private SkillActionJoystickData? FindDraggedCursorData()
    {
        if (!IsJoyCursorSkill || !IsPressing || !_hasCursor || Owner is not BattleHero hero || hero.SkillJoyMoveDir == JoyVec.zero)
            return null;
        return CurrentJoystickData is { joystickType: JOYSTICK_TYPE.Cursor, moveSpeed.integer: not 0 } joystickData ? joystickData : null;
    }

    private void SetCursorPosition(FVector3 point)
    {
        FVector2 x = Owner.CurScene.BlockData.GetLimitX(), z = Owner.CurScene.BlockData.GetLimitZ();
        m_CursorPosition = new FVector3(Math.Min(Math.Max(point.x, x.x), x.y), point.y, Math.Min(Math.Max(point.z, z.x), z.y));
        m_LastOpposePosition = m_CursorPosition - Owner.GetPosition();
        if (_isCastStepAiming)
            CastTargetPosition = m_CursorPosition;
    }
}
