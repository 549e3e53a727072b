namespace Frameward.Game.Battle.States.Motions;

/// <summary>Waits for a given time.</summary>
public sealed class MotionDelay : Motion
{
    public static MotionDelay Create(int duration) => new() { m_Duration = duration };
}
