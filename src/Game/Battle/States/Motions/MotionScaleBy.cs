using Frameward.Game.Battle.Units;

namespace Frameward.Game.Battle.States.Motions;

/// <summary>Unused. Changes the scale of a unit by a given amount over time.</summary>
public class MotionScaleBy : Motion
{
    protected FInt startScale;
    protected FInt deltaScale;

    protected MotionScaleBy() { }

    public static MotionScaleBy Create(BattleUnit unit, int duration, FInt current, FInt change) =>
        new() { m_Target = unit, m_Duration = duration, startScale = current, deltaScale = change };

    protected override void OnProgress(int deltaTime, FFactor progress)
    {
        if (m_Target is not { } unit)
            return;
        int step = deltaScale.i * GetStepFraction(deltaTime);
        unit.SetScale(unit.GetScale() + new FVector3(step, step, step));
    }

    /// <summary>Unused. Changes the scale of a unit to a target value over time.</summary>
    public sealed class MotionScaleTo : MotionScaleBy
    {
        private MotionScaleTo() { }

        public new static MotionScaleTo Create(BattleUnit unit, int duration, FInt current, FInt target) =>
            new() { m_Target = unit, m_Duration = duration, startScale = current, deltaScale = target - current };
    }
}
