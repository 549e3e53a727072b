using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.FrameSync;
using Frameward.Game.Battle.FrameSync.Commands;
using Frameward.Game.Battle.States;
using Frameward.Game.Shell.InputCommands;

namespace Frameward.Game.Battle.Units.Heroes;

// The stick of this client's player and its switch for the agent. Neither moves the hero: they send frame commands.
public partial class BattleHero
{
    private readonly List<Vec2> _heldKeys = [];
    private Vec2 m_MainHeroMoveDir;

    /// <summary>The direction of the last command, and whether the hero has yet to follow it.</summary>
    private (Vec2 Way, bool IsUnderWay) _told;

    /// <summary>The direction in which the stick was held when the level stopped the hero, until the player moves it.</summary>
    private Vec2? _spentWay;

    /// <summary>Where the player's keys or stick point: input of this client, never part of the simulation.</summary>
    public Vec2 MainHeroMoveDir => m_MainHeroMoveDir;

    /// <summary>Takes the stick for let go, until somebody points it anew.</summary>
    public void ClearMoveDir() => (m_MainHeroMoveDir, _spentWay) = (Vec2.Zero, null);

    /// <summary>The level has stopped the hero: a stick that is held counts for nothing before its player moves it.</summary>
    internal void SpendStick()
    {
        if (m_MainHeroMoveDir == Vec2.Zero)
            return;
        var held = m_MainHeroMoveDir;
        PointStick(Vec2.Zero);
        _spentWay = held;
    }

    /// <summary>Takes a direction of the stick; without isCheckMainHero the hero obeys at once and no command is sent.</summary>
    public void MoveByDir(Vec2 movedir, bool isCheckMainHero)
    {
        movedir = new Vec2(Math.Clamp(movedir.X, -1, 1), Math.Clamp(movedir.Y, -1, 1));
        if (isCheckMainHero)
        {
            if (IsMainActor() && movedir != (_spentWay ?? m_MainHeroMoveDir))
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
        _told = default;
        if (m_MainHeroMoveDir == Vec2.Zero && IsAlive() && !AIEnable)
            TellStick();
    }

    /// <summary>The switch for automatic fighting.</summary>
    public void SetHeroAIToggle(bool isEnable)
    {
        if (BattleMain.Instance.Battle?.GetBattleFlow() == BATTLE_FLOW_TYPE.Battle)
            SendAIToggleCommand(isEnable);
    }

    private bool IsSteerable() =>
        IsAlive() && (StateController.CanMove() || StateController.CanChangeDirection())
        && BattleMain.Instance.Battle?.GetBattleFlow() == BATTLE_FLOW_TYPE.Battle;

    /// <summary>Whether the hero would run now if it was told to, and nothing would be broken off by that.</summary>
    private bool IsFreeToRun() =>
        IsSteerable() && StateController.CanMove() && CanAction() && !AIEnable && InputManager.Instance.Active
        && GetCurActionStateId() is ACTION_STATE.Idle or ACTION_STATE.Walk or ACTION_STATE.Run && !SkillController.IsInSkillAction();

    private void PointStick(Vec2 way)
    {
        m_MainHeroMoveDir = way;
        _spentWay = null;
        _told.IsUnderWay = false;
        // Who cannot run now is told later, but to stop at once: an order to run may still be on its way.
        if (way == Vec2.Zero ? IsAlive() : IsSteerable())
            TellStick();
    }

    /// <summary>Tells the hero again where the stick points when something has ended its run, once it is free. Runs after each step.</summary>
    private void KeepToStick()
    {
        if (m_MainHeroMoveDir == Vec2.Zero || !IsMainActor())
            return;
        if (!IsFreeToRun() || GetCurActionStateId() != ACTION_STATE.Idle && _told.Way == m_MainHeroMoveDir)
            _told.IsUnderWay = false;
        else if (!_told.IsUnderWay)
            TellStick();
    }

    private void TellStick()
    {
        LogicEventDispatcher.Instance.SendLogicEvent(LOGICEVENT_TYPE.OpenTreasureBoxBreak);
        _told = (m_MainHeroMoveDir, true);
        if (m_MainHeroMoveDir == Vec2.Zero)
            SendMoveStopComand();
        else
            SendMoveCommand(GetMoveDegree(m_MainHeroMoveDir), true);
    }

    /// <summary>In thousandths, 0 up and 90000 right, and the other way round for a confused hero.</summary>
    private int GetMoveDegree(Vec2 way)
    {
        float angle = Angles.Between(new Vec2(0, 1), way);
        return (int)FFactor.NewVFactorF(GetMovePositiveAngle() + (way.X < 0 ? -angle : angle), 1000).nom;
    }

    private static void SendMoveCommand(int degree, bool isRun) => FrameSyncMgr.Instance.SendFrameCommand(new MoveFrame { Degree = degree, IsRun = isRun });

    private static void SendMoveStopComand() => FrameSyncMgr.Instance.SendFrameCommand(new MoveStopFrame());

    private static void SendAIEnableCommand(bool isEnable) => FrameSyncMgr.Instance.SendFrameCommand(new CustomMsgFrame
    {
        MsgType = isEnable ? FRAME_CUSTOM_TYPE.HeroAIEnable : FRAME_CUSTOM_TYPE.HeroAIDisable,
    });

    private static void SendAIToggleCommand(bool isToggle) => FrameSyncMgr.Instance.SendFrameCommand(new ToggleAIFrame { IsToggle = isToggle });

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
