namespace Frameward.Engine;

/// <summary>An audio output device. It requests samples on its own thread.</summary>
public interface IAudioDevice
{
    void Start(AudioRenderer renderer);
    void Stop();
}
