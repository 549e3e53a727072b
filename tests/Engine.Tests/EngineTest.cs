namespace Frameward.Engine.Tests;

/// <summary>Starts and leaves the engine layer as a fresh program finds it.</summary>
public abstract class EngineTest : IDisposable
{
    protected EngineTest() => Loop.Reset();

    public virtual void Dispose() => Loop.Reset();

    /// <summary>Frames of 1/60 s.</summary>
    protected static void Frames(int count)
    {
        for (int i = 0; i < count; i++)
            Loop.Frame(1.0 / 60);
    }
}
