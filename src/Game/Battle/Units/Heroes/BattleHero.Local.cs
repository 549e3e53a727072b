using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.FrameSync;
using Frameward.Game.Battle.FrameSync.Commands;
using Frameward.Game.Battle.States;
using Frameward.Game.Shell.InputCommands;

namespace Frameward.Game.Battle.Units.Heroes;

// Sends the local player's joystick input and auto-battle setting as frame commands. The hero only reacts when a command is executed.
public partial class BattleHero
{
    // The time in ms after which an unexecuted command is resent. Deliberately long, because each resend delays the return to auto-battle.
    private const uint CommandTimeoutMs = 5000;

    /// <summary>Unused. Only the unused method OnMoveKey fills this list.</summary>
    private readonly List<Vec2> _pressedDirections = [];
    private Vec2 m_MainHeroMoveDir;
    private StickState _stickState;

    /// <summary>The AI state requested by the player (true = on), or null if no request is pending.</summary>
    private bool? _requestedAiEnabled;

    /// <summary>The last movement or AI command that this client has sent, and the time at which it is considered lost.</summary>
    private (FrameSyncCmd Command, uint Until)? _lastSentCommand;

    private enum StickState
    {
        /// <summary>The player is holding the stick in the same position. Ignored while the AI controls the hero.</summary>
        Held,

        /// <summary>The player has moved the stick to take control. If the AI agent is active, it will be disabled.</summary>
        Moved,

        /// <summary>The stick is ignored until its direction changes, because a level event has stopped the hero.</summary>
        Ignored,
    }

    /// <summary>Movement direction from the local player's keyboard or stick. Not part of the simulation.</summary>
    public Vec2 MainHeroMoveDir => m_MainHeroMoveDir;

    private Vec2 EffectiveStickDirection => _stickState == StickState.Ignored ? Vec2.Zero : m_MainHeroMoveDir;

    /// <summary>Clears the stick input. The UI sets it again in the next frame if the stick is still held.</summary>
    public void ClearMoveDir() => m_MainHeroMoveDir = Vec2.Zero;

    /// <summary>
    /// Sends a stop command if the last run command has not been executed yet. Otherwise, the hero would start running again after a level event has stopped it.
    /// </summary>
    internal void CancelPendingRunCommand()
    {
        if (_lastSentCommand is { Command: MoveFrame command } && !FrameSyncMgr.Instance.HasExecuted(command))
            SendMoveStopComand();
    }

    /// <summary>Stops the hero and ignores the stick until its direction changes.</summary>
    internal void StopAndIgnoreStick()
    {
        if (m_MainHeroMoveDir == Vec2.Zero)
            return;
        _stickState = StickState.Ignored;
        SendStickDirection();
    }

    /// <summary>Moves the hero in the given direction, or stops it if the direction is zero.</summary>
    /// <param name="isCheckMainHero">
    /// True to send frame commands, which only works for the local player's hero. False to move any hero immediately on this client.
    /// </param>
    public void MoveByDir(Vec2 movedir, bool isCheckMainHero)
    {
        movedir = new Vec2(Math.Clamp(movedir.X, -1, 1), Math.Clamp(movedir.Y, -1, 1));
        if (isCheckMainHero)
        {
            if (IsMainActor() && movedir != m_MainHeroMoveDir)
                SetStickDirection(movedir);
        }
        else if (CanMoveOrTurn())
        {
            LogicEventDispatcher.Instance.SendLogicEvent(LOGICEVENT_TYPE.OpenTreasureBoxBreak);
            if (movedir == Vec2.Zero)
                StopMove();
            else
                OnHeroMove(GetMoveDegree(movedir), true);
        }
    }

