/*
 * Checks the mixed sound by measuring the samples themselves. The test class acts as the audio
 * device: Prepare loads a tone and a mixer from memory and attaches the class to the main loop,
 * which hands over the renderer through Start. The tests then ask that renderer for buffers and
 * compare their peaks, so Prepare must run before anything is rendered.
 */
using Frameward.Numbers;

namespace Frameward.Engine.Tests.Audio;

/// <summary>Tests the samples that an audio device would play.</summary>
public sealed class AudioRendererTests : EngineTest, IAudioDevice
{
    /// <summary>
    /// Left and right samples alternate, so the buffer holds 4800 of each.
    /// </summary>
    private readonly float[] _samples = new float[9600];
    private AudioRenderer _renderer = null!;

    void IAudioDevice.Start(AudioRenderer renderer) => _renderer = renderer;

    void IAudioDevice.Stop() { }

    [Theory]
    [InlineData(0, 1)]
    [InlineData(-6.0206f, 0.5f)]
    [InlineData(-80, 0)]
    [InlineData(-200, 0)]
    public void MixerGroupVolumeScalesAmplitude(float decibels, float factor)
    {
        AudioSource source = Prepare(out Mixer mixer);
        source.Group = mixer.Group("Master/Sound/UI");
        // The level belongs to "Master/Sound", but the source plays in its child group, so the
        // gain must be inherited. It is 10^(dB / 20), so -6.0206 dB halves the amplitude of 0.5.
        mixer.Set("SoundVolume", decibels);
        Assert.Equal(0.5f * factor, PlayAndGetPeakAmplitude(source).Left, 0.002f);
    }

    [Fact]
    public void SourceWithoutGroupUsesDefaultGroup()
    {
        AudioSource source = Prepare(out Mixer mixer);
        AudioSource.DefaultGroup = mixer.Group("Master/Sound/UI");
        mixer.Set("SoundVolume", -80);
        // The comparison is exact. By the formula, -80 dB would leave 0.00005, so this level must
        // count as silence.
        Assert.Equal(0, PlayAndGetPeakAmplitude(source).Left);
    }

    [Fact]
    public void SpatialSoundIsPannedAndFadesWithDistance()
    {
        AudioSource source = Prepare(out _);
        (source.SpatialBlend, source.MinDistance, source.MaxDistance) = (1, 3, 15);
        new SceneObject("Ears").Add<AudioListener>();
        source.SceneObject.Position = new Vec3(9, 0, 0);
        (float left, float right) = PlayAndGetPeakAmplitude(source);
        // The volume falls linearly between the two distances: (15 - 9) / (15 - 3) = 0.5, which
        // halves the amplitude of 0.5. The source is on the right, so the right channel keeps the
        // full value.
        Assert.Equal(0.25f, right, 0.002f);
        Assert.True(left < right / 2);
        // 20 is beyond the maximum distance of 15, so both channels must be exactly silent.
        source.SceneObject.Position = new Vec3(0, 0, 20);
        Assert.Equal((0, 0), PlayAndGetPeakAmplitude(source));
    }

    [Fact]
    public void SoundEndsOnTimeWithoutAudioDevice()
    {
        AudioSource source = Prepare(out _);
        // Nobody asks for samples from here on, so the frames alone must advance the sound. It
        // lasts 500 ms or 30 frames: it plays after 20 and has ended after 40.
        MainLoop.CloseWindowAndAudioDevice();
        source.Play();
        RunFrames(20);
        Assert.True(source.IsPlaying);
        RunFrames(20);
        Assert.False(source.IsPlaying);
        source.Loop = true;
        source.Play();
        RunFrames(100);
        Assert.True(source.IsPlaying);
    }

    [Fact]
    public void SimultaneousVoicesAreLimited()
    {
        AudioSource source = Prepare(out _);
        // The low volume keeps the sum far below 1. All 100 voices together would reach 0.5, which
        // shows clearly whether the limit works.
        source.Volume = 0.01f;
        for (int i = 0; i < 100; i++)
            source.PlayOneShot(source.Sound!);
        _renderer.Render(_samples);
        _renderer.Render(_samples);
        // The sum of 32 voices with an amplitude of 0.5 and a volume of 0.01.
        Assert.Equal(0.16f, _samples.Max(), 0.002f);
    }

    [Fact]
    public void LoopingSoundSurvivesVoiceLimit()
    {
        AudioSource music = Prepare(out _), hits = new SceneObject("Blows").Add<AudioSource>();
        (music.Volume, music.Loop) = (0.01f, true);
        music.Play();
        // These are far more voices than the limit of 32. The music started first, but a looping
        // sound must not be the one that gives way.
        for (int i = 0; i < 100; i++)
            hits.PlayOneShot(music.Sound!);
        Assert.True(music.IsPlaying);
    }

    /// <summary>Creates an audio source with a half-second sine tone at half amplitude.</summary>
    private AudioSource Prepare(out Mixer mixer)
    {
        var files = new MemorySource();
        files["Tone.sound.json"] = """{ "ms": 500, "layers": [ { "wave": "sine", "pitch": [1000], "loud": [[0, 0.5], [500, 0.5]] } ] }""";
        files["Game.mixer.json"] = """{ "groups": ["Master", "Master/Sound", "Master/Sound/UI"], "levels": { "SoundVolume": ["Master/Sound", -3] } }""";
        Assets.AddSource(files);
        mixer = Assets.Load<Mixer>("Game")!;
        MainLoop.Attach(this);
        AudioSource source = new SceneObject("Speaker").Add<AudioSource>();
        source.Sound = Assets.Load<Sound>("Tone");
        return source;
    }

    private (float Left, float Right) PlayAndGetPeakAmplitude(AudioSource source)
    {
        source.Play();
        // The first buffer still contains the end of the previous sound.
        _renderer.Render(_samples);
        _renderer.Render(_samples);
        // Even indexes are the left channel and odd ones the right. The highest positive sample is
        // enough, because a sine wave is symmetric.
        return (_samples.Where((_, i) => i % 2 == 0).Max(), _samples.Where((_, i) => i % 2 == 1).Max());
    }
}
