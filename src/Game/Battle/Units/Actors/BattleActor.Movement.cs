using Frameward.Game.Battle.Ai;
using Frameward.Game.Battle.Scene;
using Frameward.Game.Battle.States;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Battle.Units;

// Handles movement commands from players and the AI, and sets the resulting action states and speeds.
public partial class BattleActor
{
    /// <summary>Whether the current movement command has a speed of 0, which makes the actor run in place.</summary>
    private bool _isMovingInPlace;

    /// <summary>
    /// Moves the actor in the given direction (in degrees) until it is stopped. If isEscape is true, the actor faces the given direction but moves in the
    /// opposite direction.
    /// </summary>
    public virtual void Move(FFactor angle, bool isRun, bool isEscape)
    {
        m_IsRun = isRun;
        m_IsEscape = isEscape;
        int heading = new FInt(angle.single).i;
        // Call SetRotation even if the angle is unchanged, to cancel any pending turn in another direction.
        if (angle != m_Angle || heading % (180 * HeadingUnitsPerDegree) != 0 && SnapHeadingToLeftOrRight(heading) != m_TempRotation.y)
        {
            m_Angle = angle;
            SetRotation(new FVector3(m_Rotation.x, heading, m_Rotation.z), false);
        }
        if (!m_IsMove)
            m_MoveStateDirty = m_IsMove = true;
        SkillController.SetSingChargeMoveAni(true);
    }

    /// <summary>
    /// Turns the actor to face a position, like LookTarget, even while it is casting a skill. Does nothing and returns false if the actor cannot turn by itself,
    /// for example because it is frozen or lying on the ground.
    /// </summary>
    internal bool TryLookTarget(FVector3 target)
    {
        bool isDisabledByCast = SkillController.GetDisableAbility(UNIT_ABILITY_TYPE.ChangeDirection);
        if (!StateController.HasAbility(UNIT_ABILITY_TYPE.ChangeDirection, ignoredCount: isDisabledByCast ? 1 : 0))
            return false;
        LookTarget(target);
        return true;
    }

    public override void StopMove()
    {
        base.StopMove();
        if (GetCurActionStateId() == ACTION_STATE.Run)
            ClearMoveSpeed();
        SkillController.SetSingChargeMoveAni(false);
    }

    /// <summary>Sets the horizontal and vertical speed to 0, but keeps the movement command.</summary>
    public override void ClearMoveSpeed()
    {
        base.ClearMoveSpeed();
        _isMovingInPlace = false;
    }

    /// <param name="force">Whether to apply the command immediately, even during a skill. This parameter is ignored if the actor is incapacitated.</param>
    public override void UpdateMoveCmd(bool force)
    {
        force = force && !IsIncapacitated;
        if (m_MoveStateDirty || force)
            ApplyMoveCommand(force);
    }

    /// <summary>Reapplies the last movement command immediately. Stunned, grabbed or launched actors turn but do not move.</summary>
    internal void ReapplyMoveCommand()
    {
        // Moving would interrupt the skill that the actor is casting, charging or aiming.
        if (ActionStateController.GetCurState() is TimedSkillActionState { SkillInTimedPhase: not null })
            return;
        UpdateMoveCmd(true);
        ForceSetRotation(true);
    }

    /// <summary>Called before a cast. Reapplies the last movement command and ends any hit reaction.</summary>
    internal void EndHitReactionAndReapplyMoveCommand()
    {
        ApplyMoveCommand(true);
        ForceSetRotation(true);
    }

    /// <summary>Whether the actor is in a state that movement commands must not interrupt.</summary>
    private bool IsIncapacitated => GetCurActionStateId() is ACTION_STATE.Birth or ACTION_STATE.Hurt or ACTION_STATE.Float or ACTION_STATE.Fall
        or ACTION_STATE.Lying or ACTION_STATE.Stun or ACTION_STATE.Sleep or ACTION_STATE.BeGrabbed or ACTION_STATE.Dead;

