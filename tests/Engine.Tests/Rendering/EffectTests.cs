/*
 * Loads effects from JSON held in memory, instantiates them and runs frames of 1/60 s, then
 * compares particles, child models and trail cross-sections with values worked out from the JSON.
 * Files must be put into _files before the matching Assets.Load. The class is also a window that
 * draws nothing, which the trail test attaches to the main loop because transforms are not
 * recorded otherwise.
 */
using Frameward.Numbers;

namespace Frameward.Engine.Tests.Rendering;

public sealed class EffectTests : EngineTest, IWindow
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
        // 9 frames are 150 ms, less than the shortest life of 200 ms, so the whole burst of 20 is
        // still alive.
        RunFrames(9);
        var first = new List<Particle>();
        var again = new List<Particle>();
        view.GetParticles(view.Parts.Single(), first);
        view.GetParticles(view.Parts.Single(), again);
        Assert.Equal(first, again);
        Assert.Equal(20, first.Count);
        // Even the slowest particle has flown about 2 * 0.15 = 0.3 from X = 3, mainly along +X.
        // Bouncing keeps Y from falling below 0 despite gravity.
        Assert.All(first, p => Assert.True(p.Position.X > 3.1f && p.Position.Y >= 0 && p.Progress is > 0 and < 1));
        // After 39 frames, or 650 ms, the effect is past its 500 ms.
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
        // At 150 ms the first part is over since 100 ms, the second has begun, and the third needs
        // level 2 while the effect has level 1.
        Assert.Equal([false, true, false], spikes.Children.Select(c => c.Active));
    }

    [Fact]
    public void ModelGrowsAndDisappearsWithEffect()
    {
        _files["Spike.model.json"] = """{ "parts": [ { "ball": 1 } ] }""";
        _files["Spikes.effect.json"] = """{ "ms": 300, "parts": [ { "model": "Spike", "size": [0.2, 1], "ms": 400 } ] }""";
        SceneObject spike = Assets.Load<Prefab>("Spikes")!.Instantiate().Children[0];
        // The starting size must be applied by Instantiate, before any frame runs.
        Assert.Equal(0.2f, spike.Scale.X);
        RunFrames(12);
        // 12 frames are 200 ms, half of the part's 400 ms, which gives 0.2 + 0.8 * 0.5 = 0.6.
        Assert.Equal((0.6f, true), (MathF.Round(spike.Scale.X, 3), spike.Active));
        // This passes the effect's end at 300 ms.
        RunFrames(12);
        Assert.False(spike.Active);
    }

    /// <summary>
    /// The first particle comes at time 0, then one per interval. At 1 per second, 7.5 s give those
    /// at 0 to 7, which is 8, although the loop of 700 ms is shorter than the interval. At 0.8 per
    /// second for 7 s they come at 0, 1.25, 2.5, 3.75, 5 and 6.25, which is 6. At 16 per second for
    /// 1 s there are 16, as the one due at exactly 1 s is left out.
    /// </summary>
    [Theory]
    [InlineData(""" "ms": 700, "loop": true, "parts": [ { "stream": 1 """, 7.5, 8)]
    [InlineData(""" "ms": 1000, "loop": true, "parts": [ { "stream": 0.5 """, 7, 4)]
    [InlineData(""" "ms": 1000, "loop": true, "parts": [ { "stream": 16 """, 2.52, 41)]
    [InlineData(""" "ms": 1000, "loop": true, "parts": [ { "stream": 1, "ms": 500 """, 2.5, 3)]
    [InlineData(""" "ms": 9000, "parts": [ { "stream": 0.8, "ms": 7000 """, 8, 6)]
    [InlineData(""" "ms": 9000, "parts": [ { "stream": 16, "ms": 1000 """, 8, 16)]
    public void StreamEmitsParticlesAtGivenRate(string text, double seconds, int count)
    {
        // The text of a case leaves its object and array open, and they are closed here. The life
        // of 60 s keeps all emitted particles countable.
        _files["Drops.effect.json"] = $$"""{ {{text}}, "life": [60000, 60000] } ] }""";
        var view = Assets.Load<Prefab>("Drops")!.Instantiate().Get<EffectInstance>()!;
        RunFrames((int)(seconds * 60));
        var particles = new List<Particle>();
        view.GetParticles(view.Parts.Single(), particles);
        Assert.Equal(count, particles.Count);
    }

    /// <summary>An object moves to the right by 1 mm per ms, so that the position of a cross-section shows when it was recorded.</summary>
    [Theory]
    [InlineData("""{ "ms": 900, "parts": [ { "trail": 0.2, "from": 300, "ms": 200, "at": [0, 2, 0] } ] }""", 0)]
    [InlineData("""{ "ms": 900, "loop": true, "parts": [ { "trail": 0.2, "from": 300, "ms": 200, "at": [0, 2, 0] } ] }""", 900)]
    public void TrailIsRecordedDuringItsPartAndThenFadesOut(string text, float startMs)
    {
        MainLoop.Attach(this); // transforms are only recorded if there is a window
        _files["Swing.effect.json"] = text;
        SceneObject swing = Assets.Load<Prefab>("Swing")!.Instantiate();
        var view = swing.Get<EffectInstance>()!;
        MoveUntil(250);
        Assert.Empty(GetVisibleSections());
        MoveUntil(400);
        // Recording starts at 300 ms and a section lasts 200 ms, so at 400 ms all are still
        // visible. At 600 ms those from before 400 ms have faded, and recording stopped at 500 ms.
        // At 750 ms even the youngest is 250 ms old. The looping case checks the same times in its
        // second round, 900 ms later.
        AssertVisibleRange(300, 400);
        MoveUntil(600);
        AssertVisibleRange(400, 500);
        MoveUntil(750);
        Assert.Empty(GetVisibleSections());

        void MoveUntil(float ms)
        {
            // The margin of 1 ms keeps rounding in Age from causing an extra frame.
            while (view.Age < startMs + ms - 1)
            {
                // The position is set before the frame to the age that the frame will reach, so
                // that X * 1000 is the time of recording.
                swing.Position = new Vec3((view.Age + 1000 / 60f) / 1000, 0, 0);
                RunFrames(1);
            }
        }

        void AssertVisibleRange(float from, float to)
        {
            TrailCrossSection[] sections = GetVisibleSections();
            Assert.All(sections, section => Assert.Equal((2f, 2f), (section.Base.Y, section.Tip.Y)));
            // The tolerance of 20 ms is a little more than one frame of 16.7 ms.
            Assert.InRange(sections.Min(section => section.Tip.X) * 1000 - startMs, from - 1, from + 20);
            Assert.InRange(sections.Max(section => section.Tip.X) * 1000 - startMs, to - 20, to + 1);
        }

        TrailCrossSection[] GetVisibleSections()
        {
            var sections = new List<TrailCrossSection>();
            view.GetTrailCrossSections(view.Parts.Single(), sections);
            return [.. sections.Where(section => section.Progress < 1)];
        }
    }

    [Fact]
    public void DeactivatedEffectDoesNotRaiseEnded()
    {
        _files["Hit.effect.json"] = """{ "ms": 50 }""";
        EffectInstance[] two = [.. Enumerable.Range(0, 2).Select(_ => Assets.Load<Prefab>("Hit")!.Instantiate().Get<EffectInstance>()!)];
        int ended = 0;
        // Both effects are due to end in the same frame, and the handler of the first deactivates
        // the second before its turn.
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
        // After 500 ms the first particles have died, and the count has settled at 50 * 0.4 = 20.
        // The 100 frames that follow cross the loop's restarts at 1 s and 2 s.
        RunFrames(30);
        for (int i = 0; i < 100; i++)
        {
            RunFrames(1);
            view.GetParticles(view.Parts.Single(), particles);
            Assert.InRange(particles.Count, 19, 21);
        }
    }

    void IWindow.ReadInput(InputQueue into) { }
    void IWindow.Draw() { }
    void IWindow.Present() { }
    Bitmap IWindow.CaptureFrame() => new(1, 1, new byte[3]);
    float IWindow.MeasureText(ReadOnlySpan<char> text, float size, Typeface face) => 0;
    void IWindow.Release(Asset asset) { }
    void IWindow.Close() { }
}
