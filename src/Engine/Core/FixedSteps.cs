namespace Frameward.Engine;

/// <summary>Cuts the scaled time into steps of 20 ms.</summary>
internal static class FixedSteps
{
    private const int StepMs = 20, MostInFrame = 10;

    private static int waitingMs;

    public static void Advance()
    {
        waitingMs += Clock.DeltaMs;
        for (int steps = 0; waitingMs >= StepMs && steps < MostInFrame; steps++)
        {
            waitingMs -= StepMs;
            ComponentEvents.Raise(FrameEvent.FixedStep);
        }
        waitingMs %= StepMs;
    }

    public static void Reset() => waitingMs = 0;
}
