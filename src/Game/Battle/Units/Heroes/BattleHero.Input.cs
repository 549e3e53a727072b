namespace Frameward.Game.Battle.Units.Heroes;

// From the player's stick to the hero's move. Input never moves the hero: it becomes a frame command, and every
// client moves the hero when that command fires.
public partial class BattleHero
{
    private const string AutoEnableAI = "AutoEnableAI";
    private const int AutoEnableTime = 3000;

    private Vec2 m_MainHeroMoveDir;
    private bool _isMoveDirUnheeded;
    private JoyVec m_SkillJoyMoveDir;
    private TimerDelegate? _enableAI;

    /// <summary>Where the player's keys or stick point: input of this client, never part of the simulation.</summary>
    public Vec2 MainHeroMoveDir => m_MainHeroMoveDir;

    public JoyVec SkillJoyMoveDir => m_SkillJoyMoveDir;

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

    /// <summary>A fired move command; degree is in thousandths.</summary>
    public void OnMoveCommand(int degree, bool isRun)
    {
        AIOperationCheck();
        OnHeroMove(degree, isRun);
    }

    /// <summary>A fired stop command.</summary>
    public void OnStopCommand()
    {
        if (AIToggle)
            ResetAutoOpenAI();
        StopMove();
    }

    public void OnAIToggleCommand(bool isToggle)
    {
        SetAIToggle(isToggle);
        TimerController.Destroy(AutoEnableAI);
        if (!AIEnable)
            StandStill();
    }

    public void OnAiEnableCommand(bool isEnable)
    {
        SetAiEnable(isEnable);
        if (!isEnable)
            StandStill();
    }

    public override void SetAIToggle(bool isToggle) => AIToggle = AIEnable = isToggle;

    public void StopSkillJoyMove() => m_SkillJoyMoveDir = JoyVec.zero;

    public void OnFreeSkillCommand(int slot, JoyVec joy, FREE_SKILL_ACTION action, int angle)
    {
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

    private void OnHeroMove(int degree, bool isRun)
    {
        if (AIToggle)
            TimerController.Destroy(AutoEnableAI);
        bool isInSkill = MovesInSkill();
        if (isInSkill)
        {
            m_IsMove = true;
            degree = FilterSkillMoveDirAngle(degree);
        }
        if (degree == MoveAngleDefine.StopAngle)
        {
            StopMove();
            return;
        }
        Move(new FFactor(degree, 1000), isRun, false);
        if (isInSkill)
            UpdateMoveCmd(true);
    }

    /// <summary>A move ends the playing skill, if the skill lets it; others let the hero walk meanwhile.</summary>
    private bool MovesInSkill()
    {
        if (SkillController.m_CurFreeSkill is not { } skill || !SkillController.IsInSkillAction())
            return false;
        if (!skill.CanBreak(SKILL_BREAK_CONDITION.Move))
            return skill.CanMoveInSkill() && SkillController.IsResponseDirJoystick;
        SkillController.ActiveBreak(false);
        return false;
    }

    /// <summary>What a skill that allows only some directions makes of a move: forward, backward or none at all.</summary>
    private int FilterSkillMoveDirAngle(int degree)
    {
        var allowed = SkillController.DirJoyMask;
        bool forward = allowed.HasMask(2), backward = allowed.HasMask(4);
        if (allowed.HasMask(1) || !forward && !backward)
            return degree;

        int front = GetFaceDirection() * 90000;
        if (degree is 0 or 180000)
            return forward ? front : -front;
        int wanted = degree > 0 ? 90000 : -90000;
        return (wanted == front ? forward : backward) ? wanted : MoveAngleDefine.StopAngle;
    }

    private void StandStill()
    {
        StopMove();
        ClearMoveDir();
    }

    /// <summary>The player takes over from the agent: the own client asks for it, and every client obeys the command.</summary>
    private void AIOperationCheck()
    {
        if (AIEnable && IsMainActor())
            SendAIEnableCommand(false);
    }

    /// <summary>Gives the hero back to its agent when the player has done nothing for a while.</summary>
    private void ResetAutoOpenAI()
    {
        if (TimerController.GetTimer(AutoEnableAI) is { IsDestroy: false } timer)
            timer.ResetTime(AutoEnableTime);
        else
            TimerController.AddTimer(AutoEnableAI, AutoEnableTime, _enableAI ??= _ => OnAutoOpenAI());
    }

    private void OnAutoOpenAI()
    {
        if (!m_IsMove)
            SetAiEnable(true);
    }
}
