using Frameward.Game.Battle.Skills.Elements;
using Frameward.Game.Battle.Units.Heroes;

namespace Frameward.Game.Battle.Skills;

// The ground cursor that the player aims with while the button is held. It is part of the simulation and also moves in headless battles.
public partial class BattleComboSkill
{
    private const int CastOnButtonRelease = 1;

    private bool _isCastStepAiming;
    private bool _isTurningDisabled;
    private bool _hasCursor;
    private FVector3 m_CursorPosition;
    private FVector3 m_LastFramePosition;

    // The offset from the owner to the cursor. It lets the cursor follow the owner.
    private FVector3 m_LastOpposePosition;

    /// <summary>Whether the button currently controls a ground cursor, either because of the first skill or because of the current step of the cast.</summary>
    public bool IsJoyCursorSkill { get => _isCastStepAiming || JudgeIsJoyCursorSkill(); set => _isCastStepAiming = value; }

    /// <summary>
    /// Whether pressing the button casts the next skill immediately. In a slot with a cursor, this requires
    /// that no cast step is being aimed and that the next skill is not cast on release.
    /// </summary>
    public bool ShouldCastOnPress => !IsJoyCursorSkill || !_isCastStepAiming && !ShouldCastOnRelease;
    public bool ShouldCastOnRelease =>
        (GetNextPhaseSkill() ?? (JudgeIsJoyCursorSkill() ? FollowUp : null)) is { RealSkillConfig.skillFreeBtnState: CastOnButtonRelease };

    public bool IsMovingJoyCursorSkill { get; private set; }

    public FVector3 CursorPosition => m_CursorPosition;

    /// <summary>
    /// The target position of the current cast, where its summons appear. It is separate from the cursor, which the next press already moves.
    /// </summary>
    internal FVector3 CastTargetPosition { get; private set; }

    private SkillActionJoystickData? CurrentJoystickData => GetJoystickDataByPhase(Math.Max(FreePhase, 0));

    /// <summary>
    /// Returns whether the first skill is aimed with a cursor before it is cast. Skills that are
    /// aimed during cast time or charging control the cursor themselves.
    /// </summary>
    public bool JudgeIsJoyCursorSkill() =>
        FindSkillAtPhase(0) is { m_IsJoystick: true, m_IsCharge: false, m_JoystickData.joystickType: JOYSTICK_TYPE.Cursor } first && !first.IsNeedSingSkill();

    /// <summary>Returns the initial cursor position in front of the owner. It is also the centre of the cursor's range.</summary>
    public FVector3 GetInitPos() => Owner.GetXZPosition() + new FVector3((GetJoystickDataByPhase(0)?.initDistance ?? 0) * Owner.GetFaceDirection(), 0, 0);

    /// <summary>Resets the cursor for casts without aiming, so that they do not use the previous cursor position.</summary>
    internal void ResetCursorIfNotAiming()
    {
        if (!_isCastStepAiming && !IsMovingJoyCursorSkill)
            SetCursorPosition(GetInitPos());
    }

    /// <param name="isSkilling">Whether the cursor is created by a step of the cast instead of the button.</param>
    public void CreateCursor(bool isSkilling)
    {
        if (!IsJoyCursorSkill || CurrentJoystickData is not { } joystickData)
            return;

        // Also needed without a pressed button, for example for casts by AI or by a buffered press.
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

    /// <summary>Hides the cursor and lets the owner turn again, even if the button is still held.</summary>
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

    /// <summary>Disables turning while aiming. This is tracked separately from the cast of another slot, because either can end first.</summary>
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

    /// <summary>Returns the joystick data of the cursor while the player is moving it, otherwise null.</summary>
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
