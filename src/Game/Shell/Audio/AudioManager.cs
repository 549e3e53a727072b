using System.Diagnostics.CodeAnalysis;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Shell.Resources;

namespace Frameward.Game.Shell.Audio;

/// <summary>Plays music, UI sounds, voice lines and positional sounds, and owns the audio listener.</summary>
public partial class AudioManager : Component
{
    private const float FadeSeconds = 0.5f, NearDistance = 3, FarDistance = 15;

    private static AudioManager? _instance;

    private SceneObject? m_FollowTrans;
    private SceneObject? m_CvSourceHandler;

    /// <summary>Plays UI sounds that are not looped. They need a source of their own, because the volume of a source affects all of its sounds.</summary>
    private SceneObject? _oneShotSourceObject;

    public static AudioManager Instance => _instance.Exists() ? _instance : _instance = new SceneObject("AudioManger").Add<AudioManager>();

    /// <summary>The object that holds the audio listener and plays looped UI sounds.</summary>
    private SceneObject m_AudioListenerHandler => SceneObject;

    private AudioSource? MusicSource => GetAudioSource(ApplicationHost.Instance?.SceneObject);

    /// <summary>Returns the audio source of an object. Adds one if it is missing.</summary>
    public AudioSource? GetAudioSource(SceneObject? speaker) => speaker.Exists() ? speaker.GetOrAdd<AudioSource>() : null;

    /// <summary>Makes the audio listener follow an object.</summary>
    public void AddListener(SceneObject? trans)
    {
        if (!trans.Exists())
        {
            GameLog.LogError("Error: add listener failed...");
            return;
        }
        CreateListener();
        m_FollowTrans = trans;
    }

    public AudioListener CreateListener() => m_AudioListenerHandler.GetOrAdd<AudioListener>();

    public void PlayMusic([RefersTo(typeof(Sound), ResourceDefine.AUDIO)] string? musicName) => PlayMusic(musicName, 1);

    public void PlayMusic([RefersTo(typeof(Sound), ResourceDefine.AUDIO)] string? musicName, float volume)
    {
        if (string.IsNullOrEmpty(musicName) || MusicSource is not { } source)
            return;
        Tweens.Stop(source);
        source.Stop();
        StartMusic(source, musicName, volume);
    }

    /// <summary>Replaces the current music with the given track, unless they are the same. Does nothing if there is no music to replace.</summary>
    public void PlayMusicIfDifferent([RefersTo(typeof(Sound), ResourceDefine.AUDIO)] string? musicName, float volume)
    {
        if (!string.IsNullOrEmpty(musicName) && MusicSource is { Sound: not null } source && !HasSound(source, musicName))
            StartMusic(source, musicName, volume);
    }

    public void StopMusic()
    {
        if (MusicSource is { } source)
            Tweens.Fade(source, 0, FadeSeconds).OnComplete(source.Stop);
    }

    /// <summary>Fades out the current music and then restarts it at volume 0. The music stays silent until the caller raises the volume.</summary>
    public void PlayMusic()
    {
        if (MusicSource is { } source)
            Tweens.Fade(source, 0, FadeSeconds).OnComplete(source.Play);
    }

    public void ClearMusic()
    {
        if (MusicSource is not { } source)
            return;
        source.Stop();
        source.Sound = null;
    }

    public void Play2DSound([RefersTo(typeof(Sound), ResourceDefine.AUDIO)] string? soundName, float volume, bool isLoop) =>
        Play2DSound(soundName, isLoop ? m_AudioListenerHandler : _oneShotSourceObject, volume, isLoop);

    /// <summary>Plays a UI sound on the given object. A looped sound replaces the object's current sound. `volume` only affects looped sounds.</summary>
    public void Play2DSound([RefersTo(typeof(Sound), ResourceDefine.AUDIO)] string? soundName, SceneObject? trans, float volume, bool isLoop)
    {
        if (!Prepare(soundName, trans, UIMixerPath, out var source, out var sound))
            return;
        if (isLoop)
            Play(source, sound, volume, true);
        else
            source.PlayOneShot(sound);
    }

    /// <summary>Restarts the looped UI sound.</summary>
    public void Play2DSound() => GetAudioSource(m_AudioListenerHandler)?.Play();

    public void Play2DCv([RefersTo(typeof(Sound), ResourceDefine.AUDIO)] string? soundName, float volume, bool isLoop) =>
        Play2DTargetSound(soundName, m_CvSourceHandler, volume, isLoop);

    /// <summary>Plays a sound on the given object. Replaces the sound that the object is currently playing.</summary>
    public void Play2DTargetSound([RefersTo(typeof(Sound), ResourceDefine.AUDIO)] string? soundName, SceneObject? trans, float volume, bool isLoop)
    {
        if (Prepare(soundName, trans, UIMixerPath, out var source, out var sound))
            Play(source, sound, volume, isLoop);
    }

