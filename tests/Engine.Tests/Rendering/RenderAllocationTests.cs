/*
 * Builds a crowd from JSON held in memory, plays it once to warm up and then requires that the
 * same frames again allocate 0 bytes. The class acts as the window: once attached, the main loop
 * calls its Draw, which requests joint matrices, particles and trail sections as a renderer would.
 * Draw also counts them, so that the test can tell that there was something to draw.
 */
using Frameward.Numbers;

namespace Frameward.Engine.Tests.Rendering;

/// <summary>Tests that drawing sixty animated characters with weapons and effects does not allocate.</summary>
public sealed class RenderAllocationTests : EngineTest, IWindow
{
    /// <summary>
    /// Both buffers are kept between frames, so that they stop growing after the warm-up.
    /// </summary>
    private readonly List<Particle> _particleBuffer = [];
    private readonly List<TrailCrossSection> _trailSectionBuffer = [];
    /// <summary>
    /// These hold the counts of the latest Draw, not totals over all frames.
    /// </summary>
    private int _jointCount, _particleCount, _trailSectionCount;

    [Fact]
    public void RenderingCrowdDoesNotAllocate()
    {
        var files = new MemorySource();
        files["Unit.figure.json"] = """
            { "states": "Unit", "joints": [ { "name": "hip", "at": [0, 1, 0] }, { "name": "handR", "parent": "hip" },
                { "name": "scarf", "parent": "hip", "sway": 0.1, "tail": [-1, 0, 0] } ],
              "shapes": [ { "joint": "hip", "kind": "ball", "size": [1, 1, 1] } ], "binds": { "Hand": { "joint": "handR" } } }
            """;
        files["Unit.states.json"] = """{ "states": ["run", "strike"] }""";
        files["Clips.clips.json"] =
            """{ "strike": { "length": 0.5, "loop": true, "keys": [ { "at": 0, "hand": [0] }, { "at": 0.3, "handR": [90], "move": [0, 0.1, 0] } ] } }""";
        files["Sword.figure.json"] =
            """{ "joints": [ { "name": "grip" } ], "binds": { "base": { "joint": "grip" }, "tip": { "joint": "grip", "at": [0, 1, 0] } } }""";
        files["Swing.effect.json"] =
            """{ "loop": true, "parts": [ { "trail": 0.2 }, { "burst": 5, "world": true }, { "stream": 9 }, { "model": "Sword", "ms": 500 } ] }""";
        Assets.AddSource(files);
        var units = new List<Animator>();
        for (int i = 0; i < 60; i++)
        {
            SceneObject unit = Assets.Load<Prefab>("Unit")!.Instantiate(), hand = unit.Find("Hand")!;
            (unit.Position, unit.EulerAngles) = (new Vec3(i, 0, 0), new Vec3(0, i % 2 == 0 ? 90 : 270, 0));
            // The sword and the effect become children of the hand, so the unit's animation moves
            // them and the trail has a path to record.
            Assets.Load<Prefab>("Sword")!.Instantiate(hand);
            Assets.Load<Prefab>("Swing")!.Instantiate(hand);
            var animator = unit.Get<Animator>()!;
            // Each unit gets its own set in which the clip of "strike" is replaced, so overridden
            // states are measured too.
            AnimationStateSetOverride states = animator.States!.CreateOverride();
            states.Apply([new AnimationClipOverride(states["strike"]!, Assets.Load<AnimationClip>("Clips/strike"))]);
            animator.States = states;
            units.Add(animator);
        }
        MainLoop.Attach(this);

        // The first round lets buffers grow and one-time setup happen, which would otherwise count
        // as allocations.
        Play(90);
        // The delegate is created before CountAllocatedBytes is called, so it is not part of the
        // count.
        Assert.Equal(0, AllocationCounter.CountAllocatedBytes(() => Play(90)));
        // Guards against passing with an empty scene. The three joints of a unit alone are not
        // enough, so swords must be counted too, and the burst of 5 needs particles of the stream
        // in addition.
        Assert.True(_jointCount > 60 * 3 && _particleCount > 60 * 5 && _trailSectionCount > 60 * 5);

        void Play(int frames)
        {
            for (int frame = 0; frame < frames; frame++)
            {
                // One unit changes state per frame, so 90 frames reach all 60 units, and
                // crossfades are part of the measurement. Both rounds start at frame 0 and request
                // the same sequence.
                units[frame % units.Count].CrossFade(frame % 3 == 0 ? "run" : "strike", 0.1f);
                MainLoop.RunFrame(1 / 60.0);
            }
        }
    }

    void IWindow.Draw()
    {
        _jointCount = _particleCount = _trailSectionCount = 0;
        // Indexed loops create no enumerator that could add to the measured bytes.
        for (int i = 0; i < RenderRegistry.Models.Count; i++)
            _jointCount += RenderRegistry.Models[i].UpdateJointMatrices().Length;
        for (int i = 0; i < RenderRegistry.Effects.Count; i++)
        {
            EffectInstance effect = RenderRegistry.Effects[i];
            for (int k = 0; k < effect.Parts.Count; k++)
            {
                effect.GetParticles(effect.Parts[k], _particleBuffer);
                effect.GetTrailCrossSections(effect.Parts[k], _trailSectionBuffer);
                (_particleCount, _trailSectionCount) = (_particleCount + _particleBuffer.Count, _trailSectionCount + _trailSectionBuffer.Count);
            }
        }
    }

    void IWindow.ReadInput(InputQueue into) { }
    void IWindow.Present() { }
    Bitmap IWindow.CaptureFrame() => new(1, 1, new byte[3]);
    float IWindow.MeasureText(ReadOnlySpan<char> text, float size, Typeface face) => 0;
    void IWindow.Release(Asset asset) { }
    void IWindow.Close() { }
}
