namespace Frameward.Game.Shell.Audio;

// The mixer's groups and its three volumes. A volume of 1 is what the mixer's file says, 0 is silence.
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
    private const float muteVolume = Mixer.Silence;

    private readonly Fader _master = new(masterVolumePar), _music = new(musicVolumePar), _sound = new(soundVolumePar);
    private bool isInitAudioMixer;
    private Mixer? audioMixer;

    public void SetVolume(float percent) => _master.Set(percent);
    public void SetMusicVolume(float percent) => _music.Set(Math.Clamp(percent, 0, 1));
    public void SetSoundVolume(float percent) => _sound.Set(Math.Clamp(percent, 0, 1));

    public float GetVolume() => _master.Percent;
    public float GetMusicVolume() => _music.Percent;
    public float GetSoundVolume() => _sound.Percent;

    public void Mute(bool isMute) => _master.Mute(isMute);
    public void MuteMusic(bool isMute) => _music.Mute(isMute);
    public void MuteSound(bool isMute) => _sound.Mute(isMute);

    /// <summary>The first call loads the mixer. Volumes set before that are lost; mutes are kept.</summary>
    public MixerGroup? GetAudioMixerGroup(string subPath)
    {
        if (!isInitAudioMixer)
            InitAudioMixer();
        return audioMixer?.Group(subPath);
    }

    private void InitAudioMixer()
    {
        isInitAudioMixer = true;
        audioMixer = Assets.Load<Mixer>(defaultMixer);
        if (audioMixer == null)
            return;
        _master.Attach(audioMixer);
        _music.Attach(audioMixer);
        _sound.Attach(audioMixer);
    }

    /// <summary>One volume of the mixer, in decibels, with its mute switch.</summary>
    private sealed class Fader(string parameter)
    {
        private Mixer? _mixer;
        private float _initial, _current;
        private bool _isMute;

        public float Percent => _initial == muteVolume ? 0 : (_current - muteVolume) / (_initial - muteVolume);

        public void Attach(Mixer mixer)
        {
            _mixer = mixer;
            _initial = _current = mixer.Get(parameter) ?? 0;
            Write();
        }

        public void Set(float percent)
        {
            if (_mixer == null)
                return;
            _current = (_initial - muteVolume) * percent + muteVolume;
            Write();
        }

        public void Mute(bool isMute)
        {
            _isMute = isMute;
            Write();
        }

        private void Write() => _mixer?.Set(parameter, _isMute ? muteVolume : _current);
    }
}
