using Frameward.Game.Battle.Units;

namespace Frameward.Game.Battle.States.Motions;

/// <summary>Moves a unit to a point and never past it.</summary>
public sealed class MotionMoveTo : MotionMoveBy
{
    private FVector3 m_AddedPos;

    /// <summary>A track has led the unit off the way to its point.</summary>
    private bool m_IsBent;

    private MotionMoveTo() { }

    public new static MotionMoveTo Create(BattleUnit unit, int duration, FVector3 current, FVector3 target, bool ignoreBlock) =>
        new MotionMoveTo().Reset(unit, duration, current, target, ignoreBlock);

    /// <summary>Makes another move of one that its unit's control no longer lists.</summary>
    public MotionMoveTo Reset(BattleUnit unit, int duration, FVector3 current, FVector3 target, bool ignoreBlock)
    {
        (m_Target, m_Duration, m_StartPos, m_LerpPos, m_IgnoreBlcok) = (unit, duration, current, target - current, ignoreBlock);
        m_AddedPos = FVector3.zero;
        m_IsBent = false;
        SetSpeed(FFactor.one);
        SetFinishCallback(null);
        Resume();
        return this;
    }

    protected override void OnProgress(int deltaTime, FFactor progress)
    {
        if (m_Target is not { } unit || !unit.StateController.CanMove())
            return;
        int way = m_LerpPos.magnitude;
        if (m_AddedPos.magnitude >= way)
            return;

        var whole = WholeWay(unit, way);
        m_IsBent |= whole != m_LerpPos;
        var before = m_AddedPos;
        var step = whole * Share(deltaTime);
        m_AddedPos += step;
        if (m_AddedPos.magnitude is var come && come > way)
            step = m_IsBent ? step * FFactor.NewVFactor(way - before.magnitude, come - before.magnitude) : m_LerpPos - before;
        if (step == FVector3.zero)
            return;
        unit.TrackLogic?.JudgeIsTrckOutOfRang(ref step);
        MoveOn(unit, step);
    }

    // A tracked target may have moved since the motion began.
    private FVector3 WholeWay(BattleUnit unit, int way) =>
        unit.TrackLogic is { } track ? track.CalcPositionByDist(FFactor.NewVFactorF1000(way / 10000f)) - unit.GetPosition() : m_LerpPos;
}
