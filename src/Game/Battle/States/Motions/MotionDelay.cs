namespace Frameward.Game.Battle.States.Motions;

/// <summary>Only waits.</summary>
public sealed class MotionDelay : Motion
{
    public static MotionDelay Create(int duration) => new() { m_Duration = duration };
}
