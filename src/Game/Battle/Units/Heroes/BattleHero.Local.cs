using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.FrameSync;
using Frameward.Game.Battle.FrameSync.Commands;
using Frameward.Game.Battle.States;
using Frameward.Game.Shell.InputCommands;

namespace Frameward.Game.Battle.Units.Heroes;

// The stick of this client's player and its switch for the agent. Neither moves the hero: they send frame commands.
public partial class BattleHero
{
    // A server may drop a command without a word. On a slow line the answer takes seconds, and asking again each time would never let the agent return.
    private const uint MaxResponseMs = 5000;

    private readonly List<Vec2> _pressedDirections = [];
    private Vec2 m_MainHeroMoveDir;
    private StickState _stickState;

    /// <summary>How the player has set the switch for the agent, until the hero has heard of it.</summary>
    private bool? _pendingAiToggle;

    /// <summary>The last order of this client, and until when it may still fire.</summary>
    private (FrameSyncCmd Command, uint Until)? _lastCommand;

    private enum StickState
    {
        /// <summary>It leads a hero that has no agent.</summary>
        Held,

        /// <summary>Its player has moved it, and so takes the hero from its agent, also from one that comes before the hero could obey.</summary>
        Moved,

        /// <summary>The level has stopped the hero: it counts for nothing before its player moves it.</summary>
        Ignored,
    }

    /// <summary>Where the player's keys or stick point: input of this client, never part of the simulation.</summary>
    public Vec2 MainHeroMoveDir => m_MainHeroMoveDir;

    private Vec2 TargetDirection => _stickState == StickState.Ignored ? Vec2.Zero : m_MainHeroMoveDir;

    /// <summary>Takes the stick for let go, until somebody points it anew.</summary>
    public void ClearMoveDir() => m_MainHeroMoveDir = Vec2.Zero;

    /// <summary>Lets the hero stand, also while its player holds the stick.</summary>
    internal void StopAndIgnoreStick()
    {
        if (m_MainHeroMoveDir == Vec2.Zero)
            return;
        _stickState = StickState.Ignored;
        SendStickDirection();
    }

    /// <summary>Takes a direction of the stick; without isCheckMainHero the hero obeys at once and no command is sent.</summary>
    public void MoveByDir(Vec2 movedir, bool isCheckMainHero)
    {
        movedir = new Vec2(Math.Clamp(movedir.X, -1, 1), Math.Clamp(movedir.Y, -1, 1));
        if (isCheckMainHero)
        {
            if (IsMainActor() && movedir != m_MainHeroMoveDir)
                SetStickDirection(movedir);
        }
        else if (CanBeSteered())
        {
            LogicEventDispatcher.Instance.SendLogicEvent(LOGICEVENT_TYPE.OpenTreasureBoxBreak);
            if (movedir == Vec2.Zero)
                StopMove();
            else
                OnHeroMove(GetMoveDegree(movedir), true);
        }
    }

    /// <summary>Orders that were on a lost link never arrive, so the hero has to hear anew of buttons that were let go and of the stick.</summary>
    /// <param name="lastMissedFrame">The last frame that can hold an order from before.</param>
    internal void ResendInput(uint lastMissedFrame)
    {
        _lastMissedFrame = lastMissedFrame;
        if (_lastCommand is { } lastCommand)
            _lastCommand = lastCommand with { Until = 0 };
    }

    /// <summary>The switch for automatic fighting. The hero hears of it as soon as the fight goes on.</summary>
    public void SetHeroAIToggle(bool isEnable)
    {
        bool isChanged = isEnable != (_pendingAiToggle ?? AIToggle); // the views repeat it after a dialogue, in which the player may have moved the stick
        _pendingAiToggle = isEnable;
        if (_stickState == StickState.Moved && isChanged)
            _stickState = StickState.Held;
        if (IsBattleRunning)
            SendAIToggleCommand(isEnable);
    }

    private static bool IsBattleRunning => BattleMain.Instance.Battle?.GetBattleFlow() == BATTLE_FLOW_TYPE.Battle;

    private bool CanBeSteered() => IsAlive() && (StateController.CanMove() || StateController.CanChangeDirection()) && IsBattleRunning;

    /// <summary>Whether the hero would run now if it was told to, and nothing would be broken off by that.</summary>
    private bool IsFreeToRun() =>
        CanBeSteered() && !IsMoveforbidden() && !IsAboveBirthY() && CanAction() && !AIEnable && InputManager.Instance.Active
        && GetCurActionStateId() is ACTION_STATE.Idle or ACTION_STATE.Walk or ACTION_STATE.Run && !SkillController.IsInSkillAction();

    private bool IsRunningTowards(Vec2 direction) =>
        GetCurActionStateId() == ACTION_STATE.Run && Math.Abs(MathF.IEEERemainder(Angle.single - GetMoveDegree(direction) / 1000f, 360)) < 1;

