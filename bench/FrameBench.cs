using BenchmarkDotNet.Attributes;

/// <summary>Measures a frame without rendering, which is the cost of the engine layer on a headless server.</summary>
[MemoryDiagnoser]
public class FrameBench
{
    [Params(1000)]
    public int ObjectCount;

    private sealed class Mover : Component
    {
        protected override void OnUpdate() => SceneObject.Position += new Frameward.Numbers.Vec3(0.01f, 0, 0);
    }

    [GlobalSetup]
    public void Setup()
    {
        MainLoop.Reset();
        var group = new SceneObject("group");
        for (int i = 0; i < ObjectCount; i++)
            new SceneObject("object", group).Add<Mover>();
    }

    [Benchmark]
    public bool RunFrame() => MainLoop.RunFrame(1.0 / 60);
}
