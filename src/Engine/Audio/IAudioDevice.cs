namespace Frameward.Engine;

/// <summary>A sound card. It pulls samples on its own thread.</summary>
public interface IAudioDevice
{
    void Start(AudioRenderer mix);
    void Stop();
}
