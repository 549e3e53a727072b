using Frameward.Numbers;

namespace Frameward.Engine.Tests.Rendering;

public sealed class EffectTests : EngineTest
{
    private readonly MemorySource _files = new();

    public EffectTests() => Assets.AddSource(_files);

    [Fact]
    public void ParticlesDoNotChangeWithinFrame()
    {
        _files["Hit.effect.json"] = """
            { "ms": 500, "parts": [
              { "burst": 20, "life": [200, 400], "speed": [2, 5], "cone": [1, 0, 0, 30], "gravity": -9, "bounce": true, "size": [0.2, 0] } ] }
            """;
        SceneObject hit = Assets.Load<Prefab>("Hit")!.Instantiate();
        hit.Position = new Vec3(3, 1, 0);
        var view = hit.Get<EffectInstance>()!;
        int ended = 0;
        view.Ended.Add(() => ended++);
        RunFrames(9);
        var first = new List<Particle>();
        var again = new List<Particle>();
        view.GetParticles(view.Parts.Single(), first);
        view.GetParticles(view.Parts.Single(), again);
        Assert.Equal(first, again);
        Assert.Equal(20, first.Count);
        Assert.All(first, p => Assert.True(p.Position.X > 3.1f && p.Position.Y >= 0 && p.Progress is > 0 and < 1));
        RunFrames(30);
        Assert.Equal((1, false), (ended, view.IsPlaying));
        Assert.Empty(view.Parts);
    }

    [Fact]
    public void ModelVisibilityDependsOnTimeAndQuality()
    {
        _files["Spike.model.json"] = """{ "parts": [ { "ball": 1 } ] }""";
        _files["Spikes.effect.json"] =
            """{ "parts": [ { "model": "Spike", "ms": 100 }, { "model": "Spike", "from": 100 }, { "model": "Spike", "level": 2 } ] }""";
        SceneObject spikes = Assets.Load<Prefab>("Spikes")!.Instantiate();
        spikes.Get<EffectInstance>()!.QualityLevel = 1;
        RunFrames(9);
        Assert.Equal([false, true, false], spikes.Children.Select(c => c.Active));
    }

    [Fact]
    public void DeactivatedEffectDoesNotRaiseEnded()
    {
        _files["Hit.effect.json"] = """{ "ms": 50 }""";
        EffectInstance[] two = [.. Enumerable.Range(0, 2).Select(_ => Assets.Load<Prefab>("Hit")!.Instantiate().Get<EffectInstance>()!)];
        int ended = 0;
        two[0].Ended.Add(() => two[1].SceneObject.Active = false);
        two[1].Ended.Add(() => ended++);
        RunFrames(9);
        Assert.Equal(0, ended);
    }

    [Fact]
    public void LoopingEffectHasConstantParticleCount()
    {
        _files["Fire.effect.json"] = """{ "ms": 1000, "loop": true, "parts": [ { "stream": 50, "life": [400, 400], "speed": [1, 1] } ] }""";
        var view = Assets.Load<Prefab>("Fire")!.Instantiate().Get<EffectInstance>()!;
        var particles = new List<Particle>();
        RunFrames(30);
        for (int i = 0; i < 100; i++)
        {
            RunFrames(1);
            view.GetParticles(view.Parts.Single(), particles);
            Assert.InRange(particles.Count, 19, 21);
        }
    }
}
