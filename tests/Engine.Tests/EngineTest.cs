namespace Frameward.Engine.Tests;

/// <summary>Starts and leaves the engine layer as a fresh program finds it.</summary>
public abstract class EngineTest : IDisposable
{
    protected EngineTest() => MainLoop.Reset();

    public virtual void Dispose() => MainLoop.Reset();

    /// <summary>Frames of 1/60 s.</summary>
    protected static void Frames(int count)
    {
        for (int i = 0; i < count; i++)
            MainLoop.RunFrame(1.0 / 60);
    }
}
