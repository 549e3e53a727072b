namespace Frameward.Engine.Tests;

/// <summary>Resets the engine before and after each test.</summary>
public abstract class EngineTest : IDisposable
{
    protected EngineTest() => MainLoop.Reset();

    public virtual void Dispose() => MainLoop.Reset();

    /// <summary>Runs frames of 1/60 s.</summary>
    protected static void RunFrames(int count)
    {
        for (int i = 0; i < count; i++)
            MainLoop.RunFrame(1.0 / 60);
    }
}
