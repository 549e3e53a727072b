using Frameward.Game.Battle.Units;

namespace Frameward.Game.Battle.States.Motions;

/// <summary>Moves a unit to a target position without overshooting it.</summary>
public sealed class MotionMoveTo : MotionMoveBy
{
    /// <summary>The sum of all movement steps so far, including steps that were blocked by a wall.</summary>
    private FVector3 m_AddedPos;

    /// <summary>Whether homing has changed the direction of the movement.</summary>
    private bool _isRedirectedByHoming;

    /// <summary>Whether the unit moves towards the target that it is tracking, if there is one.</summary>
    public bool FollowsTrackedTarget { get; set; }

    private MotionMoveTo() { }

    public new static MotionMoveTo Create(BattleUnit unit, int duration, FVector3 current, FVector3 target, bool ignoreBlock) =>
        new MotionMoveTo().Reset(unit, duration, current, target, ignoreBlock);

    /// <summary>Reuses this object for a new movement. The previous movement must have been removed from the motion control.</summary>
    public MotionMoveTo Reset(BattleUnit unit, int duration, FVector3 current, FVector3 target, bool ignoreBlock)
    {
        (m_Target, m_Duration, m_StartPos, m_LerpPos, m_IgnoreBlcok) = (unit, duration, current, target - current, ignoreBlock);
        m_AddedPos = FVector3.zero;
        _isRedirectedByHoming = false;
        SetSpeed(FFactor.one);
        SetFinishCallback(null);
        Resume();
        return this;
    }

    protected override void OnProgress(int deltaTime, FFactor progress)
    {
        if (m_Target is not { } unit || !unit.StateController.CanMove())
            return;
        int distance = m_LerpPos.magnitude;
        if (m_AddedPos.magnitude >= distance)
            return;

        var fullOffset = GetTotalOffset(unit, distance);
        _isRedirectedByHoming |= fullOffset != m_LerpPos;
        var previousOffset = m_AddedPos;
        var step = fullOffset * GetStepFraction(deltaTime);
        m_AddedPos += step;
        if (m_AddedPos.magnitude is var travelled && travelled > distance)
            step = _isRedirectedByHoming ? step * FFactor.NewVFactor(distance - previousOffset.magnitude, travelled - previousOffset.magnitude)
                : m_LerpPos - previousOffset;
        if (step == FVector3.zero)
            return;
        if (FollowsTrackedTarget)
            unit.TrackLogic?.JudgeIsTrckOutOfRang(ref step);
        MoveByStep(unit, step);
    }

    // Returns the total displacement. It changes if the unit tracks a moving target.
    private FVector3 GetTotalOffset(BattleUnit unit, int distance) =>
        FollowsTrackedTarget && unit.TrackLogic is { } track ? track.CalcPositionByDist(FFactor.NewVFactorF1000(distance / 10000f)) - unit.GetPosition() : m_LerpPos;
}
