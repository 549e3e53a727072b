namespace Frameward.Engine;

/// <summary>Mixes all playing sounds. A device pulls from it on its own thread; without one it only moves them on.</summary>
public sealed class SoundMix
{
    public const int Rate = 48000;

    private const int MostVoices = 32;

    private readonly Lock _access = new();
    private readonly List<Voice> _voices = [];

    /// <summary>Fills a buffer with the next moments, left and right side by side.</summary>
    public void Render(Span<float> stereo)
    {
        stereo.Clear();
        lock (_access)
        {
            foreach (Voice voice in _voices)
                voice.AddTo(stereo);
        }
        foreach (ref float sample in stereo)
            sample = Soften(sample);
    }

    /// <summary>Time passes unheard.</summary>
    public void Skip(float seconds)
    {
        lock (_access)
        {
            foreach (Voice voice in _voices)
                voice.Skip(seconds);
        }
    }

    internal Voice Start(SoundSource source, Sound sound, bool loop)
    {
        if (Loop.SoundDevice != null)
            sound.Prepare();
        var voice = new Voice(source, sound, loop);
        voice.Follow();
        voice.Begin();
        lock (_access)
        {
            _voices.RemoveAll(static v => v.Done);
            if (Quietest(out int sounding) is { } quietest && sounding >= MostVoices)
                quietest.End();
            _voices.Add(voice);
        }
        return voice;
    }

    internal void Stop(SoundSource source)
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

    internal void Pause(SoundSource source, bool paused)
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

    /// <summary>Takes over where sources and ears are now, and how loud.</summary>
    internal void Follow()
    {
        lock (_access)
        {
            _voices.RemoveAll(static v => v.Done);
            foreach (Voice voice in _voices)
                voice.Follow();
        }
    }

    internal void Clear()
    {
        lock (_access)
        {
            _voices.Clear();
        }
    }

    /// <summary>Of the voices that were not stopped. Those fade out within the next buffer and count no more. A loop is not on offer: nobody would begin it again.</summary>
    private Voice? Quietest(out int sounding)
    {
        Voice? quietest = null;
        sounding = 0;
        foreach (Voice voice in _voices)
        {
            if (voice.Ended)
                continue;
            sounding++;
            if (!voice.Loops && (quietest == null || voice.Loudness < quietest.Loudness))
                quietest = voice;
        }
        return quietest;
    }

    /// <summary>Loud moments are bent, not cut, so that a crowd of blows does not crackle.</summary>
    private static float Soften(float sample)
    {
        const float straight = 0.8f;
        float size = MathF.Abs(sample);
        if (size <= straight)
            return sample;
        float bent = straight + (1 - straight) * MathF.Tanh((size - straight) / (1 - straight));
        return MathF.CopySign(bent, sample);
    }
}

/// <summary>One sound that plays.</summary>
internal sealed class Voice(SoundSource source, Sound sound, bool loop)
{
    private const float LowestPitch = 0.01f, HighestPitch = 16;

    private double _at, _step;
    private float _left, _right, _wantedLeft, _wantedRight;
    private volatile bool _done = sound.Count == 0, _ending;

    public SoundSource Source => source;
    public bool Loops => loop;

    /// <summary>It was stopped or is over.</summary>
    public bool Ended => _done || _ending;

    /// <summary>Nothing of it is left to be heard.</summary>
    public bool Done => _done;
    public bool Paused { get; set; }
    public float Loudness => _wantedLeft + _wantedRight;

    /// <summary>Fades out within the next buffer, since a sound that is cut off clicks.</summary>
    public void End() => _ending = true;

    /// <summary>Starts at its full volume.</summary>
    public void Begin() => (_left, _right) = (_wantedLeft, _wantedRight);

    /// <summary>Reads volume, pitch and place from its source.</summary>
    public void Follow()
    {
        _step = (double)sound.Rate / SoundMix.Rate * Math.Clamp(source.Pitch, LowestPitch, HighestPitch);
        float gain = MathF.Max(0, source.Volume) * (source.Group?.Gain ?? 1), side = 0;
        if (source.Space > 0 && Ears.Current is { } ears && source.Alive)
        {
            Vec3 way = source.Object.WorldAt - ears.Object.WorldAt;
            float distance = way.Length, space = MathF.Min(source.Space, 1);
            float near = 1 - Math.Clamp((distance - source.Near) / MathF.Max(source.Far - source.Near, 0.001f), 0, 1);
            gain *= 1 + (near - 1) * space;
            // Close to the ears a sound comes from everywhere.
            side = Vec3.Dot(way, ears.Object.Right) / MathF.Max(distance, MathF.Max(source.Near, 0.001f)) * space * 0.8f;
        }
        (_wantedLeft, _wantedRight) = (gain * MathF.Min(1, 1 - side), gain * MathF.Min(1, 1 + side));
    }

    public void Skip(float seconds)
    {
        _done |= _ending;
        if (!Paused && !_done)
            Move(seconds * SoundMix.Rate * _step);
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
            _wantedLeft = _wantedRight = 0;
        int moments = stereo.Length / 2, count = sound.Count, second = sound.Channels - 1;
        // The volume changes evenly over the buffer, or it would click.
        float leftStep = (_wantedLeft - _left) / moments, rightStep = (_wantedRight - _right) / moments;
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
        (_left, _right) = (_wantedLeft, _wantedRight);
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
