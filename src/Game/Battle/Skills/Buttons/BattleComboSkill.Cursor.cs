using Frameward.Game.Battle.Skills.Elements;
using Frameward.Game.Battle.Units.Heroes;

namespace Frameward.Game.Battle.Skills;

// The point on the ground that the player aims at while the button is held. It moves whether or not anybody sees it.
public partial class BattleComboSkill
{
    private const int FreeOnRelease = 1;

    private bool _isAimingStep;
    private bool _stopsTurning;
    private bool _hasCursor;
    private FVector3 m_CursorPosition;
    private FVector3 m_LastFramePosition;

    // From the owner to the cursor, so that the cursor goes with it.
    private FVector3 m_LastOpposePosition;

    /// <summary>The button aims: because of the first skill, or while a step of the cast does.</summary>
    public bool IsJoyCursorSkill { get => _isAimingStep || JudgeIsJoyCursorSkill(); set => _isAimingStep = value; }

    /// <summary>Also where the first skill is aimed, unless the release will cast what comes next: a later phase, a follow-up or a combo need not be aimed.</summary>
    public bool CastsOnPress => !IsJoyCursorSkill || !_isAimingStep && !CastsOnRelease;
    public bool CastsOnRelease =>
        (GetNextPhaseSkill() ?? (JudgeIsJoyCursorSkill() ? FollowUp : null)) is { RealSkillConfig.skillFreeBtnState: FreeOnRelease };

    public bool IsMovingJoyCursorSkill { get; private set; }

    public FVector3 CursorPosition => m_CursorPosition;

    /// <summary>Where the running cast places its summons. The next press already moves the cursor for the next cast.</summary>
    internal FVector3 Aim { get; private set; }

    private SkillActionJoystickData? Aiming => GetJoystickDataByPhase(Math.Max(FreePhase, 0));

    /// <summary>Skills that aim while they sing or charge switch the cursor on and off by themselves.</summary>
    public bool JudgeIsJoyCursorSkill() =>
        SkillAt(0) is { m_IsJoystick: true, m_IsCharge: false, m_JoystickData.joystickType: JOYSTICK_TYPE.Cursor } first && !first.IsNeedSingSkill();

    /// <summary>Where the cursor starts, in front of the owner, and the centre of its range.</summary>
    public FVector3 GetInitPos() => Owner.GetXZPosition() + new FVector3((GetJoystickDataByPhase(0)?.initDistance ?? 0) * Owner.GetFaceDirection(), 0, 0);

    /// <summary>Who casts without a cursor must not aim where the last one was left.</summary>
    internal void AimAhead()
    {
        if (!_isAimingStep && !IsMovingJoyCursorSkill)
            PlaceCursor(GetInitPos());
    }

    /// <param name="isSkilling">A sing or a charge asks for the cursor, not the button.</param>
    public void CreateCursor(bool isSkilling)
    {
        if (!IsJoyCursorSkill || Aiming is not { } aiming)
            return;

        // Also for an agent, or a press that was buffered and let go.
        PlaceCursor(GetInitPos());
        if (!IsPressing)
            return;
        _hasCursor = IsMovingJoyCursorSkill = true;
        DragAngle = 0;
        m_LastFramePosition = m_CursorPosition;
        ShowCursorObject(aiming.cursorPreRes);
        if (!isSkilling && aiming.isMovingDontTurn)
            StopTurning(true);
    }

    /// <summary>Whoever hides the cursor ends the aim, and with it what the aim has taken: the button may be held on for long.</summary>
    public void HideCursor()
    {
        if (!IsMovingJoyCursorSkill)
            return;
        HideCursorObject(Aiming?.cursorDeathDelay ?? 0);
        (Owner as BattleHero)?.StopSkillJoyMove();
        IsMovingJoyCursorSkill = false;
        m_LastOpposePosition = FVector3.zero;
        StopTurning(false);
    }

    /// <summary>Beside what a cast takes: of a held button and the cast of another, either may end first.</summary>
    private void StopTurning(bool stops)
    {
        if (_stopsTurning == stops)
            return;
        _stopsTurning = stops;
        Owner.StateController.SetAbilityEnable(UNIT_ABILITY_TYPE.ChangeDirection, !stops);
    }

    public void UpdateCursorPosition(int delta)
    {
        if (GetSteeredCursor() is not { } aiming)
            return;
        m_LastFramePosition = m_CursorPosition;
        float step = (aiming.moveSpeed * new FFactor(delta, 1000)).single;
        var (sin, cos) = Angles.SinCos(DragAngle);
        var point = Owner.GetPosition() + m_LastOpposePosition + new FVector3(cos * step, 0, sin * step);

        var centre = GetInitPos();
        var way = point - centre;
        if (way.magnitude > aiming.moveRang)
            point = centre + way.Normalized * new FFactor(aiming.moveRang, 10000);
        PlaceCursor(point);
    }

    /// <summary>The settings of the cursor while the player pushes it; else null.</summary>
    private SkillActionJoystickData? GetSteeredCursor()
    {
        if (!IsJoyCursorSkill || !IsPressing || !_hasCursor || Owner is not BattleHero hero || hero.SkillJoyMoveDir == JoyVec.zero)
            return null;
        return Aiming is { joystickType: JOYSTICK_TYPE.Cursor, moveSpeed.integer: not 0 } aiming ? aiming : null;
    }

    private void PlaceCursor(FVector3 point)
    {
        FVector2 x = Owner.CurScene.BlockData.GetLimitX(), z = Owner.CurScene.BlockData.GetLimitZ();
        m_CursorPosition = new FVector3(Math.Min(Math.Max(point.x, x.x), x.y), point.y, Math.Min(Math.Max(point.z, z.x), z.y));
        m_LastOpposePosition = m_CursorPosition - Owner.GetPosition();
        if (_isAimingStep)
            Aim = m_CursorPosition;
    }
}
