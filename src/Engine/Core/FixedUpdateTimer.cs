/*
 * Accumulates scaled frame time and raises FixedUpdate zero to ten times per frame.
 */
namespace Frameward.Engine;

/// <summary>Raises the fixed update event every 20 ms of scaled time.</summary>
internal static class FixedUpdateTimer
{
    private const int StepMs = 20, MaxStepsPerFrame = 10;

    private static int _accumulatedMs;

    public static void Advance()
    {
        _accumulatedMs += Clock.DeltaMs;
        for (int steps = 0; _accumulatedMs >= StepMs && steps < MaxStepsPerFrame; steps++)
        {
            _accumulatedMs -= StepMs;
            ComponentEvents.Raise(ComponentEvent.FixedUpdate);
        }
        // After ten steps, discards the whole steps left, so slow frames build no backlog: 250 ms
        // keeps 10.
        _accumulatedMs %= StepMs;
    }

    public static void Reset() => _accumulatedMs = 0;
}