    private void SetStickDirection(Vec2 direction)
    {
        (m_MainHeroMoveDir, _stickState) = (direction, StickState.Moved);
        // Who cannot run now is told later, but to stop at once: an order to run may still be on its way.
        if (direction == Vec2.Zero ? IsAlive() : CanBeSteered())
            SendStickDirection();
    }

    /// <summary>
    /// Once no order is on its way, the hero is told what it could not hear, or what a server has
    /// dropped: the switch for its agent, and where the stick points.
    /// </summary>
    private void SyncPlayerInput()
    {
        var frames = FrameSyncMgr.Instance;
        if (!IsMainActor() || !frames.AcceptsCommands || frames.GetCurRunFrame < _lastMissedFrame)
            return;
        bool isUnconfirmed = _lastCommand is { } lastCommand && !frames.HasFired(lastCommand.Command);
        if (isUnconfirmed && FrameSyncDefine.GetRealtimeSincStartup() < _lastCommand!.Value.Until)
            return;

        // Off and on again while the fight stood still: the hero has to go back to its agent, though its switch was on all the time.
        if (_pendingAiToggle == AIToggle && (AIEnable || !AIToggle || _stickState == StickState.Moved))
            _pendingAiToggle = null;
        if (_pendingAiToggle is { } isOn && IsBattleRunning && CanAction())
            SendAIToggleCommand(isOn);
        else
            SyncStickDirection(isUnconfirmed);
    }

    /// <summary>Whatever has ended or turned the hero's run: once it is free, it is told anew where the stick points.</summary>
    private void SyncStickDirection(bool isUnconfirmed)
    {
        if (_stickState == StickState.Moved && !AIEnable && IsRunningTowards(m_MainHeroMoveDir))
            _stickState = StickState.Held;
        if (TargetDirection == Vec2.Zero ? IsAlive() && (isUnconfirmed || _lastCommand?.Command is MoveFrame)
            : IsFreeToRun() && !IsRunningTowards(TargetDirection))
            SendStickDirection();
        else if (_stickState == StickState.Moved && TargetDirection != Vec2.Zero && AIEnable && IsAlive())
            SendAIEnableCommand(false); // at once, or the agent would begin the next cast with the end of this one
    }

    private void SendStickDirection()
    {
        LogicEventDispatcher.Instance.SendLogicEvent(LOGICEVENT_TYPE.OpenTreasureBoxBreak);
        // Who walks would take an order to run for no news.
        if (TargetDirection == Vec2.Zero || GetCurActionStateId() == ACTION_STATE.Walk)
            SendMoveStopComand();
        if (TargetDirection == Vec2.Zero)
            return;
        AIOperationCheck();
        SendMoveCommand(GetMoveDegree(TargetDirection), true);
    }

    private void SendMoveCommand(int degree, bool isRun) => SendInputCommand(new MoveFrame { Degree = degree, IsRun = isRun });

    private void SendMoveStopComand() => SendInputCommand(new MoveStopFrame());

    private void SendInputCommand(FrameSyncCmd command)
    {
        _lastCommand = (command, FrameSyncDefine.GetRealtimeSincStartup() + MaxResponseMs);
        FrameSyncMgr.Instance.SendFrameCommand(command);
    }

    /// <summary>In thousandths, 0 up and 90000 right, and the other way round for a confused hero.</summary>
    private int GetMoveDegree(Vec2 direction)
    {
        float angle = Angles.Between(new Vec2(0, 1), direction);
        return (int)FFactor.NewVFactorF(GetMovePositiveAngle() + (direction.X < 0 ? -angle : angle), 1000).nom;
    }

    private void SendAIEnableCommand(bool isEnable) => SendInputCommand(new CustomMsgFrame
    {
        MsgType = isEnable ? FRAME_CUSTOM_TYPE.HeroAIEnable : FRAME_CUSTOM_TYPE.HeroAIDisable,
    });

    private void SendAIToggleCommand(bool isToggle) => SendInputCommand(new ToggleAIFrame { IsToggle = isToggle });

    /// <summary>The player takes over from the agent: the own client asks for it, and every client obeys the command.</summary>
    private void AIOperationCheck()
    {
        if (AIEnable && IsMainActor())
            SendAIEnableCommand(false);
    }

    // Also heard while the hero lies dead, or its player would seem to hold for ever what was let go meanwhile.
    private void OnMoveKey(InputStatus status, Vec2 direction)
    {
        if (status == InputStatus.Cancel)
            _pressedDirections.Clear();
        else if (status == InputStatus.Up)
            _pressedDirections.Remove(direction);
        else if (status == InputStatus.Down && !_pressedDirections.Contains(direction))
            _pressedDirections.Add(direction);
        else
            return; // a long press is no news, and an order in a cast could break it
        var sum = Vec2.Zero;
        foreach (var held in _pressedDirections)
            sum += held;
        SetStickDirection(sum);
    }
}
