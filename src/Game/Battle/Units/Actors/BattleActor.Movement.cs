using Frameward.Game.Battle.Ai;
using Frameward.Game.Battle.Scene;
using Frameward.Game.Battle.States;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Battle.Units;

// How the orders of a player or of the AI become an action state and a speed.
public partial class BattleActor
{
    /// <summary>The actor is moving, but stays in place because its speed attribute is 0. It sets off when the attribute rises.</summary>
    private bool _isRunningInPlace;

    /// <summary>Orders the actor to move along a heading in degrees, until it is told to stop.</summary>
    public virtual void Move(FFactor angle, bool isRun, bool isEscape)
    {
        m_IsRun = isRun;
        m_IsEscape = isEscape;
        int heading = new FInt(angle.single).i;
        // A stop takes the angle back to where the unit faces, but not a turn that is still to be made.
        if (angle != m_Angle || heading % (180 * UnitsPerDegree) != 0 && SnapHeading(heading) != m_TempRotation.y)
        {
            m_Angle = angle;
            SetRotation(new FVector3(m_Rotation.x, heading, m_Rotation.z), false);
        }
        if (!m_IsMove)
            m_MoveStateDirty = m_IsMove = true;
        SkillController.SetSingChargeMoveAni(true);
    }

    public override void StopMove()
    {
        base.StopMove();
        if (GetCurActionStateId() == ACTION_STATE.Run)
            ClearMoveSpeed();
        SkillController.SetSingChargeMoveAni(false);
    }

    public override void ClearMoveSpeed()
    {
        base.ClearMoveSpeed();
        _isRunningInPlace = false;
    }

    /// <param name="force">At once, and out of a skill. Whoever somebody else has in hand first has to be free.</param>
    public override void UpdateMoveCmd(bool force)
    {
        force = force && !IsInForcedState;
        if (m_MoveStateDirty || force)
            ApplyMoveCommand(force);
    }

    /// <summary>Moves and turns at once as the actor was told last; whom somebody else has in hand only turns.</summary>
    internal void ReapplyMoveCommand()
    {
        // A sing, charge or aim would break off. Who may walk in one takes over a changed speed by itself.
        if (ActionStateController.GetCurState() is TimedSkillActionState { RunningSkill: not null })
            return;
        UpdateMoveCmd(true);
        ForceSetRotation(true);
    }

    /// <summary>Does as it was told last for who casts, which also takes it out of a blow or a flight.</summary>
    internal void ForceReapplyMoveCommand()
    {
        ApplyMoveCommand(true);
        ForceSetRotation(true);
    }

    /// <summary>What a blow, a buff, a grab, its birth or its death does with the actor ends by itself, and by no order to move.</summary>
    private bool IsInForcedState => GetCurActionStateId() is ACTION_STATE.Birth or ACTION_STATE.Hurt or ACTION_STATE.Float or ACTION_STATE.Fall
        or ACTION_STATE.Lying or ACTION_STATE.Stun or ACTION_STATE.Sleep or ACTION_STATE.BeGrabbed or ACTION_STATE.Dead;

    private void ApplyMoveCommand(bool force)
    {
        // Also who cannot move, or has left the ground, ends its run.
        force |= GetCurActionStateId() is ACTION_STATE.Run or ACTION_STATE.Walk && (IsAboveBirthY() || !(m_IsMove && StateController.CanMove()));
        m_MoveStateDirty = false;
        m_MoveSpeed = FFactor.zero;
        _isRunningInPlace = false;
        if (m_TempRotation != m_Rotation && StateController.CanChangeDirection())
            Face(m_TempRotation);
        if (IsMoveforbidden() && !force)
            return;

        if (SkillController.IsComboSkillAction)
            MoveInSkill();
        else if (IsAboveBirthY() || IsLeavingGround)
            MoveInAir();
        else if (m_IsMove && StateController.CanMove())
            MoveOnGround();
        else if (GetCurActionStateId() != ACTION_STATE.Lying)
            ActionStateController.EnterState(ACTION_STATE.Idle, [], true);
    }

