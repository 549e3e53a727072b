/*
 * Loads the audio mixer on first demand, hands out its groups and keeps the master, music and
 * sound volumes. The playing methods of AudioManager call GetAudioMixerGroup before they start a
 * sound, and the first such call loads the mixer and attaches the three volume controls to it.
 * Each control then turns fractions into decibels for its own mixer parameter.
 */
namespace Frameward.Game.Shell.Audio;

// Mixer groups and volume settings. A volume of 1 is the level defined in the mixer asset, and 0 is silent.
public partial class AudioManager
{
    public const string MusicMixerPath = "Master/Music";
    public const string SoundMixerPath = "Master/Sound";
    public const string MainPlayerMixerPath = "Master/Sound/MainPlayer";
    public const string OtherPlayerMixerPath = "Master/Sound/OtherPlayer";
    public const string NonPlayerMixerPath = "Master/Sound/NonPlayer";
    public const string UIMixerPath = "Master/Sound/UI";

    private const string defaultMixer = "Audio/MasterMixer";
    private const string masterVolumePar = "MasterVolume", musicVolumePar = "MusicVolume", soundVolumePar = "SoundVolume";
    private const float muteVolume = Mixer.SilenceThresholdDecibels;

    private readonly VolumeControl _masterVolume = new(masterVolumePar), _musicVolume = new(musicVolumePar), _soundVolume = new(soundVolumePar);
    private bool isInitAudioMixer;
    private Mixer? audioMixer;

    public void SetVolume(float percent) => _masterVolume.Set(percent);
    /// <summary>
    /// Despite its name, percent is a fraction. It is clamped, so music cannot rise above the level
    /// in the mixer.
    /// </summary>
    public void SetMusicVolume(float percent) => _musicVolume.Set(Math.Clamp(percent, 0, 1));
    public void SetSoundVolume(float percent) => _soundVolume.Set(Math.Clamp(percent, 0, 1));

    public float GetVolume() => _masterVolume.Volume;
    public float GetMusicVolume() => _musicVolume.Volume;
    public float GetSoundVolume() => _soundVolume.Volume;

    public void Mute(bool isMute) => _masterVolume.Mute(isMute);
    public void MuteMusic(bool isMute) => _musicVolume.Mute(isMute);
    public void MuteSound(bool isMute) => _soundVolume.Mute(isMute);

    /// <summary>Returns a mixer group, loading the mixer first if necessary. Volumes can only be set after the mixer is loaded.</summary>
    public MixerGroup? GetAudioMixerGroup(string subPath)
    {
        if (!isInitAudioMixer)
            InitAudioMixer();
        return audioMixer?.Group(subPath);
    }

    private void InitAudioMixer()
    {
        // Set before loading, so a mixer that fails to load is not tried again and every group is
        // null from then on.
        isInitAudioMixer = true;
        audioMixer = Assets.Load<Mixer>(defaultMixer);
        if (audioMixer == null)
            return;
        AudioSource.DefaultGroup = audioMixer.Group(SoundMixerPath);
        _masterVolume.Attach(audioMixer);
        _musicVolume.Attach(audioMixer);
        _soundVolume.Attach(audioMixer);
    }

    /// <summary>Controls the volume and mute state of one mixer parameter, such as the music volume.</summary>
    private sealed class VolumeControl(string parameter)
    {
        private Mixer? _mixer;
        private float _initialDecibels, _currentDecibels;
        private bool _isMuted;

        /// <summary>
        /// Inverts the formula in Set. A parameter that starts at the mute level would divide by
        /// zero, so it reads as 0. Muting does not change the result.
        /// </summary>
        public float Volume => _initialDecibels == muteVolume ? 0 : (_currentDecibels - muteVolume) / (_initialDecibels - muteVolume);

        public void Attach(Mixer mixer)
        {
            _mixer = mixer;
            // The level found in the mixer becomes volume 1; a parameter without a value counts as
            // 0 decibels.
            _initialDecibels = _currentDecibels = mixer.Get(parameter) ?? 0;
            // Passes on a mute that was asked for before the mixer was loaded.
            ApplyVolume();
        }

        public void Set(float percent)
        {
            // Before Attach there is no starting level to scale, so the value is dropped, not kept
            // for later.
            if (_mixer == null)
                return;
            // Linear in decibels: from a mute level of, say, -80 and a starting level of 0, 0.5
            // gives -40.
            _currentDecibels = (_initialDecibels - muteVolume) * percent + muteVolume;
            ApplyVolume();
        }

        public void Mute(bool isMute)
        {
            // Leaves _currentDecibels alone, so unmuting brings back the last volume, even one set
            // while muted.
            _isMuted = isMute;
            ApplyVolume();
        }

        private void ApplyVolume() => _mixer?.Set(parameter, _isMuted ? muteVolume : _currentDecibels);
    }
}
