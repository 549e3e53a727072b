/*
 * Saves up scaled frame time and spends it in FixedStep events, 20 ms each.
 */
namespace Frameward.Engine;

/// <summary>Cuts the scaled time into steps of 20 ms.</summary>
internal static class FixedSteps
{
    private const int StepMs = 20, MostInFrame = 10;

    private static int _waitingMs;

    public static void Advance()
    {
        _waitingMs += Clock.DeltaMs;
        for (int steps = 0; _waitingMs >= StepMs && steps < MostInFrame; steps++)
        {
            _waitingMs -= StepMs;
            ComponentEvents.Raise(FrameEvent.FixedStep);
        }
        // Drops whole steps beyond the tenth: of 333 ms, 133 remain and 13 stay.
        _waitingMs %= StepMs;
    }

    public static void Reset() => _waitingMs = 0;
}
