namespace Frameward.Engine;

/// <summary>Renders the notes of a sound definition to samples.</summary>
/// <param name="ms">The length of the sound in ms.</param>
/// <param name="isLooping">Whether the sound loops. If so, notes that extend past the end wrap around to the start.</param>
internal sealed class Synth(float ms, bool isLooping)
{
    /// <summary>The sample rate of music. It is lower than for sound effects, because music is long and needs less high-frequency detail.</summary>
    private const int MusicSampleRate = 32000;

    /// <param name="Layer">The layer that defines the sound of the note.</param>
    /// <param name="PitchFactor">The factor by which the layer's pitch is multiplied.</param>
    /// <param name="HeldMs">The minimum time in ms before the note fades out. A long envelope can extend it.</param>
    private readonly record struct Note(SoundLayer Layer, float PitchFactor, float HeldMs);

    private readonly List<(float AtMs, Note Note)> _notes = [];
    private readonly int _sampleRate = isLooping ? MusicSampleRate : AudioRenderer.SampleRate;
    private float _echoDelayMs, _echoGain;
    private uint _noiseState = 0x9E3779B9;

    /// <summary>Adds one note of a layer.</summary>
    public void AddNote(SoundLayer layer, float atMs, float pitchFactor, float heldMs) => _notes.Add((atMs, new Note(layer, pitchFactor, heldMs)));

    /// <summary>Adds an echo with the given delay. Each repetition is quieter and swaps the left and right channels.</summary>
    public void SetEcho(float ms, float amount) => (_echoDelayMs, _echoGain) = (ms, amount);

    public Sound CreateSound(float volume)
    {
        int count = Math.Max(1, (int)(ms / 1000 * _sampleRate)), channels = _echoGain > 0 || _notes.Exists(s => s.Note.Layer.Pan != 0) ? 2 : 1;
        return new Sound(count, channels, _sampleRate, () => RenderSamples(count, channels, volume));
    }

    private float[] RenderSamples(int count, int channels, float volume)
    {
        float[] left = new float[count], right = new float[count];
        // Render identical notes only once, because most notes in a piece of music are repeated.
        var renderedNotes = new Dictionary<Note, float[]>();
        foreach (var (atMs, note) in _notes)
        {
            if (!renderedNotes.TryGetValue(note, out float[]? samples))
                renderedNotes[note] = samples = RenderNote(note);
            MixNote(samples, note.Layer, (int)(atMs / 1000 * _sampleRate), left, right);
        }
        if (_echoGain > 0)
            AddEcho(left, right);
        var both = new float[count * channels];
        for (int i = 0; i < count; i++)
        {
            both[i * channels] = left[i] * volume;
            both[i * channels + channels - 1] = right[i] * volume;
        }
        return both;
    }

    private void MixNote(float[] samples, SoundLayer layer, int at, float[] left, float[] right)
    {
        float gainLeft = layer.Gain * MathF.Min(1, 1 - layer.Pan), gainRight = layer.Gain * MathF.Min(1, 1 + layer.Pan);
        foreach (float sample in samples)
        {
            if (at >= left.Length)
            {
                if (!isLooping)
                    return;
                at = 0;
            }
            left[at] += sample * gainLeft;
            right[at++] += sample * gainRight;
        }
    }

    private float[] RenderNote(in Note note)
    {
        SoundLayer layer = note.Layer;
        float releaseMs = layer.Envelope[^2].Ms, extraMs = MathF.Max(0, note.HeldMs - releaseMs);
        var samples = new float[(int)((layer.Envelope[^1].Ms + extraMs) / 1000 * _sampleRate)];
        var tone = new Oscillator(this, layer, note.PitchFactor);
        for (int i = 0; i < samples.Length; i++)
        {
            float ms = i * 1000f / _sampleRate;
            float loud = EvaluateEnvelope(layer.Envelope, ms <= releaseMs ? ms : MathF.Max(releaseMs, ms - extraMs));
            samples[i] = tone.NextSample(ms / 1000, i / (float)samples.Length) * loud;
        }
        return samples;
    }

    private void AddEcho(float[] left, float[] right)
    {
        int delay = Math.Clamp((int)(_echoDelayMs / 1000 * _sampleRate), 1, left.Length);
        float[] dryLeft = [.. left], dryRight = [.. right];
        // Looping music needs a second pass, because the echo at the end of the loop wraps around to its start.
        for (int pass = 0; pass < (isLooping ? 2 : 1); pass++)
        {
            for (int i = isLooping ? 0 : delay; i < left.Length; i++)
            {
                int before = i >= delay ? i - delay : i - delay + left.Length;
                (left[i], right[i]) = (dryLeft[i] + right[before] * _echoGain, dryRight[i] + left[before] * _echoGain);
            }
        }
    }