    private void ApplyMoveCommand(bool force)
    {
        // An actor that can no longer move or is airborne must leave the run state.
        force |= GetCurActionStateId() is ACTION_STATE.Run or ACTION_STATE.Walk && (IsAboveBirthY() || !(m_IsMove && StateController.CanMove()));
        m_MoveStateDirty = false;
        m_MoveSpeed = FFactor.zero;
        _isMovingInPlace = false;
        if (m_TempRotation != m_Rotation && StateController.CanChangeDirection())
            Face(m_TempRotation);
        if (IsMoveforbidden() && !force)
            return;

        if (SkillController.IsComboSkillAction)
            ApplyMoveCommandDuringSkill();
        else if (IsAboveBirthY() || IsLeavingGround)
            ApplyAirMoveCommand();
        else if (m_IsMove && StateController.CanMove())
            ApplyGroundMoveCommand();
        else if (GetCurActionStateId() != ACTION_STATE.Lying)
            ActionStateController.EnterState(ACTION_STATE.Idle, [], true);
    }

    /// <summary>Reapplies the movement command once the actor can move or turn again.</summary>
    public override void OnAbilityChange(UNIT_ABILITY_TYPE ability, bool isEnable)
    {
        base.OnAbilityChange(ability, isEnable);
        if (!isEnable || !m_IsMove)
            return;
        var state = GetCurActionStateId();
        if (ability == UNIT_ABILITY_TYPE.Move && state == ACTION_STATE.Idle)
            m_MoveStateDirty = true;
        else if (ability == UNIT_ABILITY_TYPE.ChangeDirection && state is ACTION_STATE.Run or ACTION_STATE.Walk && m_TempRotation != m_Rotation)
            m_MoveStateDirty = true;
    }

    /// <summary>Cancels the current skill and reapplies the last movement command.</summary>
    public void InterruptSkillAndResumeMovement()
    {
        SkillController.ActiveBreak(false);
        ReapplyMoveCommand();
    }

    public override bool IsMoveforbidden()
    {
        if (!IsAlive() || !StateController.CanMove())
            return true;
        if (IsAboveBirthY() && ActionStateController.GetCurState() is not AirActionState { CanMove: true })
            return true;
        return ActionStateController.IsCurStateHasTag(ACTION_STATE_TAG.Busy);
    }

    /// <summary>Updates the speed of a moving actor after its speed attribute has changed.</summary>
    public void UpdateMoveSpeed()
    {
        if (!m_IsMove || m_MoveSpeed.IsZero && !_isMovingInPlace)
            return;
        if (SkillController.IsComboSkillAction)
            ApplyMoveCommandDuringSkill();
        else if (ActionStateController.GetCurState() is AirActionState air)
            SetMoveCommandSpeed(air.GetJumpSpeed());
        else if (GetCurActionStateId() is ACTION_STATE.Run or ACTION_STATE.Walk)
            SetMoveCommandSpeed(GetMoveSpeedAttribute());
    }

    /// <summary>Returns the default settings for the air state. Skills can override them.</summary>
    public virtual AirStateParam GetAirParam()
    {
        var global = DataManager.GetContainer<BattleGlobalsConfig>().Global;
        return new AirStateParam
        {
            m_DirEnable = AIR_DIR_STATE.Enable,
            m_MoveEnable = AIR_MOVEABLE.Enable,
            topAniName = global.airTopAniName,
            upAniName = global.airUpAniName,
            downAniName = global.airDownAniName,
            lowAniName = global.airLowAniName,
        };
    }

    /// <summary>Cancels the movement command and returns a living actor to the idle state. Does not end the float state.</summary>
    public override void ResetState()
    {
        base.ResetState();
        m_IsMove = false;
        SkillController.SetSingChargeMoveAni(false);
        if (IsAlive())
            ActionStateController.EnterState(ACTION_STATE.Idle, [], true);
    }