    /// <summary>Resends the current input after a reconnect, because commands may have been lost.</summary>
    /// <param name="lastMissedFrame">The server's latest frame at the time of the reconnect. The input is resent once the client has caught up to this
    /// frame.</param>
    internal void ScheduleInputResend(uint lastMissedFrame)
    {
        _lastMissedFrame = lastMissedFrame;
        _pendingAim = null;
        SkillPresses.Clear();
        if (_lastSentCommand is { } lastCommand)
            _lastSentCommand = lastCommand with { Until = 0 };
    }

    /// <summary>
    /// Enables or disables auto-battle. If the battle is interrupted, for example by a dialogue, the change is deferred until the battle resumes.
    /// </summary>
    public void SetHeroAIToggle(bool isEnable)
    {
        // The UI also calls this method after every dialogue. If the setting has not changed, such a call must not take control away from the player.
        bool isChanged = isEnable != (_requestedAiEnabled ?? AIToggle);
        _requestedAiEnabled = isEnable;
        if (_stickState == StickState.Moved && isChanged)
            _stickState = StickState.Held;
        if (IsBattleRunning)
            SendAIToggleCommand(isEnable);
    }

    private static bool IsBattleRunning => BattleMain.Instance.Battle?.GetBattleFlow() == BATTLE_FLOW_TYPE.Battle;

    private bool CanMoveOrTurn() => IsAlive() && (StateController.CanMove() || StateController.CanChangeDirection()) && IsBattleRunning;

    /// <summary>Returns whether a run command would take effect immediately, without interrupting a skill or the AI agent.</summary>
    private bool CanRunImmediately() =>
        CanMoveOrTurn() && !IsMoveforbidden() && !IsAboveBirthY() && CanAction() && !AIEnable && InputManager.Instance.Active
        && GetCurActionStateId() is ACTION_STATE.Idle or ACTION_STATE.Walk or ACTION_STATE.Run && !SkillController.IsInSkillAction();

    private bool IsRunningTowards(Vec2 direction) => GetCurActionStateId() == ACTION_STATE.Run && IsMoveAngle(direction);

    private bool IsMoveAngle(Vec2 direction) => Math.Abs(MathF.IEEERemainder(Angle.single - GetMoveDegree(direction) / 1000f, 360)) < 1;

    private void SetStickDirection(Vec2 direction)
    {
        (m_MainHeroMoveDir, _stickState) = (direction, StickState.Moved);
        // Send the stop command even if the hero cannot move, because an earlier run command may still be pending. If a run command is skipped here,
        // ResendPlayerInputIfNeeded sends it later.
        if (direction == Vec2.Zero ? IsAlive() : CanMoveOrTurn())
            SendStickDirection();
    }

    /// <summary>
    /// Resends the auto-battle setting or the stick direction if the hero's current state does not match it. Does nothing while the last command is pending.
    /// </summary>
    private void ResendPlayerInputIfNeeded()
    {
        var frames = FrameSyncMgr.Instance;
        if (!IsMainActor() || !frames.CanAcceptCommands || frames.GetCurRunFrame < _lastMissedFrame)
            return;
        bool isUnconfirmed = _lastSentCommand is { } lastCommand && !frames.HasExecuted(lastCommand.Command);
        if (isUnconfirmed && FrameSyncDefine.GetRealtimeSincStartup() < _lastSentCommand!.Value.Until)
            return;

        // Clear the auto-battle request once it has taken effect.
        if (_requestedAiEnabled == AIToggle && (AIEnable || !AIToggle || _stickState == StickState.Moved))
            _requestedAiEnabled = null;
        if (_requestedAiEnabled is { } isOn && IsBattleRunning && CanAction())
            SendAIToggleCommand(isOn);
        else
            ResendStickDirectionIfNeeded(isUnconfirmed);
    }

