namespace Frameward.Engine;

/// <summary>
/// Mixes all playing sounds. An audio device calls <see cref="Render"/> on its own thread. Without a device, <see cref="Advance"/> advances the playback
/// positions instead.
/// </summary>
public sealed class AudioRenderer
{
    public const int SampleRate = 48000;

    private const int MaxVoices = 32;

    private readonly Lock _lock = new();
    private readonly List<Voice> _voices = [];

    /// <summary>Fills a buffer with the next interleaved stereo samples.</summary>
    public void Render(Span<float> stereo)
    {
        stereo.Clear();
        lock (_lock)
        {
            foreach (Voice voice in _voices)
                voice.MixInto(stereo);
        }
        foreach (ref float sample in stereo)
            sample = SoftClip(sample);
    }

    /// <summary>Advances the playback position of all sounds without rendering them.</summary>
    public void Advance(float seconds)
    {
        lock (_lock)
        {
            foreach (Voice voice in _voices)
                voice.Advance(seconds);
        }
    }

    internal Voice Start(AudioSource source, Sound sound, bool loop)
    {
        if (MainLoop.AudioDevice != null)
            sound.Prepare();
        var voice = new Voice(source, sound, loop);
        voice.UpdateFromSource();
        voice.SkipFadeIn();
        lock (_lock)
        {
            _voices.RemoveAll(static v => v.IsDone);
            if (FindQuietestNonLoopingVoice(out int activeCount) is { } quietest && activeCount >= MaxVoices)
                quietest.FadeOut();
            _voices.Add(voice);
        }
        return voice;
    }

    internal void Stop(AudioSource source)
    {
        lock (_lock)
        {
            foreach (Voice voice in _voices)
            {
                if (voice.Source == source)
                    voice.FadeOut();
            }
        }
    }

    internal void Pause(AudioSource source, bool paused)
    {
        lock (_lock)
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
        lock (_lock)
        {
            _voices.RemoveAll(static v => v.IsDone);
            foreach (Voice voice in _voices)
                voice.UpdateFromSource();
        }
    }

    internal void Clear()
    {
        lock (_lock)
        {
            _voices.Clear();
        }
    }

    /// <summary>
    /// Returns the quietest voice that can be stopped, or null if there is none. Looping voices are excluded, because nothing would restart them.
    /// </summary>
    private Voice? FindQuietestNonLoopingVoice(out int activeCount)
    {
        Voice? quietest = null;
        activeCount = 0;
        foreach (Voice voice in _voices)
        {
            if (voice.IsStoppingOrDone)
                continue;
            activeCount++;
            if (!voice.IsLooping && (quietest == null || voice.Loudness < quietest.Loudness))
                quietest = voice;
        }
        return quietest;
    }

    /// <summary>Compresses loud samples instead of clipping them, so that many simultaneous sounds are not distorted.</summary>
    private static float SoftClip(float sample)
    {
        const float threshold = 0.8f;
        float amplitude = MathF.Abs(sample);
        if (amplitude <= threshold)
            return sample;
        float compressed = threshold + (1 - threshold) * MathF.Tanh((amplitude - threshold) / (1 - threshold));
        return MathF.CopySign(compressed, sample);
    }
}

/// <summary>One playing instance of a sound.</summary>
internal sealed class Voice(AudioSource source, Sound sound, bool loop)
{
    private const float MinPitch = 0.01f, MaxPitch = 16;

    private double _position, _positionStep;
    private float _leftGain, _rightGain, _targetLeftGain, _targetRightGain;
    private volatile bool _isDone = sound.SampleFrameCount == 0, _isStopping;

    public AudioSource Source => source;
    public bool IsLooping => loop;

    /// <summary>Whether the voice has finished or is fading out.</summary>
    public bool IsStoppingOrDone => _isDone || _isStopping;

    /// <summary>Whether the voice is completely silent and can be removed.</summary>
    public bool IsDone => _isDone;
    public bool Paused { get; set; }
    public float Loudness => _targetLeftGain + _targetRightGain;

    /// <summary>Stops the voice with a short fade-out, because an abrupt end causes a click.</summary>
    public void FadeOut() => _isStopping = true;

    /// <summary>Sets the current volume to the target volume, so that the sound does not fade in.</summary>
    public void SkipFadeIn() => (_leftGain, _rightGain) = (_targetLeftGain, _targetRightGain);

    /// <summary>Updates volume, pitch and panning from the audio source.</summary>
    public void UpdateFromSource()
    {
        _positionStep = (double)sound.SampleRate / AudioRenderer.SampleRate * Math.Clamp(source.Pitch, MinPitch, MaxPitch);
        float gain = MathF.Max(0, source.Volume) * ((source.Group ?? AudioSource.DefaultGroup)?.EffectiveGain ?? 1), pan = 0;
        if (source.SpatialBlend > 0 && AudioListener.Current is { } listener && source.IsAlive)
        {
            Vec3 offset = source.SceneObject.WorldPosition - listener.SceneObject.WorldPosition;
            float distance = offset.Length, spatialization = MathF.Min(source.SpatialBlend, 1);
            float proximity = 1 - Math.Clamp((distance - source.MinDistance) / MathF.Max(source.MaxDistance - source.MinDistance, 0.001f), 0, 1);
            gain *= 1 + (proximity - 1) * spatialization;
            // Reduce panning within the minimum distance, so that nearby sounds do not jump from one side to the other.
            pan = Vec3.Dot(offset, listener.SceneObject.Right) / MathF.Max(distance, MathF.Max(source.MinDistance, 0.001f)) * spatialization * 0.8f;
        }
        (_targetLeftGain, _targetRightGain) = (gain * MathF.Min(1, 1 - pan), gain * MathF.Min(1, 1 + pan));
    }

    public void Advance(float seconds)
    {
        _isDone |= _isStopping;
        if (!Paused && !_isDone)
            AdvancePosition(seconds * AudioRenderer.SampleRate * _positionStep);
    }

    public void MixInto(Span<float> stereo)
    {
        if (_isDone)
            return;
        if (Paused || sound.Samples is not { } samples)
        {
            _isDone = _isStopping;
            return;
        }
        if (_isStopping)
            _targetLeftGain = _targetRightGain = 0;
        int frames = stereo.Length / 2, count = sound.SampleFrameCount, rightChannel = sound.ChannelCount - 1;
        // Change the volume gradually over the buffer, because a sudden change causes a click.
        float leftStep = (_targetLeftGain - _leftGain) / frames, rightStep = (_targetRightGain - _rightGain) / frames;
        for (int i = 0; i < frames && !_isDone; i++)
        {
            int current = (int)_position, next = current + 1 < count ? current + 1 : loop ? 0 : current;
            float fraction = (float)(_position - current);
            current *= sound.ChannelCount;
            next *= sound.ChannelCount;
            _leftGain += leftStep;
            _rightGain += rightStep;
            stereo[i * 2] += (samples[current] + (samples[next] - samples[current]) * fraction) * _leftGain;
            stereo[i * 2 + 1] += (samples[current + rightChannel] + (samples[next + rightChannel] - samples[current + rightChannel]) * fraction) * _rightGain;
            AdvancePosition(_positionStep);
        }
        (_leftGain, _rightGain) = (_targetLeftGain, _targetRightGain);
        _isDone |= _isStopping;
    }

    private void AdvancePosition(double frames)
    {
        _position += frames;
        int count = sound.SampleFrameCount;
        if (_position < count)
            return;
        if (loop && count > 0)
            _position %= count;
        else
            _isDone = true;
    }
}
