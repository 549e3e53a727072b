using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Units.Heroes;

namespace Frameward.Game.Battle.States;

/// <summary>State of an actor that is airborne without having been hit. The actor becomes idle when it lands.</summary>
public sealed class AirActionState() : ActorActionState(ACTION_STATE.Air, ACTION_STATE_TAG.Controlled)
{
    private AirStateParam m_AirData;
    private AirPhase m_AirPhase;
    private FFactor m_UpChangeDownTime;
    private int m_LastY;
    /// <summary>Ends the state if the actor has stayed on the ground for three seconds, which can happen while gravity is disabled.</summary>
    private StuckOnGroundTimer _stuckOnGroundTimer;
    private LogicEventHandler? _onHitGround;
    private Action? _onLandingClipEnd;

    public bool CanMove { get; private set; } = true;
    public bool CanChangeDirection { get; private set; } = true;

    public override bool CanRepeated() => true;

    protected override void OnInit() => m_UpChangeDownTime = new FFactor(Global.floatAniChangeTime);

    /// <param name="data">An <see cref="AirStateParam"/> with the settings for the air state. If it is missing, the actor's default is used.</param>
    public override void OnEnter(ACTION_STATE fromState, ReadOnlySpan<EventArg> data)
    {
        m_AirPhase = AirPhase.None;
        _stuckOnGroundTimer = default;
        Owner.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnHitGround, _onHitGround ??= OnHitGround);
        Ani.PlayAnim("action_idle");
        m_AirData = data.Length > 0 && data[0].BoxedValue is AirStateParam param ? param : Owner.GetAirParam();

        CanMove = m_AirData.m_MoveEnable == AIR_MOVEABLE.Enable;
        CanChangeDirection = m_AirData.m_DirEnable == AIR_DIR_STATE.Enable;
        if (!CanChangeDirection)
            Owner.StateController.SetAbilityEnable(UNIT_ABILITY_TYPE.ChangeDirection, false);
        if (!CanMove)
            Owner.StateController.SetAbilityEnable(UNIT_ABILITY_TYPE.Move, false);

        if (m_AirData.yForce != 0)
            Owner.SetSpeedY(new FFactor(m_AirData.yForce));
        if (m_AirData.xForce != 0)
            Owner.SetSpeedX(new FFactor((long)m_AirData.xForce * Owner.GetFaceDirection()));
        EnterAirPhase(Owner.GetJumpSpeed() > 0 ? AirPhase.Up : AirPhase.Down);
    }

    public override void OnUpdate(int delta)
    {
        var speed = Owner.GetJumpSpeed();
        if (Owner.IsGrounded || _stuckOnGroundTimer.Update(Owner, delta))
            Owner.EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnHitGround);
        else if (m_AirPhase == AirPhase.Top && speed < 0)
            EnterAirPhase(AirPhase.Down);
        // Switch to the apex clip shortly before the apex.
        else if (m_AirPhase == AirPhase.Up && speed <= FMath.Abs(Owner.GetRealGravity() * m_UpChangeDownTime) && m_LastY < Owner.GetPosition().y)
            EnterAirPhase(AirPhase.Top);
    }

    /// <summary>Returns the horizontal speed of the airborne actor.</summary>
    public FFactor GetJumpSpeed()
    {
        var baseSpeed = FFactor.one;
        if (Owner is BattleHero hero)
            baseSpeed = m_AirData.customMoveSpeed != 0 ? new FFactor(m_AirData.customMoveSpeed) : FFactor.NewVFactorF1000(hero.JobConfig!.airRunSpeed);
        return (Owner.UnitData.Attr?.GetValue(BATTLE_ATTR_TYPE.Extra, (int)BATTLE_EXTRA_ATTR.MoveSpeedRate) ?? FFactor.one) * baseSpeed;
    }

    protected override void OnDoExit(ACTION_STATE toState)
    {
        if (!CanChangeDirection)
            Owner.StateController.SetAbilityEnable(UNIT_ABILITY_TYPE.ChangeDirection, true);
        if (!CanMove)
            Owner.StateController.SetAbilityEnable(UNIT_ABILITY_TYPE.Move, true);
    }

    private void OnHitGround(int type, ReadOnlySpan<EventArg> args)
    {
        m_Control.EnterState(ACTION_STATE.Idle, [], true);
        Owner.ClearMoveSpeed();
        Owner.ReapplyMoveCommand();
        // Play the landing clip under the name "action_idle", so that requests for the idle animation do not interrupt it.
        if (m_Control.GetCurStateId() == ACTION_STATE.Idle)
            PlayClip("action_idle", m_AirData.isCustomLow, m_AirData.lowAniName, Global.airLowAniName, _onLandingClipEnd ??= OnLandingClipEnd);
    }

    private void OnLandingClipEnd()
    {
        if (m_Control.GetCurStateId() == ACTION_STATE.Idle)
            Ani.PlayAnim("action_idle");
    }

    private void EnterAirPhase(AirPhase phase)
    {
        m_AirPhase = phase;
        m_LastY = Owner.GetPosition().y;
        switch (phase)
        {
            case AirPhase.Up:
                PlayClip("action_air", m_AirData.isCustomUp, m_AirData.upAniName, Global.airUpAniName);
                break;
            case AirPhase.Top:
                PlayClip("action_air", m_AirData.isCustomTop, m_AirData.topAniName, Global.airTopAniName);
                break;
            case AirPhase.Down:
                PlayClip("action_air", m_AirData.isCustomDown, m_AirData.downAniName, Global.airDownAniName);
                break;
        }
    }

    private void PlayClip(string aniState, bool isCustom, string? customClip, string? defaultClip, Action? onEnd = null)
    {
        string clip = ClipPaths.GetPath(Owner.GetBaseAnimClipPath(), isCustom ? customClip : defaultClip);
        if (clip.Length > 0)
            Ani.PlayAnim(aniState, clip, 1, onEnd);
    }
}

/// <summary>Settings for the air state: movement, launch speeds and animations. Skills can define their own.</summary>
public struct AirStateParam
{
    public AIR_DIR_STATE m_DirEnable;
    public AIR_MOVEABLE m_MoveEnable;
    public int yForce; // yForce, xForce and customMoveSpeed are in thousandths of a world unit per second
    public int xForce;
    public int customMoveSpeed; // 0 uses the default speed
    public string? topAniName;
    public string? downAniName;
    public string? lowAniName;
    public string? upAniName;
    public bool isCustomUp;
    public bool isCustomDown;
    public bool isCustomTop;
    public bool isCustomLow;
}

public enum AIR_DIR_STATE
{
    Disable = 0,
    Enable = 1,
}

public enum AIR_MOVEABLE
{
    Disable = 0,
    Enable = 1,
}

public enum AirPhase
{
    None = 0,
    Up = 1,
    Top = 2,
    Down = 3,
}