    /// <summary>Resends the stick direction if the hero's movement does not match it.</summary>
    /// <param name="isUnconfirmed">True if the last command has timed out without being executed.</param>
    private void ResendStickDirectionIfNeeded(bool isUnconfirmed)
    {
        if (_stickState == StickState.Moved && !AIEnable && IsRunningTowards(m_MainHeroMoveDir))
            _stickState = StickState.Held;
        if (EffectiveStickDirection == Vec2.Zero ? IsAlive() && (isUnconfirmed || _lastSentCommand?.Command is MoveFrame)
            : CanRunImmediately() && !IsRunningTowards(EffectiveStickDirection))
            SendStickDirection();
        else if (_stickState == StickState.Moved && EffectiveStickDirection != Vec2.Zero && AIEnable && IsAlive())
            SendAIEnableCommand(false); // do not wait, because the agent would start another skill
    }

    /// <summary>
    /// Sends a direction, so that the next skill is cast in this direction. The direction of the stick is sent again after the cast.
    /// </summary>
    private void SendDirectionForCast(Vec2 direction)
    {
        bool isMovingThere = _lastSentCommand?.Command is MoveFrame && IsWillMove() && IsMoveAngle(direction);
        if (direction != Vec2.Zero && IsBattleRunning && !AIEnable && !isMovingThere)
            SendMoveCommand(GetMoveDegree(direction), true);
    }

    private void SendStickDirection()
    {
        LogicEventDispatcher.Instance.SendLogicEvent(LOGICEVENT_TYPE.OpenTreasureBoxBreak);
        // Walking heroes ignore run commands, so stop the hero before sending one.
        if (EffectiveStickDirection == Vec2.Zero || GetCurActionStateId() == ACTION_STATE.Walk)
            SendMoveStopComand();
        if (EffectiveStickDirection == Vec2.Zero)
            return;
        AIOperationCheck();
        SendMoveCommand(GetMoveDegree(EffectiveStickDirection), true);
    }

    private void SendMoveCommand(int degree, bool isRun) => SendInputCommand(new MoveFrame { Degree = degree, IsRun = isRun });

    private void SendMoveStopComand() => SendInputCommand(new MoveStopFrame());

    private void SendInputCommand(FrameSyncCmd command)
    {
        _lastSentCommand = (command, FrameSyncDefine.GetRealtimeSincStartup() + CommandTimeoutMs);
        FrameSyncMgr.Instance.SendFrameCommand(command);
    }

    /// <summary>Returns the movement angle in thousandths of a degree. 0 is up and 90000 is right. Confusion reverses the direction.</summary>
    private int GetMoveDegree(Vec2 direction)
    {
        float angle = Angles.GetAngleBetween(new Vec2(0, 1), direction);
        return (int)FFactor.NewVFactorF(GetMovePositiveAngle() + (direction.X < 0 ? -angle : angle), 1000).nom;
    }

    private void SendAIEnableCommand(bool isEnable) => SendInputCommand(new CustomMsgFrame
    {
        MsgType = isEnable ? FRAME_CUSTOM_TYPE.HeroAIEnable : FRAME_CUSTOM_TYPE.HeroAIDisable,
    });

    private void SendAIToggleCommand(bool isToggle) => SendInputCommand(new ToggleAIFrame { IsToggle = isToggle });

    /// <summary>Sends a command to disable the hero's AI when the player takes control. Only the player's own client does this.</summary>
    private void AIOperationCheck()
    {
        if (AIEnable && IsMainActor())
            SendAIEnableCommand(false);
    }

    // Currently not called, because the UI passes the movement keys to MoveByDir instead.
    private void OnMoveKey(InputStatus status, Vec2 direction)
    {
        if (status == InputStatus.Cancel)
            _pressedDirections.Clear();
        else if (status == InputStatus.Up)
            _pressedDirections.Remove(direction);
        else if (status == InputStatus.Down && !_pressedDirections.Contains(direction))
            _pressedDirections.Add(direction);
        else
            return; // ignore long presses, because a new command could interrupt a skill
        var sum = Vec2.Zero;
        foreach (var held in _pressedDirections)
            sum += held;
        SetStickDirection(sum);
    }
}
