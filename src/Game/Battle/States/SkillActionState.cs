using System.Runtime.CompilerServices;
using Frameward.Game.Battle.Skills.Timeline;

namespace Frameward.Game.Battle.States;

/// <summary>State of an actor while it plays the timelines of a skill.</summary>
public sealed class SkillActionState() : ActorActionState(ACTION_STATE.Skill, ACTION_STATE_TAG.Busy)
{
    private readonly object _airStateParam = new AirStateParam(); // boxed only once, to avoid allocations

    /// <summary>Whether the actor turns around after the skill.</summary>
    public bool IsChangeDirection { get; private set; }
    /// <summary>How long the actor must be idle after the skill before it turns around, in ms.</summary>
    public int DirectionWaitTime { get; private set; }
    /// <summary>Whether to use AirParam instead of the actor's default air settings if the actor is airborne after the skill.</summary>
    public bool IsEnterAir { get; private set; }
    public ref AirStateParam AirParam => ref Unsafe.Unbox<AirStateParam>(_airStateParam);

    public override void OnEnter(ACTION_STATE fromState, ReadOnlySpan<EventArg> data)
    {
        IsEnterAir = IsChangeDirection = false;
        DirectionWaitTime = 0;
        Owner.ClearMoveSpeed();
    }

    /// <summary>
    /// Leaves this state once the skill no longer controls the actor's movement. The actor then becomes airborne or follows its last movement command.
    /// </summary>
    public override void OnUpdate(int delta)
    {
        // Only enter the airborne state if the actor is in the air or about to leave the ground. Otherwise, it would play the landing animation without having
        // jumped.
        if (IsEnterAir && (Owner.IsAboveBirthY() || AirParam.yForce > 0 || Owner.GetJumpSpeed() > 0))
            m_Control.EnterState(ACTION_STATE.Air, [EventArg.FromObject(_airStateParam)], true);
        else if (!Owner.SkillController.IsComboSkillAction)
            Owner.ReapplyMoveCommand();
    }

    protected override void OnDoExit(ACTION_STATE toState) => ResetAnimationSpeed(toState);

    /// <summary>Unused. Makes the actor turn around after the skill, once it has been idle for the given time in ms.</summary>
    public void SetChangeDirection(int time) => (IsChangeDirection, DirectionWaitTime) = (true, time);

    /// <summary>Stores the settings that define what the actor does after the skill, such as turning around.</summary>
    public void SetSkillData(SkillActionBaseData data)
    {
        IsChangeDirection = data.isChangeDirection;
        DirectionWaitTime = data.directionChangeTime;
        IsEnterAir = data.isEnterAir;
        if (!IsEnterAir)
            return;
        AirParam = Owner.GetAirParam() with
        {
            m_DirEnable = data.isAirChangeDirection ? AIR_DIR_STATE.Enable : AIR_DIR_STATE.Disable,
            m_MoveEnable = data.isAirMove ? AIR_MOVEABLE.Enable : AIR_MOVEABLE.Disable,
            xForce = data.airForceX,
            yForce = data.airForceY,
            customMoveSpeed = data.customAirSpeed,
            isCustomUp = data.isCustomAirUpAni,
            isCustomDown = data.isCustomAirDownAni,
            isCustomTop = data.isCustomAirTopAni,
            isCustomLow = data.isCustomAirLowAni,
            upAniName = data.airUpAniName,
            downAniName = data.airDownAniName,
            topAniName = data.airTopAniName,
            lowAniName = data.airLowAniName,
        };
    }
}