    /// <summary>Stops all UI sounds that were played without an object.</summary>
    public void Stop2DSound()
    {
        Stop2DTargetSound(m_AudioListenerHandler);
        Stop2DTargetSound(_oneShotSourceObject);
    }

    public void StopLoop2DSound([RefersTo(typeof(Sound), ResourceDefine.AUDIO)] string? soundName) => Stop3DSound(soundName, m_AudioListenerHandler);

    public void Stop2DCv() => Stop2DTargetSound(m_CvSourceHandler);

    public void Stop2DTargetSound(SceneObject? trans) => GetAudioSource(trans)?.Stop();

    /// <summary>Returns the length in seconds, or 0 if the sound does not exist.</summary>
    public float GetSoundLength([RefersTo(typeof(Sound), ResourceDefine.AUDIO)] string? soundName) =>
        string.IsNullOrEmpty(soundName) ? 0 : ResourcesManager.Instance.LoadAudioClip(soundName)?.Length ?? 0;

    /// <summary>Plays a sound at the position of an object. Returns null if the sound cannot be played.</summary>
    public AudioSource? Play3DSound([RefersTo(typeof(Sound), ResourceDefine.AUDIO)] string? soundName, string mixerName, SceneObject? trans, bool isLoop)
    {
        if (!Prepare(soundName, trans, mixerName, out var source, out var sound))
            return null;
        (source.SpatialBlend, source.MinDistance, source.MaxDistance, source.Loop) = (1, NearDistance, FarDistance, isLoop);
        if (isLoop)
            Play(source, sound, source.Volume, true);
        else
            source.PlayOneShot(sound);
        return source;
    }

    /// <summary>Plays a sound from the audio table at the position of an object. Returns null if the sound cannot be played.</summary>
    public AudioSource? Play3DSound(int id, string mixerName, SceneObject? trans)
    {
        if (DataManager.GetContainer<AudiosConfig>().GetData(id) is { paths: [_, ..] paths } row)
            return Play3DSound(ChoosePath(row, paths), mixerName, trans, row.loop != 0);
        GameLog.LogWarning($"Audio ID {id}is not found");
        return null;
    }

    /// <summary>Plays a sound from the audio table as a UI sound, without looping. Does nothing if the row does not exist.</summary>
    internal void Play2DSoundById(int audioId)
    {
        if (DataManager.GetContainer<AudiosConfig>().GetData(audioId) is { paths: [_, ..] paths } row)
            Play2DSound(ChoosePath(row, paths), 1, false);
    }

    public void Stop3DSound(SceneObject? trans) => GetAudioSource(trans)?.Stop();

    public void Stop3DSound([RefersTo(typeof(Sound), ResourceDefine.AUDIO)] string? soundName, SceneObject? trans)
    {
        if (GetAudioSource(trans) is { } source && HasSound(source, soundName))
            source.Stop();
    }

    protected override void OnCreate()
    {
        GameLog.Log("AudioManager start...");
        SceneObject.KeepOnSceneChange = true;
        m_CvSourceHandler = new SceneObject("CV", SceneObject);
        _oneShotSourceObject = new SceneObject("OneShot", SceneObject);
    }

    protected override void OnLateUpdate()
    {
        if (m_FollowTrans.Exists())
            m_AudioListenerHandler.WorldPosition = m_FollowTrans.WorldPosition;
    }

    private static string ChoosePath(AudioConfig row, string[] paths) => paths[row.isRandom == 1 ? NonDeterministicRandom.Int(0, paths.Length) : 0];

    private void StartMusic(AudioSource source, string musicName, float volume)
    {
        source.Group = GetAudioMixerGroup(MusicMixerPath);
        Play(source, ResourcesManager.Instance.LoadAudioClip(musicName), volume, true);
    }

    /// <summary>Loads a sound and sets up the audio source of an object to play it. Returns false if the object or the sound does not exist.</summary>
    private bool Prepare(string? soundName, SceneObject? trans, string mixerName,
        [NotNullWhen(true)] out AudioSource? source, [NotNullWhen(true)] out Sound? sound)
    {
        source = string.IsNullOrEmpty(soundName) ? null : GetAudioSource(trans);
        sound = source == null ? null : ResourcesManager.Instance.LoadAudioClip(soundName!);
        if (source == null || sound == null)
            return false;
        source.Group = GetAudioMixerGroup(mixerName);
        source.PlayOnEnable = false;
        return true;
    }

    private static void Play(AudioSource source, Sound? sound, float volume, bool isLoop)
    {
        (source.Sound, source.Volume, source.Loop) = (sound, volume, isLoop);
        source.Play();
    }

    // Compares only the file name, because `soundName` may include folders.
    private static bool HasSound(AudioSource source, string? soundName) =>
        source.Sound is { } sound && sound.Name == ResourcesManager.Instance.GetNameAndPath(soundName).Name;
}
