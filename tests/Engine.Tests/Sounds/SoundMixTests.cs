/*
 * Measures what the mixer produces without any sound hardware. The test class is itself the
 * device: Prepare attaches it to the loop, Start hands over the mix, and the tests then call
 * Render and look at the samples. Prepare therefore has to run before anything is rendered.
 */
using Frameward.Numbers;

namespace Frameward.Engine.Tests.Sounds;

/// <summary>What a device would play.</summary>
public sealed class SoundMixTests : EngineTest, ISoundDevice
{
    /// <summary>
    /// Left and right samples alternate, so this holds 4800 for each side.
    /// </summary>
    private readonly float[] heard = new float[9600];
    private SoundMix mix = null!;

    void ISoundDevice.Start(SoundMix mix) => this.mix = mix;

    void ISoundDevice.Stop() { }

    [Theory]
    [InlineData(0, 1)]
    [InlineData(-6.0206f, 0.5f)]
    [InlineData(-80, 0)]
    [InlineData(-200, 0)]
    public void Decibels_of_a_group_change_the_amplitude(float decibels, float share)
    {
        SoundSource source = Prepare(out Mixer mixer);
        source.Group = mixer.Group("Master/Sound/UI");
        // The level belongs to Master/Sound, the parent of the source's group, and replaces the -3
        // of the file. An example: -6.0206 decibels are a factor of 0.5, so the tone of 0.5 peaks
        // at 0.25.
        mixer.Set("SoundVolume", decibels);
        Assert.Equal(0.5f * share, Loudest(source).Left, 0.002f);
    }

    [Fact]
    public void A_placed_sound_comes_from_its_side_and_fades_with_distance()
    {
        SoundSource source = Prepare(out _);
        (source.Space, source.Near, source.Far) = (1, 3, 15);
        new SceneObject("Ears").Add<Ears>();
        source.Object.At = new Vec3(9, 0, 0);
        (float left, float right) = Loudest(source);
        // At 9 the source is halfway between Near and Far: (15 - 9) / (15 - 3) = 0.5, and half of
        // 0.5 is 0.25.
        Assert.Equal(0.25f, right, 0.002f);
        Assert.True(left < right / 2);
        // Beyond Far, so both sides must be silent.
        source.Object.At = new Vec3(0, 0, 20);
        Assert.Equal((0, 0), Loudest(source));
    }

    [Fact]
    public void Sounds_end_without_a_device_and_loops_do_not()
    {
        SoundSource source = Prepare(out _);
        // With no device asking for samples, the frames alone must carry playback forward. The
        // tone of 500 ms outlasts 20 frames but not 40.
        Loop.Detach();
        source.Play();
        Frames(20);
        Assert.True(source.Playing);
        Frames(20);
        Assert.False(source.Playing);
        source.Loop = true;
        source.Play();
        Frames(100);
        Assert.True(source.Playing);
    }

    [Fact]
    public void A_crowd_of_sounds_does_not_pile_up()
    {
        SoundSource source = Prepare(out _);
        source.Volume = 0.01f;
        // If all 100 were mixed, the peak would be 0.5 instead of 0.16.
        for (int i = 0; i < 100; i++)
            source.PlayOnce(source.Sound!);
        mix.Render(heard);
        mix.Render(heard);
        // 32 voices of half the height at a hundredth.
        Assert.Equal(0.16f, heard.Max(), 0.002f);
    }

    /// <summary>A tone of half the full height that lasts half a second.</summary>
    private SoundSource Prepare(out Mixer mixer)
    {
        var files = new MemorySource();
        files["Tone.sound.json"] = """{ "ms": 500, "layers": [ { "wave": "sine", "pitch": [1000], "loud": [[0, 0.5], [500, 0.5]] } ] }""";
        files["Game.mixer.json"] = """{ "groups": ["Master", "Master/Sound", "Master/Sound/UI"], "levels": { "SoundVolume": ["Master/Sound", -3] } }""";
        Assets.AddSource(files);
        mixer = Assets.Built<Mixer>("Game")!;
        Loop.Attach(this);
        SoundSource source = new SceneObject("Speaker").Add<SoundSource>();
        source.Sound = Assets.Built<Sound>("Tone");
        return source;
    }

    private (float Left, float Right) Loudest(SoundSource source)
    {
        source.Play();
        // The first buffer still carries the end of the sound before.
        mix.Render(heard);
        mix.Render(heard);
        return (heard.Where((_, i) => i % 2 == 0).Max(), heard.Where((_, i) => i % 2 == 1).Max());
    }
}
