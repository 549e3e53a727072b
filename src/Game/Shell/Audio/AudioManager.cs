namespace Frameward.Game.Shell.Audio;

/// <summary>Plays music, and sounds at places of the scene.</summary>
public partial class AudioManager : Component
{
    public const string NonPlayerMixerPath = "Master/Sound/NonPlayer";

    public static AudioManager Instance { get; } = new();

    public void PlayMusic(string? musicName)
    {
    }

    public void ClearMusic()
    {
    }

    /// <summary>Plays a row of the audio table. Answers its source; null when it cannot be played.</summary>
    public SoundSource? Play3DSound(int id, string mixerName, SceneObject? trans) => null;

    public SoundSource? Play3DSound(string? soundName, string mixerName, SceneObject? trans, bool isLoop) => null;
}
