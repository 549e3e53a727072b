using Frameward.Game.Battle.Units;

namespace Frameward.Game.Battle.States.Motions;

/// <summary>Moves a unit by an offset.</summary>
public class MotionMoveBy : Motion
{
    private const int WallProbeDistance = 1000; // a tenth of a world unit

    /// <summary>Unused. Holds the start position of the movement.</summary>
    protected FVector3 m_StartPos;
    protected FVector3 m_LerpPos;
    protected bool m_IgnoreBlcok;

    protected MotionMoveBy() { }

    /// <summary>Unused. Creates the motion. The parameter "current" has no effect.</summary>
    public static MotionMoveBy Create(BattleUnit unit, int duration, FVector3 current, FVector3 offset, bool ignoreBlock) =>
        new() { m_Target = unit, m_Duration = duration, m_StartPos = current, m_LerpPos = offset, m_IgnoreBlcok = ignoreBlock };

    protected override void OnProgress(int deltaTime, FFactor progress)
    {
        if (m_Target is { } unit && unit.StateController.CanMove())
            MoveByStep(unit, m_LerpPos * GetStepFraction(deltaTime));
    }

    /// <summary>Moves the unit by the given offset. If a wall is in the way, the unit stops in front of it.</summary>
    protected void MoveByStep(BattleUnit unit, FVector3 step)
    {
        var from = unit.GetPosition();
        var to = from + step;
        if (m_IgnoreBlcok)
        {
            unit.ForceSetPosition(to, false);
            return;
        }
        var blocks = unit.CurScene.BlockData;
        if (!blocks.IsInBlock(to))
        {
            unit.SetPosition(to, false);
            return;
        }
        if (blocks.IsInBlock(from))
            return;

        var probeOffset = step.Normalized * FFactor.NewVFactor(WallProbeDistance, 10000);
        var freePosition = from;
        for (int remaining = step.magnitude; remaining >= WallProbeDistance && !blocks.IsInBlock(freePosition + probeOffset); remaining -= WallProbeDistance)
            freePosition += probeOffset;
        unit.SetPosition(freePosition, false);
    }
}
