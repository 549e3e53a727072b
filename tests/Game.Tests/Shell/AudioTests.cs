/*
 * Checks AudioManager through the AudioSource components it controls. Music plays on the host
 * object, UI sounds on sources below the manager's own object, and 3D sounds on the object passed
 * in. Fades only advance while RunFrames runs, so the number of frames between calls decides which
 * phase of a fade a test meets.
 */
namespace Frameward.Game.Tests.Shell;

public class AudioTests : ShellTest
{
    private readonly AudioManager _audio;

    public AudioTests()
    {
        _audio = AudioManager.Instance;
        GameUtil.ASSETBUNDLE_LOAD = false;
        Assets.AddSource(new FolderSource(ContentPackage.FindContentSourceFolder()!));
    }

    private AudioSource MusicSource => Host.SceneObject.Get<AudioSource>()!;

    [Fact]
    public void VolumeScalesMixerLevelAndIsKeptWhileMuted()
    {
        Mixer mixer = Assets.Load<Mixer>("Audio/MasterMixer")!;
        // Read before the manager changes the mixer, so this is the level that belongs to full
        // volume.
        float mixerVolume = mixer.Get("MusicVolume")!.Value;
        _audio.MuteMusic(true);
        _audio.SetSoundVolume(0.3f); // has no effect, because the mixer is not loaded yet
        _audio.PlayMusic("Dusk");
        _audio.SetMusicVolume(0.5f);
        // Muting holds the mixer at -80, while the volume set in the meantime is remembered for
        // later.
        Assert.Equal((-80f, 0.5f, 1f), (mixer.Get("MusicVolume")!.Value, _audio.GetMusicVolume(), _audio.GetSoundVolume()));
        _audio.MuteMusic(false);
        // Half volume lies midway between -80 and the original level: an original level of 0 would
        // give -40.
        Assert.Equal((mixerVolume - 80) / 2, mixer.Get("MusicVolume"));

        _audio.SetMusicVolume(2);
        _audio.SetVolume(2);
        // Music volume is capped at 1, but the overall volume is not.
        Assert.Equal((1f, 2f), (_audio.GetMusicVolume(), _audio.GetVolume()));
    }

    [Fact]
    public void MusicStartedDuringFadeOutKeepsPlaying()
    {
        _audio.PlayMusicIfDifferent("Dusk", 1);
        Assert.False(MusicSource.IsPlaying);
        _audio.PlayMusic("Dusk");
        _audio.StopMusic();
        // Ten frames leave the fade-out unfinished when the next track starts. The 40 frames after
        // that would reveal an old fade that still stops the new track.
        RunFrames(10);
        _audio.PlayMusic("Battle", 0.8f);
        RunFrames(40);
        // The same track is already playing, so this call must not change its volume to 0.1.
        _audio.PlayMusicIfDifferent("Battle", 0.1f);
        Assert.Equal(("Battle", true, 0.8f), (MusicSource.Sound!.Name, MusicSource.IsPlaying, MusicSource.Volume));
        _audio.StopMusic();
        RunFrames(40);
        Assert.False(MusicSource.IsPlaying);
    }

    [Fact]
    public void LoopedUiSoundDoesNotAffectOtherUiSounds()
    {
        _audio.Play2DSound("Step1", 0.2f, true);
        _audio.Play2DSound("Click", 1, false);
        var sources = _audio.SceneObject.GetAll(typeof(AudioSource), includeChildren: true).Cast<AudioSource>().ToList();
        var loop = sources.Single(source => source.Sound?.Name == "Step1");
        // Single also proves that the two sounds use exactly two sources.
        var other = sources.Single(source => source != loop);
        Assert.Equal((0.2f, true, 1f), (loop.Volume, loop.IsPlaying, other.Volume));
        // Gives the second source a new sound, to show that stopping the loop by name leaves it
        // alone.
        _audio.Play2DTargetSound("Bell", other.SceneObject, 1, false);
        _audio.StopLoop2DSound("Step1");
        Assert.Equal((false, true), (loop.IsPlaying, other.IsPlaying));
        _audio.Stop2DSound();
        Assert.False(other.IsPlaying);
    }

    [Fact]
    public void ScriptCanControlLoopedUiSoundThroughListenerObject()
    {
        SceneObject listener = _audio.CreateListener().SceneObject;
        _audio.Play2DSound("Step1", 0.2f, true);
        // The sound was started without naming an object, yet its source must be reachable through
        // the listener object.
        AudioSource source = _audio.GetAudioSource(listener)!;
        Assert.Equal(("Step1", true), (source.Sound?.Name, source.IsPlaying));

        _audio.Play2DSound("Step2", listener, 1, true);
        _audio.StopLoop2DSound("Step2");
        Assert.False(source.IsPlaying);
    }

    [Fact]
    public void SoundPlaysAtObjectAndListenerFollowsTarget()
    {
        var hero = new SceneObject("Hero") { Position = new Vec3(4, 0, 1) };
        _audio.AddListener(hero);
        // An unknown sound gives null instead of a source.
        Assert.Null(_audio.Play3DSound("None", AudioManager.MainPlayerMixerPath, hero, true));
        AudioSource source = _audio.Play3DSound("Step1", AudioManager.MainPlayerMixerPath, hero, true)!;
        // A name that does not match what the hero plays must stop nothing.
        _audio.Stop3DSound("Step2", hero);
        RunFrames(1);
        Assert.Equal((hero, true, AudioManager.MainPlayerMixerPath), (source.SceneObject, source.IsPlaying, source.Group!.Path));
        Assert.Equal(hero.Position, World.FindComponent<AudioListener>()!.SceneObject.WorldPosition);
        _audio.Stop3DSound("Step1", hero);
        Assert.False(source.IsPlaying);
    }
}
