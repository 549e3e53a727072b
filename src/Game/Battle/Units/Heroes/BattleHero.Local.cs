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
    private const uint LongestAnswerMs = 5000;

    private readonly List<Vec2> _heldKeys = [];
    private Vec2 m_MainHeroMoveDir;
    private StickUse _stickUse;

    /// <summary>How the player has set the switch for the agent, until the hero has heard of it.</summary>
    private bool? _newSwitch;

    /// <summary>The last order of this client, and until when it may still fire.</summary>
    private (FrameSyncCmd Command, uint Until)? _order;

    private enum StickUse
    {
        /// <summary>It leads a hero that has no agent.</summary>
        Held,

        /// <summary>Its player has moved it, and so takes the hero from its agent, also from one that comes before the hero could obey.</summary>
        New,

        /// <summary>The level has stopped the hero: it counts for nothing before its player moves it.</summary>
        Spent,
    }

    /// <summary>Where the player's keys or stick point: input of this client, never part of the simulation.</summary>
    public Vec2 MainHeroMoveDir => m_MainHeroMoveDir;

    private Vec2 WantedWay => _stickUse == StickUse.Spent ? Vec2.Zero : m_MainHeroMoveDir;

    /// <summary>Takes the stick for let go, until somebody points it anew.</summary>
    public void ClearMoveDir() => m_MainHeroMoveDir = Vec2.Zero;

    /// <summary>Lets the hero stand, also while its player holds the stick.</summary>
    internal void SpendStick()
    {
        if (m_MainHeroMoveDir == Vec2.Zero)
            return;
        _stickUse = StickUse.Spent;
        TellStick();
    }

    /// <summary>Takes a direction of the stick; without isCheckMainHero the hero obeys at once and no command is sent.</summary>
    public void MoveByDir(Vec2 movedir, bool isCheckMainHero)
    {
        movedir = new Vec2(Math.Clamp(movedir.X, -1, 1), Math.Clamp(movedir.Y, -1, 1));
        if (isCheckMainHero)
        {
            if (IsMainActor() && movedir != m_MainHeroMoveDir)
                PointStick(movedir);
        }
        else if (IsSteerable())
        {
            LogicEventDispatcher.Instance.SendLogicEvent(LOGICEVENT_TYPE.OpenTreasureBoxBreak);
            if (movedir == Vec2.Zero)
                StopMove();
            else
                OnHeroMove(GetMoveDegree(movedir), true);
        }
    }

    /// <summary>Orders that were on a lost link never arrive, so the hero has to hear anew of buttons that were let go and of the stick.</summary>
    /// <param name="lastMissed">The last frame that can hold an order from before.</param>
    internal void TellInputAnew(uint lastMissed)
    {
        _lastMissedFrame = lastMissed;
        if (_order is { } order)
            _order = order with { Until = 0 };
    }

    /// <summary>The switch for automatic fighting. The hero hears of it as soon as the fight goes on.</summary>
    public void SetHeroAIToggle(bool isEnable)
    {
        bool isNews = isEnable != (_newSwitch ?? AIToggle); // the views repeat it after a dialogue, in which the player may have moved the stick
        _newSwitch = isEnable;
        if (_stickUse == StickUse.New && isNews)
            _stickUse = StickUse.Held;
        if (IsFighting)
            SendAIToggleCommand(isEnable);
    }

    private static bool IsFighting => BattleMain.Instance.Battle?.GetBattleFlow() == BATTLE_FLOW_TYPE.Battle;

    private bool IsSteerable() => IsAlive() && (StateController.CanMove() || StateController.CanChangeDirection()) && IsFighting;

    /// <summary>Whether the hero would run now if it was told to, and nothing would be broken off by that.</summary>
    private bool IsFreeToRun() =>
        IsSteerable() && !IsMoveforbidden() && !IsAboveBirthY() && CanAction() && !AIEnable && InputManager.Instance.Active
        && GetCurActionStateId() is ACTION_STATE.Idle or ACTION_STATE.Walk or ACTION_STATE.Run && !SkillController.IsInSkillAction();

    private bool IsRunningTo(Vec2 way) =>
        GetCurActionStateId() == ACTION_STATE.Run && Math.Abs(MathF.IEEERemainder(Angle.single - GetMoveDegree(way) / 1000f, 360)) < 1;

    private void PointStick(Vec2 way)
    {
        (m_MainHeroMoveDir, _stickUse) = (way, StickUse.New);
        // Who cannot run now is told later, but to stop at once: an order to run may still be on its way.
        if (way == Vec2.Zero ? IsAlive() : IsSteerable())
            TellStick();
    }

    /// <summary>Once no order is on its way, the hero is told what it could not hear, or what a server has dropped: the switch for its agent, and where the stick points.</summary>
    private void KeepToPlayer()
    {
        var frames = FrameSyncMgr.Instance;
        if (!IsMainActor() || !frames.TakesCommands || frames.GetCurRunFrame < _lastMissedFrame)
            return;
        bool hasNoAnswer = _order is { } order && !frames.HasFired(order.Command);
        if (hasNoAnswer && FrameSyncDefine.GetRealtimeSincStartup() < _order!.Value.Until)
            return;

        // Off and on again while the fight stood still: the hero has to go back to its agent, though its switch was on all the time.
        if (_newSwitch == AIToggle && (AIEnable || !AIToggle || _stickUse == StickUse.New))
            _newSwitch = null;
        if (_newSwitch is { } isOn && IsFighting && CanAction())
            SendAIToggleCommand(isOn);
        else
            KeepToStick(hasNoAnswer);
    }

    /// <summary>Whatever has ended or turned the hero's run: once it is free, it is told anew where the stick points.</summary>
    private void KeepToStick(bool hasNoAnswer)
    {
        if (_stickUse == StickUse.New && !AIEnable && IsRunningTo(m_MainHeroMoveDir))
            _stickUse = StickUse.Held;
        if (WantedWay == Vec2.Zero ? IsAlive() && (hasNoAnswer || _order?.Command is MoveFrame) : IsFreeToRun() && !IsRunningTo(WantedWay))
            TellStick();
        else if (_stickUse == StickUse.New && WantedWay != Vec2.Zero && AIEnable && IsAlive())
            SendAIEnableCommand(false); // at once, or the agent would begin the next cast with the end of this one
    }

    private void TellStick()
    {
        LogicEventDispatcher.Instance.SendLogicEvent(LOGICEVENT_TYPE.OpenTreasureBoxBreak);
        // Who walks would take an order to run for no news.
        if (WantedWay == Vec2.Zero || GetCurActionStateId() == ACTION_STATE.Walk)
            SendMoveStopComand();
        if (WantedWay == Vec2.Zero)
            return;
        AIOperationCheck();
        SendMoveCommand(GetMoveDegree(WantedWay), true);
    }

    private void SendMoveCommand(int degree, bool isRun) => Order(new MoveFrame { Degree = degree, IsRun = isRun });

    private void SendMoveStopComand() => Order(new MoveStopFrame());

    private void Order(FrameSyncCmd command)
    {
        _order = (command, FrameSyncDefine.GetRealtimeSincStartup() + LongestAnswerMs);
        FrameSyncMgr.Instance.SendFrameCommand(command);
    }

    /// <summary>In thousandths, 0 up and 90000 right, and the other way round for a confused hero.</summary>
    private int GetMoveDegree(Vec2 way)
    {
        float angle = Angles.Between(new Vec2(0, 1), way);
        return (int)FFactor.NewVFactorF(GetMovePositiveAngle() + (way.X < 0 ? -angle : angle), 1000).nom;
    }

    private void SendAIEnableCommand(bool isEnable) => Order(new CustomMsgFrame
    {
        MsgType = isEnable ? FRAME_CUSTOM_TYPE.HeroAIEnable : FRAME_CUSTOM_TYPE.HeroAIDisable,
    });

    private void SendAIToggleCommand(bool isToggle) => Order(new ToggleAIFrame { IsToggle = isToggle });

    /// <summary>The player takes over from the agent: the own client asks for it, and every client obeys the command.</summary>
    private void AIOperationCheck()
    {
        if (AIEnable && IsMainActor())
            SendAIEnableCommand(false);
    }

    // Also heard while the hero lies dead, or its player would seem to hold for ever what was let go meanwhile.
    private void OnMoveKey(InputStatus status, Vec2 way)
    {
        if (status == InputStatus.Cancel)
            _heldKeys.Clear();
        else if (status == InputStatus.Up)
            _heldKeys.Remove(way);
        else if (status == InputStatus.Down && !_heldKeys.Contains(way))
            _heldKeys.Add(way);
        else
            return; // a long press is no news, and an order in a cast could break it
        var sum = Vec2.Zero;
        foreach (var held in _heldKeys)
            sum += held;
        PointStick(sum);
    }
}
