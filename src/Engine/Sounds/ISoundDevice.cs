namespace Frameward.Engine;

/// <summary>A sound card. It pulls samples on its own thread.</summary>
public interface ISoundDevice
{
    void Start(SoundMix mix);
    void Stop();
}