    /// <summary>Who can move or turn again does what it was told last, also meanwhile.</summary>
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

    /// <summary>Ends the running skill by the actor's own will; it goes on as its stick says.</summary>
    public void BreakSkillAndResumeMovement()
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

    /// <summary>Takes over a changed speed attribute while the actor moves by its own will. What pushes or pulls it has a speed of its own.</summary>
    public void UpdateMoveSpeed()
    {
        if (!m_IsMove || m_MoveSpeed.IsZero && !_isRunningInPlace)
            return;
        if (SkillController.IsComboSkillAction)
            MoveInSkill();
        else if (ActionStateController.GetCurState() is AirActionState air)
            m_MoveSpeed = air.GetJumpSpeed();
        else if (GetCurActionStateId() is ACTION_STATE.Run or ACTION_STATE.Walk)
            m_MoveSpeed = GetAttrMoveSpeed();
        _isRunningInPlace = m_MoveSpeed.IsZero;
    }

    /// <summary>How the actor behaves in the air when no skill says otherwise.</summary>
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

    public override void ResetState()
    {
        base.ResetState();
        m_IsMove = false;
        SkillController.SetSingChargeMoveAni(false);
        if (IsAlive())
            ActionStateController.EnterState(ACTION_STATE.Idle, [], true);
    }

    /// <summary>Lets an actor that was put down somewhere else begin there on its feet, whatever it was doing.</summary>
    internal void ResetToStanding()
    {
        ResetState();
        EndFloatState();
    }

    /// <summary>Only a landing ends a flight, and who was put on the ground will not land.</summary>
    internal void EndFloatState()
    {
        if (IsAlive() && GetCurActionStateId() == ACTION_STATE.Float)
            ActionStateController.EnterState(ACTION_STATE.Idle, [], false);
    }

    public void SetHangupRunState()
    {
        base.ResetState();
        m_IsMove = true;
    }

    /// <summary>Fills the path between two cells of the walk grid; cells outside it stand for the nearest ones inside.</summary>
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

    /// <summary>The actor leaves the ground in the next step. An order that comes just before finds it in the air already.</summary>
    private bool IsLeavingGround => GetCurActionStateId() == ACTION_STATE.Air && m_MoveSpeedY > 0 && !StateController.IgnoreGravity();

    private void MoveInAir()
    {
        if (GetCurActionStateId() != ACTION_STATE.Air)
            ActionStateController.EnterState(ACTION_STATE.Air, [], true);
        if (m_IsMove && StateController.CanMove() && ActionStateController.GetCurState() is AirActionState air)
            m_MoveSpeed = air.GetJumpSpeed();
    }

    private void MoveOnGround()
    {
        // Who runs off gives up a leap for which it had no weight: it would fly in its run as soon as it has.
        if (GetCurActionStateId() == ACTION_STATE.Air)
            m_MoveSpeedY = FFactor.zero;
        ActionStateController.EnterState(m_IsRun ? ACTION_STATE.Run : ACTION_STATE.Walk, [m_IsEscape], true);
        m_MoveSpeed = GetAttrMoveSpeed();
        _isRunningInPlace = m_MoveSpeed.IsZero;
    }

    /// <summary>A skill that lets its caster walk gives a share of the speed, and no other state.</summary>
    private void MoveInSkill()
    {
        if (!m_IsMove || !SkillController.IsResponseDirJoystick || !StateController.CanMove())
            return;
        int fraction = SkillsConfig.GetWalkSpeedRate(SkillController.m_CurFreeSkill?.RealSkillConfig);
        m_MoveSpeed = new FFactor(fraction) * GetAttrMoveSpeed();
        _isRunningInPlace = m_MoveSpeed.IsZero;
    }
}
