using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.FrameSync;
using Frameward.Game.Battle.FrameSync.Commands;
using Frameward.Game.Shell.InputCommands;

namespace Frameward.Game.Battle.Units.Heroes;

// The stick of this client's player and its switch for the agent. Neither moves the hero: they send frame commands.
public partial class BattleHero
{
    private Vec2 m_MainHeroMoveDir;
    private bool _isMoveDirUnheeded;

    /// <summary>Where the player's keys or stick point: input of this client, never part of the simulation.</summary>
    public Vec2 MainHeroMoveDir => m_MainHeroMoveDir;

    public void ClearMoveDir()
    {
        m_MainHeroMoveDir = Vec2.Zero;
        _isMoveDirUnheeded = false;
    }

    /// <summary>Takes a direction of the stick; without isCheckMainHero the hero obeys at once and no command is sent.</summary>
    public void MoveByDir(Vec2 movedir, bool isCheckMainHero)
    {
        if (isCheckMainHero && !IsMainActor())
            return;
        // A direction that the hero could not follow counts again: the stick may still point there when it can.
        if (movedir == m_MainHeroMoveDir && !_isMoveDirUnheeded)
            return;
        m_MainHeroMoveDir = movedir;
        _isMoveDirUnheeded = !IsSteerable();
        if (!_isMoveDirUnheeded)
            OnMainHeroMoveChange(isCheckMainHero);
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

    private void OnMainHeroMoveChange(bool isCheckMainHero)
    {
        LogicEventDispatcher.Instance.SendLogicEvent(LOGICEVENT_TYPE.OpenTreasureBoxBreak);
        m_MainHeroMoveDir = new Vec2(Math.Clamp(m_MainHeroMoveDir.X, -1, 1), Math.Clamp(m_MainHeroMoveDir.Y, -1, 1));
        if (m_MainHeroMoveDir == Vec2.Zero)
        {
            if (isCheckMainHero)
                SendMoveStopComand();
            else
                StopMove();
            return;
        }
        float angle = Angles.Between(new Vec2(0, 1), m_MainHeroMoveDir);
        int degree = GetMoveDegree(m_MainHeroMoveDir.X < 0 ? -angle : angle);
        if (isCheckMainHero)
            SendMoveCommand(degree, true);
        else
            OnHeroMove(degree, true);
    }

    private int GetMoveDegree(float angle) => (int)FFactor.NewVFactorF(GetMovePositiveAngle() + angle, 1000).nom;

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

    private void OnMoveKey(InputStatus status, Vec2 way)
    {
        if (!IsAlive())
            return;
        m_MainHeroMoveDir = status switch
        {
            InputStatus.Down => m_MainHeroMoveDir + way,
            InputStatus.Up => m_MainHeroMoveDir - way,
            InputStatus.Cancel => Vec2.Zero,
            _ => m_MainHeroMoveDir,
        };
        if (IsSteerable())
            OnMainHeroMoveChange(true);
    }
}
