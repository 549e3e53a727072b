using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Skills.Timeline;
using Frameward.Game.Battle.States;
using Frameward.Game.Battle.States.Motions;
using Frameward.Game.Battle.Units;
using Frameward.Game.SkillFiles.CombatElements;

namespace Frameward.Game.Battle.Skills.Elements;

/// <summary>Moves the caster at a given speed, over a given distance, or to a given position.</summary>
public sealed class SkillActionPropModify : SkillAction<SkillActionPropModifyData>
{
    /// <summary>
    /// A pool of motions for moving the caster. A single motion is not enough, because a new motion can start before the previous one has ended.
    /// </summary>
    private readonly List<MotionMoveTo> _motionPool = [];

    private MotionMoveTo? moveMotion;
    private FFactor m_OriMoveSpeed = FFactor.zero;
    private FFactor m_OriJumpSpeed = FFactor.zero;
    private bool m_IsStart;

    public override bool ShouldEndBeforeLoopRestart => true;

    private bool ModifiesJump => m_Data.propType is SA_PROP_TYPE.JumpSpeed or SA_PROP_TYPE.JumpDistance;

    /// <summary>Whether the movement keeps its direction while the caster is tracking a target.</summary>
    private bool HasOwnDirection => m_Data.propType is SA_PROP_TYPE.JumpDistance or SA_PROP_TYPE.ZDistance
        || m_Data.propType == SA_PROP_TYPE.SprintDistance && m_Data.propValue.IsNegative;

    public override void StartAction(int frameIndex)
    {
        m_IsStart = true;
        var other = m_Actor.SkillController.FindOtherActiveTimelineElement(this, static other => other.m_IsStart);
        m_OriJumpSpeed = other?.m_OriJumpSpeed ?? m_Actor.GetJumpSpeed();
        m_OriMoveSpeed = other?.m_OriMoveSpeed ?? m_Actor.GetMoveSpeed();
        if (FindDestination() is { } destination)
            StartMoveTo(destination);
        if (ModifiesJump)
            m_Actor.StateController.SetAbilityEnable(UNIT_ABILITY_TYPE.Gravity, false);
    }

    public override void DoAction(int frameIndex)
    {
        if (!m_IsStart)
            return;
        if (m_Data.propType == SA_PROP_TYPE.SprintSpeed)
            m_Actor.SetMotionMoveSpeed(GetSpeedAtFrame(frameIndex));
        else if (m_Data.propType == SA_PROP_TYPE.JumpSpeed)
            m_Actor.SetSpeedY(GetSpeedAtFrame(frameIndex));
        else
            moveMotion?.SetSpeed(m_PlaySpeedF);
    }

    public override void EndAction(int frameIndex) => RestoreValue();

    public override void BreakAction(int frameIndex)
    {
        moveMotion?.Stop();
        RestoreValue();
    }

    public override void ResetState()
    {
        m_IsStart = false;
        moveMotion = null;
    }

    /// <summary>Returns the speed at the given frame. It starts at propValue and increases by propGrow per second.</summary>
    private FFactor GetSpeedAtFrame(int frameIndex) =>
        m_Data.propValue + m_Data.propGrow * new FFactor(m_Data.Owner.baseData.frameDeltaMs * (frameIndex - m_Data.startFrame));

    private void RestoreValue()
    {
        if (!m_IsStart)
            return;
        ResetState();
        if (m_Data.propType == SA_PROP_TYPE.SprintSpeed && !m_Actor.StateController.CanMove())
            m_Actor.SetMoveSpeed(FFactor.zero); // a rooted caster must not keep the speed of the dash
        else if (m_Data.propType == SA_PROP_TYPE.SprintSpeed && m_Actor.GetCurActionStateId() is ACTION_STATE.Run or ACTION_STATE.Walk)
            m_Actor.ReapplyMoveCommand(); // the actor can already move freely, so apply its move command instead of the speed before the dash
        else if (m_Data.propType == SA_PROP_TYPE.SprintSpeed)
            m_Actor.SetMotionMoveSpeed(m_OriMoveSpeed);
        else if (m_Data.propType == SA_PROP_TYPE.JumpSpeed)
            m_Actor.SetSpeedY(m_OriJumpSpeed);
        if (ModifiesJump)
            m_Actor.StateController.SetAbilityEnable(UNIT_ABILITY_TYPE.Gravity, true);
    }

    /// <summary>Returns the position to move to, or null if the element only sets a speed or does not move the caster.</summary>
    private FVector3? FindDestination() => m_Data.propType switch
    {
        SA_PROP_TYPE.JumpDistance => m_Actor.CalcPositionByHeight(m_Data.propValue),
        SA_PROP_TYPE.SprintDistance => FindDashDestination(),
        SA_PROP_TYPE.ZDistance => FindSidestepDestination(),
        SA_PROP_TYPE.LocatePos => ReplaceZeroWithCasterPosition(FindDestinationTowardsEnemy()),
        SA_PROP_TYPE.SkillSummonLocatePos => ReplaceZeroWithCasterPosition(GetTagPosition(BattlePosTag.SUMMON, "no summon tag pos in actor: {0}")),
        SA_PROP_TYPE.TagPos when m_Data.subType == 0 => ReplaceZeroWithCasterPosition(GetTagPosition(m_Data.tagPosTarget, "no tag pos in actor: {0}, tag: {1}")
            + m_Data.tagPosOffset),
        SA_PROP_TYPE.TagPos when m_Data.subType == 1 => ReplaceZeroWithCasterPosition(GetPositionBeyondTag() + m_Data.tagPosOffset),
        _ => null,
    };

