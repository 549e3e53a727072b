using Frameward.Game.Battle.Units;

namespace Frameward.Game.Battle.States.Motions;

/// <summary>Moves a unit by an offset.</summary>
public class MotionMoveBy : Motion
{
    private const int Probe = 1000; // a tenth of a world unit

    protected FVector3 m_StartPos;
    protected FVector3 m_LerpPos;
    protected bool m_IgnoreBlcok;

    protected MotionMoveBy() { }

    public static MotionMoveBy Create(BattleUnit unit, int duration, FVector3 current, FVector3 offset, bool ignoreBlock) =>
        new() { m_Target = unit, m_Duration = duration, m_StartPos = current, m_LerpPos = offset, m_IgnoreBlcok = ignoreBlock };

    protected override void OnProgress(int deltaTime, FFactor progress)
    {
        if (m_Target is { } unit && unit.StateController.CanMove())
            MoveOn(unit, m_LerpPos * Share(deltaTime));
    }

    /// <summary>Moves the unit one step on, or up to the wall in its way.</summary>
    protected void MoveOn(BattleUnit unit, FVector3 step)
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

        var ahead = step.Normalized * FFactor.NewVFactor(Probe, 10000);
        var free = from;
        for (int left = step.magnitude; left >= Probe && !blocks.IsInBlock(free + ahead); left -= Probe)
            free += ahead;
        unit.SetPosition(free, false);
    }
}
