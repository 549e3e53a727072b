namespace Frameward.Engine;

/// <summary>
/// Mixes all playing sounds. An audio device calls <see cref="Render"/> on its own thread. Without
/// a device, <see cref="Skip"/> advances the playback positions instead.
/// </summary>
public sealed class AudioRenderer
{
    public const int Rate = 48000;

    private const int MaxVoices = 32;

    private readonly Lock _access = new();
    private readonly List<Voice> _voices = [];

    /// <summary>Fills a buffer with the next interleaved stereo samples.</summary>
    public void Render(Span<float> stereo)
    {
        stereo.Clear();
        lock (_access)
        {
            foreach (Voice voice in _voices)
                voice.AddTo(stereo);
        }
        foreach (ref float sample in stereo)
            sample = SoftClip(sample);
    }

    /// <summary>Advances all sounds without rendering them.</summary>
    public void Skip(float seconds)
    {
        lock (_access)
        {
            foreach (Voice voice in _voices)
                voice.Skip(seconds);
        }
    }

    internal Voice Start(AudioSource source, Sound sound, bool loop)
    {
        if (MainLoop.AudioDevice != null)
            sound.Prepare();
        var voice = new Voice(source, sound, loop);
        voice.UpdateFromSource();
        voice.Begin();
        lock (_access)
        {
            _voices.RemoveAll(static v => v.IsDone);
            if (FindQuietest(out int sounding) is { } quietest && sounding >= MaxVoices)
                quietest.End();
            _voices.Add(voice);
        }
        return voice;
    }

    internal void Stop(AudioSource source)
    {
        lock (_access)
        {
            foreach (Voice voice in _voices)
            {
                if (voice.Source == source)
                    voice.End();
            }
        }
    }

    internal void Pause(AudioSource source, bool paused)
    {
        lock (_access)
        {
            foreach (Voice voice in _voices)
            {
                if (voice.Source == source)
                    voice.Paused = paused;
            }
        }
    }

    /// <summary>Updates the volume, pitch and panning of all voices from their sources.</summary>
    internal void UpdateVoices()
    {
        lock (_access)
        {
            _voices.RemoveAll(static v => v.IsDone);
            foreach (Voice voice in _voices)
                voice.UpdateFromSource();
        }
    }

    internal void Clear()
    {
        lock (_access)
        {
            _voices.Clear();
        }
    }

    /// <summary>
    /// Returns the quietest voice that does not loop, and counts the active voices. Looping voices
    /// are never stopped to make room, because nothing would restart them.
    /// </summary>
    private Voice? FindQuietest(out int sounding)
    {
        Voice? quietest = null;
        sounding = 0;
        foreach (Voice voice in _voices)
        {
            if (voice.IsEnded)
                continue;
            sounding++;
            if (!voice.IsLooping && (quietest == null || voice.Loudness < quietest.Loudness))
                quietest = voice;
        }
        return quietest;
    }

    /// <summary>Compresses loud samples instead of clipping them, so that many simultaneous sounds are not distorted.</summary>
    private static float SoftClip(float sample)
    {
        const float straight = 0.8f;
        float size = MathF.Abs(sample);
        if (size <= straight)
            return sample;
        float bent = straight + (1 - straight) * MathF.Tanh((size - straight) / (1 - straight));
        return MathF.CopySign(bent, sample);
    }
}

/// <summary>One playing instance of a sound.</summary>
internal sealed class Voice(AudioSource source, Sound sound, bool loop)
{
    private const float MinPitch = 0.01f, MaxPitch = 16;

    private double _at, _step;
    private float _left, _right, _targetLeft, _targetRight;
    private volatile bool _done = sound.Count == 0, _ending;

    public AudioSource Source => source;
    public bool IsLooping => loop;

    /// <summary>Whether the voice has finished or is fading out.</summary>
    public bool IsEnded => _done || _ending;

    /// <summary>Whether the voice is completely silent and can be removed.</summary>
    public bool IsDone => _done;
    public bool Paused { get; set; }
    public float Loudness => _targetLeft + _targetRight;

    /// <summary>Stops the voice with a short fade-out, because an abrupt end causes a click.</summary>
    public void End() => _ending = true;

    /// <summary>Sets the current volume to the target volume, so that the sound does not fade in.</summary>
    public void Begin() => (_left, _right) = (_targetLeft, _targetRight);

    /// <summary>Updates volume, pitch and panning from the audio source.</summary>
    public void UpdateFromSource()
    {
        _step = (double)sound.Rate / AudioRenderer.Rate * Math.Clamp(source.Pitch, MinPitch, MaxPitch);
        float gain = MathF.Max(0, source.Volume) * (source.Group?.Gain ?? 1), side = 0;
        if (source.Spatialization > 0 && AudioListener.Current is { } ears && source.IsAlive)
        {
            Vec3 way = source.Object.WorldPosition - ears.Object.WorldPosition;
            float distance = way.Length, space = MathF.Min(source.Spatialization, 1);
            float near = 1 - Math.Clamp((distance - source.MinDistance) / MathF.Max(source.MaxDistance - source.MinDistance, 0.001f), 0, 1);
            gain *= 1 + (near - 1) * space;
            // Reduce panning within the minimum distance, so that nearby sounds do not jump from one side to the other.
            side = Vec3.Dot(way, ears.Object.Right) / MathF.Max(distance, MathF.Max(source.MinDistance, 0.001f)) * space * 0.8f;
        }
        (_targetLeft, _targetRight) = (gain * MathF.Min(1, 1 - side), gain * MathF.Min(1, 1 + side));
    }

    public void Skip(float seconds)
    {
        _done |= _ending;
        if (!Paused && !_done)
            Move(seconds * AudioRenderer.Rate * _step);
    }

    public void AddTo(Span<float> stereo)
    {
        if (_done)
            return;
        if (Paused || sound.Samples is not { } samples)
        {
            _done = _ending;
            return;
        }
        if (_ending)
            _targetLeft = _targetRight = 0;
        int moments = stereo.Length / 2, count = sound.Count, second = sound.Channels - 1;
        // Change the volume gradually over the buffer, because a sudden change causes a click.
        float leftStep = (_targetLeft - _left) / moments, rightStep = (_targetRight - _right) / moments;
        for (int i = 0; i < moments && !_done; i++)
        {
            int now = (int)_at, next = now + 1 < count ? now + 1 : loop ? 0 : now;
            float part = (float)(_at - now);
            now *= sound.Channels;
            next *= sound.Channels;
            _left += leftStep;
            _right += rightStep;
            stereo[i * 2] += (samples[now] + (samples[next] - samples[now]) * part) * _left;
            stereo[i * 2 + 1] += (samples[now + second] + (samples[next + second] - samples[now + second]) * part) * _right;
            Move(_step);
        }
        (_left, _right) = (_targetLeft, _targetRight);
        _done |= _ending;
    }

    private void Move(double moments)
    {
        _at += moments;
        int count = sound.Count;
        if (_at < count)
            return;
        if (loop && count > 0)
            _at %= count;
        else
            _done = true;
    }
}
