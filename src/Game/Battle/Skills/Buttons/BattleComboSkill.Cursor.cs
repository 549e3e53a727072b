using Frameward.Game.Battle.Skills.Elements;
using Frameward.Game.Battle.Units.Heroes;

namespace Frameward.Game.Battle.Skills;

// The ground cursor for aiming while the button is held. It is part of the simulation.
public partial class BattleComboSkill
{
    private const int CastOnReleaseMode = 1;

    /// <summary>
    /// Whether the player can aim during the current casting or charging phase. Stays true during the whole phase, even if the button is not held.
    /// </summary>
    private bool _canAimDuringCast;
    private bool _isTurningDisabled;
    /// <summary>Whether the player has ever aimed with this slot's cursor. Stays true until the slot is disposed.</summary>
    private bool _wasCursorCreated;
    private FVector3 m_CursorPosition;
    private FVector3 m_LastFramePosition;

    // The cursor position relative to the owner. Used to make the cursor follow the owner while the player is aiming.
    private FVector3 m_LastOpposePosition;

    /// <summary>
    /// Whether the button controls a ground-targeting cursor. For skills that are aimed during their cast time or charging phase, this is only true during that
    /// phase.
    /// </summary>
    public bool IsJoyCursorSkill { get => _canAimDuringCast || JudgeIsJoyCursorSkill(); set => _canAimDuringCast = value; }

    /// <summary>Whether pressing the button casts the next skill immediately, instead of starting or continuing to aim.</summary>
    public bool ShouldCastOnPress => !IsJoyCursorSkill || !_canAimDuringCast && !ShouldCastOnRelease;
    /// <summary>Whether releasing the button casts the slot's next skill, which can be a QTE skill.</summary>
    public bool ShouldCastOnRelease =>
        (GetNextPhaseSkill() ?? (JudgeIsJoyCursorSkill() ? CurrentQteSkill : null)) is { RealSkillConfig.skillFreeBtnState: CastOnReleaseMode };

    public bool IsMovingJoyCursorSkill { get; private set; }

    public FVector3 CursorPosition => m_CursorPosition;

    /// <summary>
    /// The target position of the current cast. It is stored separately from the cursor position, because the player can already aim the next cast.
    /// </summary>
    internal FVector3 CastTargetPosition { get; private set; }

    private SkillActionJoystickData? CurrentJoystickData => GetJoystickDataByPhase(Math.Max(FreePhase, 0));

    /// <summary>
    /// Returns whether the slot's first skill is aimed with a cursor before the cast. Always false for skills with a cast time or a charging phase.
    /// </summary>
    public bool JudgeIsJoyCursorSkill() =>
        FindSkillAtPhase(0) is { m_IsJoystick: true, m_IsCharge: false, m_JoystickData.joystickType: JOYSTICK_TYPE.Cursor } first && !first.IsNeedSingSkill();

    /// <summary>Returns the initial cursor position in front of the owner. It is also the centre of the cursor's range.</summary>
    public FVector3 GetInitPos() => Owner.GetXZPosition() + new FVector3((GetJoystickDataByPhase(0)?.initDistance ?? 0) * Owner.GetFaceDirection(), 0, 0);

    /// <summary>Resets the cursor for casts without aiming, so that they do not use the previous cursor position.</summary>
    internal void ResetCursorIfNotAiming()
    {
        if (!_canAimDuringCast && !IsMovingJoyCursorSkill)
            SetCursorPosition(GetInitPos());
    }

    /// <param name="isSkilling">True if called during a cast, false if called on a button press.</param>
    public void CreateCursor(bool isSkilling)
    {
        if (!IsJoyCursorSkill || CurrentJoystickData is not { } joystickData)
            return;

        // Set the position even if the button is not held, because AI casts and buffered presses also use it.
        SetCursorPosition(GetInitPos());
        if (!IsPressing)
            return;
        _wasCursorCreated = IsMovingJoyCursorSkill = true;
        DragAngle = 0;
        m_LastFramePosition = m_CursorPosition;
        ShowCursorObject(joystickData.cursorPreRes);
        if (!isSkilling && joystickData.isMovingDontTurn)
            SetTurningDisabled(true);
    }

    /// <summary>Hides the cursor and allows the owner to turn again, even if the button is still held.</summary>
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

    /// <summary>Disables or re-enables turning while the player aims. If the current cast has also disabled turning, it stays disabled.</summary>
    private void SetTurningDisabled(bool isDisabled)
    {
        if (_isTurningDisabled == isDisabled)
            return;
        _isTurningDisabled = isDisabled;
        Owner.StateController.SetAbilityEnable(UNIT_ABILITY_TYPE.ChangeDirection, !isDisabled);
    }

    public void UpdateCursorPosition(int delta)
    {
        if (GetActiveCursorSettings() is not { } joystickData)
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

    /// <summary>Returns the cursor settings if the player is currently moving the cursor, otherwise null.</summary>
    private SkillActionJoystickData? GetActiveCursorSettings()
    {
        if (!IsJoyCursorSkill || !IsPressing || !_wasCursorCreated || Owner is not BattleHero hero || hero.SkillJoyMoveDir == JoyVec.zero)
            return null;
        return CurrentJoystickData is { joystickType: JOYSTICK_TYPE.Cursor, moveSpeed.integer: not 0 } joystickData ? joystickData : null;
    }

    private void SetCursorPosition(FVector3 point)
    {
        FVector2 x = Owner.CurScene.BlockData.GetLimitX(), z = Owner.CurScene.BlockData.GetLimitZ();
        m_CursorPosition = new FVector3(Math.Min(Math.Max(point.x, x.x), x.y), point.y, Math.Min(Math.Max(point.z, z.x), z.y));
        m_LastOpposePosition = m_CursorPosition - Owner.GetPosition();
        if (_canAimDuringCast)
            CastTargetPosition = m_CursorPosition;
    }
}