    private float NextNoise()
    {
        _noiseState ^= _noiseState << 13;
        _noiseState ^= _noiseState >> 17;
        _noiseState ^= _noiseState << 5;
        return _noiseState / 2147483648f - 1;
    }

    private static float EvaluateEnvelope((float Ms, float Volume)[] points, float ms)
    {
        if (ms <= points[0].Ms)
            return points[0].Volume;
        for (int i = 1; i < points.Length; i++)
        {
            if (ms > points[i].Ms)
                continue;
            (float Ms, float Volume) a = points[i - 1], b = points[i];
            return a.Volume + (b.Volume - a.Volume) * (ms - a.Ms) / (b.Ms - a.Ms);
        }
        return points[^1].Volume;
    }

    /// <summary>Generates the wave of one note.</summary>
    private sealed class Oscillator
    {
        private readonly Synth _synth;
        private readonly SoundLayer _layer;
        private readonly float _pitchFactor;
        private readonly float[] _delayLine = [];
        private double _phase;
        private readonly float _readStep;
        private float _firstLowPass, _secondLowPass, _previousSample, _currentSample, _readFraction;
        private int _readIndex;

        public Oscillator(Synth synth, SoundLayer layer, float pitchFactor)
        {
            (_synth, _layer, _pitchFactor) = (synth, layer, pitchFactor);
            if (layer.Waveform != Waveform.Pluck)
                return;
            // Simulate a plucked string with the Karplus-Strong algorithm: a burst of noise circulates in a delay line and gradually loses its high
            // frequencies.
            _delayLine = new float[Math.Max(2, (int)(synth._sampleRate / (layer.StartPitch * pitchFactor)))];
            float previous = 0;
            for (int i = 0; i < _delayLine.Length; i++)
                _delayLine[i] = previous = (synth.NextNoise() + previous) * 0.6f;
            // The length of the delay line is a whole number of samples, so adjust the read speed to get the exact pitch. Subtract 0.5, because averaging
            // adjacent samples shortens the loop by half a sample.
            _readStep = (_delayLine.Length - 0.5f) * layer.StartPitch * pitchFactor / synth._sampleRate;
        }

        public float NextSample(float seconds, float progress)
        {
            float pitch = _layer.StartPitch == _layer.EndPitch ? _layer.StartPitch
                : _layer.StartPitch * MathF.Pow(_layer.EndPitch / _layer.StartPitch, progress);
            pitch *= _pitchFactor;
            if (_layer.Vibrato != 0)
                pitch *= 1 + _layer.Vibrato * 0.06f * MathF.Sin(seconds * 35) * MathF.Min(1, seconds * 3);
            if (_layer.Waveform == Waveform.Noise)
                return SampleNoise(pitch);
            if (_layer.Waveform == Waveform.Pluck)
                return NextPluckSample();
            _phase += pitch / _synth._sampleRate;
            _phase -= Math.Floor(_phase);
            float t = (float)_phase, sine = MathF.Sin(t * MathF.Tau);
            return _layer.Waveform switch
            {
                Waveform.Sine => sine,
                Waveform.Triangle => 1 - 4 * MathF.Abs(t - 0.5f),
                Waveform.Square => Math.Clamp(sine * 6, -1, 1),
                Waveform.Saw => SampleSaw(sine, MathF.Cos(t * MathF.Tau)),
                _ => MathF.Sin(t * MathF.Tau + 1.6f * MathF.Exp(-seconds * 5) * MathF.Sin(t * MathF.Tau * 3)),
            };
        }

        /// <summary>Returns a sample of a sawtooth wave. Only the first seven harmonics are used, because more would sound shrill.</summary>
        private static float SampleSaw(float sine, float cosine)
        {
            float previous = 0, current = sine, sum = 0;
            for (int k = 1; k <= 7; k++)
            {
                sum += current / k;
                (previous, current) = (current, 2 * cosine * current - previous);
            }
            return sum * 0.6f;
        }

        private float SampleNoise(float cutoff)
        {
            float smoothing = 1 - MathF.Exp(-MathF.Tau * MathF.Min(cutoff, _synth._sampleRate / 2) / _synth._sampleRate);
            _firstLowPass += (_synth.NextNoise() - _firstLowPass) * smoothing;
            _secondLowPass += (_firstLowPass - _secondLowPass) * smoothing;
            // Compensate for the lower volume of narrow-band noise.
            return _secondLowPass / MathF.Sqrt(smoothing) * 1.2f;
        }

        private float NextPluckSample()
        {
            for (_readFraction += _readStep; _readFraction >= 1; _readFraction--)
            {
                int next = _readIndex + 1 == _delayLine.Length ? 0 : _readIndex + 1;
                (_previousSample, _currentSample) = (_currentSample, _delayLine[_readIndex]);
                _delayLine[_readIndex] = (_currentSample + _delayLine[next]) * 0.4985f;
                _readIndex = next;
            }
            return _previousSample + (_currentSample - _previousSample) * _readFraction;
        }
    }
}
