using System.Runtime.CompilerServices;
using Frameward.Game.Battle.Skills.Timeline;

namespace Frameward.Game.Battle.States;

/// <summary>The actor casts a skill. Follow-up timelines go on in the same stay.</summary>
public sealed class SkillActionState() : ActorActionState(ACTION_STATE.Skill, ACTION_STATE_TAG.Busy)
{
    private readonly object _airParam = new AirStateParam(); // boxed once, for all entries into the air

    /// <summary>The actor turns around some time after the skill.</summary>
    public bool IsChangeDirection { get; private set; }
    public int DirectionWaitTime { get; private set; }
    public bool IsEnterAir { get; private set; }
    public ref AirStateParam AirParam => ref Unsafe.Unbox<AirStateParam>(_airParam);

    public override void OnEnter(ACTION_STATE fromState, ReadOnlySpan<EventArg> data)
    {
        IsEnterAir = IsChangeDirection = false;
        DirectionWaitTime = 0;
        Owner.ClearMoveSpeed();
    }

    public override void OnUpdate(int delta)
    {
        // Who stays on the ground would wait in the air for a landing that never comes.
        if (IsEnterAir && (Owner.IsAboveBirthY() || AirParam.yForce > 0 || Owner.GetJumpSpeed() > 0))
            m_Control.EnterState(ACTION_STATE.Air, [EventArg.FromObject(_airParam)], true);
        else if (!Owner.SkillController.IsComboSkillAction)
            Owner.ReapplyMoveCommand();
    }

    public void SetChangeDirection(int time) => (IsChangeDirection, DirectionWaitTime) = (true, time);

    /// <summary>Takes over what a timeline wants for the time after its logic part.</summary>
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