    /// <summary>Resets the action state of a teleported actor, so that it stands on the ground.</summary>
    internal void ResetToGroundedState()
    {
        ResetState();
        EndFloatState();
    }

    /// <summary>Ends the float state. Call this after placing an actor on the ground. Otherwise, the actor ends up lying down.</summary>
    internal void EndFloatState()
    {
        if (IsAlive() && GetCurActionStateId() == ACTION_STATE.Float)
            ActionStateController.EnterState(ACTION_STATE.Idle, [], false);
    }

    /// <summary>Unused. Marks the actor as moving without applying a movement command.</summary>
    public void SetHangupRunState()
    {
        base.ResetState();
        m_IsMove = true;
    }

    /// <summary>
    /// Finds a path between two cells of the navigation grid, and fills the list with the direction of each step (a MoveDir value). Cells outside the grid are
    /// clamped to it. Returns false if there is no path.
    /// </summary>
    public bool DoPathFinding(BlockGrid start, BlockGrid end, List<int> steps)
    {
        if (start.x == end.x && start.y == end.y)
        {
            steps.Clear();
            return true;
        }
        var blocks = CurScene.BlockData;
        start = ClampToGrid(blocks, start);
        end = ClampToGrid(blocks, end);
        if (blocks.IsInBlock(start) || blocks.IsInBlock(end))
            return false;

        PathFinder.PathHelper._start.Set(start.x, start.y);
        PathFinder.PathHelper._end.Set(end.x, end.y);
        return PathFinder.PathHelper._astar.Do(blocks.GetBlockInfo(), blocks.GetBlockWidth(), blocks.GetBlockHeight(),
            PathFinder.PathHelper._start, PathFinder.PathHelper._end, steps);
    }

    private static BlockGrid ClampToGrid(ISceneBlockData blocks, BlockGrid cell) =>
        new(Math.Clamp(cell.x, 0, blocks.GetBlockWidth() - 1), Math.Clamp(cell.y, 0, blocks.GetBlockHeight() - 1));

    /// <summary>Whether the actor will leave the ground in the next logic step. Movement commands already treat such an actor as airborne.</summary>
    private bool IsLeavingGround => GetCurActionStateId() == ACTION_STATE.Air && m_MoveSpeedY > 0 && !StateController.IgnoreGravity();

    private void ApplyAirMoveCommand()
    {
        if (GetCurActionStateId() != ACTION_STATE.Air)
            ActionStateController.EnterState(ACTION_STATE.Air, [], true);
        if (m_IsMove && StateController.CanMove() && ActionStateController.GetCurState() is AirActionState air)
            SetMoveCommandSpeed(air.GetJumpSpeed());
    }

    private void ApplyGroundMoveCommand()
    {
        // Cancel the pending jump while gravity is disabled. Otherwise, the actor would suddenly jump when gravity is re-enabled.
        if (GetCurActionStateId() == ACTION_STATE.Air)
            m_MoveSpeedY = FFactor.zero;
        ActionStateController.EnterState(m_IsRun ? ACTION_STATE.Run : ACTION_STATE.Walk, [m_IsEscape], true);
        SetMoveCommandSpeed(GetMoveSpeedAttribute());
    }

    /// <summary>Moves the caster at reduced speed if the skill allows it. The action state does not change.</summary>
    private void ApplyMoveCommandDuringSkill()
    {
        if (!m_IsMove || !SkillController.IsResponseDirJoystick || !StateController.CanMove())
            return;
        int fraction = SkillsConfig.GetWalkSpeedRate(SkillController.m_CurFreeSkill?.RealSkillConfig);
        SetMoveCommandSpeed(new FFactor(fraction) * GetMoveSpeedAttribute());
    }

    /// <summary>Sets the speed for the current movement command. At speed 0, the actor runs in place.</summary>
    private void SetMoveCommandSpeed(FFactor speed)
    {
        m_MoveSpeed = speed;
        _isMovingInPlace = speed.IsZero;
    }
}