    /// <summary>
    /// Returns the position at the given distance in front of the caster, or behind it if the distance is negative. However, if a moving caster jumps backwards
    /// with a skill that uses its movement direction, it jumps in this direction.
    /// </summary>
    private FVector3 FindDashDestination()
    {
        if (m_Data.propValue.IsNegative && m_Actor.IsWillMove() && m_Actor.SkillController.m_CurFreeSkill?.IsResponeMoveJoy8Dir() == true)
            return m_Actor.CalcPositionInMoveDirection(-m_Data.propValue);
        return m_Actor.CalcPositionByDist(m_Data.propValue);
    }

    /// <summary>
    /// Returns the destination of a sidestep along the z axis. Returns null if the sidestep follows the caster's movement direction and this direction has no z
    /// component.
    /// </summary>
    private FVector3? FindSidestepDestination()
    {
        if (!m_Data.zDistanceNeedAngle || m_Actor.SkillController.CurFreeComboSkill == null)
            return m_Actor.CalcPositionByZ(m_Data.propValue);
        int moveAngle = m_Actor.Angle.integer;
        int angleFromDepth = Math.Abs(moveAngle >= 180 ? moveAngle - 360 : moveAngle);
        return angleFromDepth == 90 ? null : m_Actor.CalcPositionByZ(angleFromDepth < 90 ? m_Data.propValue : -m_Data.propValue);
    }

    private FVector3 FindDestinationTowardsEnemy()
    {
        var from = m_Actor.GetPosition();
        if (BattleHelper.TrajectLocateTargetPos(m_Actor, (TRAJECTORY_POS_TYPE)m_Data.subType, true, out var place) == null)
            return from;
        return m_Data.isFixDist ? from + (place - from).Normalized * m_Data.propValue : place;
    }

    private FVector3 GetPositionBeyondTag()
    {
        var target = GetTagPosition(m_Data.tagPosTarget, "no tag target pos in actor: {0}, tag: {1}");
        var source = GetTagPosition(m_Data.tagPosSource, "no tag source pos in actor: {0}, tag: {1}");
        return target + (target - source).Normalized * new FFactor(m_Data.tagPosDistance, 10000);
    }

    /// <summary>Returns the position saved under the tag. If there is none, logs an error and returns the caster's position.</summary>
    private FVector3 GetTagPosition(string tag, string errorFormat)
    {
        if (!m_Actor.GetTagPos(tag, out var place))
            GameLog.LogErrorFormat(errorFormat, m_Actor.EntityIndex, tag);
        return place;
    }

    /// <summary>A zero vector means that no position was found.</summary>
    private FVector3 ReplaceZeroWithCasterPosition(FVector3 place) => place == FVector3.zero ? m_Actor.GetPosition() : place;

    private void StartMoveTo(FVector3 destination)
    {
        int duration = Math.Max(m_Data.totalMsTime, m_Data.Owner.baseData.frameDeltaMs); // an element in a single frame has a duration of 0
        moveMotion = FindReusableMotion();
        if (moveMotion == null)
            _motionPool.Add(moveMotion = MotionMoveTo.Create(m_Actor, duration, m_Actor.GetPosition(), destination, false));
        else
            moveMotion.Reset(m_Actor, duration, m_Actor.GetPosition(), destination, false);
        moveMotion.FollowsTrackedTarget = !HasOwnDirection;
        m_Actor.MotionController.RunMotion(moveMotion);
    }

    private MotionMoveTo? FindReusableMotion()
    {
        foreach (var move in _motionPool)
            if (!m_Actor.MotionController.GetMotionList().Contains(move))
                return move;
        return null;
    }
}

/// <summary>The settings for moving the caster. Distances are in world units, speeds in world units per second.</summary>
public sealed class SkillActionPropModifyData(SkillActionPropModifyItem item) : ISkillActionData
{
    public readonly SA_PROP_TYPE propType = (SA_PROP_TYPE)item.propType;
    public readonly int subType = item.subType;
    public readonly FFactor propValue = FFactor.NewVFactorF1000(item.propValue);
    /// <summary>The speed increase per second. Only used for SprintSpeed.</summary>
    public readonly FFactor propGrow = FFactor.NewVFactorF1000(item.propGrow);
    /// <summary>
    /// Whether the direction of a ZDistance movement depends on which way the caster is moving along the z axis. Only applies to skills cast from a skill slot.
    /// </summary>
    public readonly bool zDistanceNeedAngle = item.zDistanceNeedAngle;
    public readonly bool isFixDist = item.isFixDist;

    // These settings are only used with the movement type TagPos, which moves the caster to a position that was saved under a tag.
    public readonly string tagPosTarget = item.tagPosTarget ?? "";
    public readonly string tagPosSource = item.tagPosSource ?? "";
    public readonly int tagPosDistance = item.tagPosDistance; // in ten-thousandths of a metre
    public readonly FVector3 tagPosOffset = item.tagPosOffset is [var x, var y, var z] ? new FVector3(x, y, z) : FVector3.zero; // in ten-thousandths of a metre
}

public enum SA_PROP_TYPE
{
    /// <summary>Disables gravity, so that the caster stays at its current height. The configured speed is ignored.</summary>
    JumpSpeed = 0,
    SprintSpeed = 1,
    JumpDistance = 2,
    SprintDistance = 3,
    ZDistance = 4,
    LocatePos = 5,
    SkillSummonLocatePos = 6,
    TagPos = 7,
}
