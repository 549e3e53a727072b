namespace Frameward.Engine;

/// <summary>Computes the samples of a recipe.</summary>
internal sealed class Synth
{
    /// <summary>Music needs no finer steps, and it is long.</summary>
    private const int MusicRate = 32000;

    private readonly float[] left, right;
    private readonly int rate;
    private readonly bool loops;
    private bool wide;
    private uint random = 0x9E3779B9;

    /// <param name="ms">Length of the sound.</param>
    /// <param name="loops">What sounds longer goes on at the start.</param>
    public Synth(float ms, bool loops)
    {
        this.loops = loops;
        rate = loops ? MusicRate : SoundMix.Rate;
        int count = Math.Max(1, (int)(ms / 1000 * rate));
        (left, right) = (new float[count], new float[count]);
    }

    /// <summary>Strikes a layer once.</summary>
    /// <param name="layer">What sounds.</param>
    /// <param name="atMs">When.</param>
    /// <param name="factor">How much higher than the layer's own pitch.</param>
    /// <param name="heldMs">The last fall of the loudness does not begin before.</param>
    public void Add(SoundLayer layer, float atMs, float factor, float heldMs)
    {
        float fallFrom = layer.Loud[^2].Ms, longer = MathF.Max(0, heldMs - fallFrom);
        int start = (int)(atMs / 1000 * rate), count = (int)((layer.Loud[^1].Ms + longer) / 1000 * rate);
        if (layer.Side != 0)
            wide = true;
        float gainLeft = layer.Gain * MathF.Min(1, 1 - layer.Side), gainRight = layer.Gain * MathF.Min(1, 1 + layer.Side);
        var tone = new Tone(this, layer, factor);
        for (int i = 0; i < count; i++)
        {
            int at = start + i;
            if (at >= left.Length)
            {
                if (!loops)
                    break;
                at %= left.Length;
            }
            float ms = i * 1000f / rate;
            float loud = Loudness(layer.Loud, ms <= fallFrom ? ms : MathF.Max(fallFrom, ms - longer));
            float sample = tone.Next(ms / 1000, i / (float)count) * loud;
            left[at] += sample * gainLeft;
            right[at] += sample * gainRight;
        }
    }

    /// <summary>Repeats everything after a while, each time fainter, and from the other side.</summary>
    public void Echo(float ms, float amount)
    {
        int delay = Math.Clamp((int)(ms / 1000 * rate), 1, left.Length);
        wide = true;
        float[] dryLeft = [.. left], dryRight = [.. right];
        // Music runs in a circle: in the second round the start hears the echo of the end.
        for (int round = 0; round < (loops ? 2 : 1); round++)
        {
            for (int i = loops ? 0 : delay; i < left.Length; i++)
            {
                int before = i >= delay ? i - delay : i - delay + left.Length;
                (left[i], right[i]) = (dryLeft[i] + right[before] * amount, dryRight[i] + left[before] * amount);
            }
        }
    }

    public Sound Finish(float volume)
    {
        int channels = wide ? 2 : 1;
        var samples = new float[left.Length * channels];
        for (int i = 0; i < left.Length; i++)
        {
            samples[i * channels] = left[i] * volume;
            samples[i * channels + channels - 1] = right[i] * volume;
        }
        return new Sound(samples, channels, rate);
    }

    private float Noise()
    {
        random ^= random << 13;
        random ^= random >> 17;
        random ^= random << 5;
        return random / 2147483648f - 1;
    }

    private static float Loudness((float Ms, float Volume)[] points, float ms)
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

    /// <summary>One wave as it runs.</summary>
    private sealed class Tone
    {
        private readonly Synth synth;
        private readonly SoundLayer layer;
        private readonly float factor;
        private readonly float[] strand = [];
        private double turn;
        private readonly float pace;
        private float dull, duller, last, now, between;
        private int pick;

        public Tone(Synth synth, SoundLayer layer, float factor)
        {
            (this.synth, this.layer, this.factor) = (synth, layer, factor);
            if (layer.Wave != Wave.Pluck)
                return;
            // A plucked string: a short noise that runs round and round and loses its sharpness.
            strand = new float[Math.Max(2, (int)(synth.rate / (layer.From * factor)))];
            float before = 0;
            for (int i = 0; i < strand.Length; i++)
                strand[i] = before = (synth.Noise() + before) * 0.6f;
            // One round takes half a step more than the strand is long; this brings it to the exact pitch.
            pace = (strand.Length + 0.5f) * layer.From * factor / synth.rate;
        }

        public float Next(float seconds, float share)
        {
            float pitch = layer.From == layer.To ? layer.From : layer.From * MathF.Pow(layer.To / layer.From, share);
            pitch *= factor;
            if (layer.Waver != 0)
                pitch *= 1 + layer.Waver * 0.06f * MathF.Sin(seconds * 35) * MathF.Min(1, seconds * 3);
            if (layer.Wave == Wave.Noise)
                return Hiss(pitch);
            if (layer.Wave == Wave.Pluck)
                return Ring();
            turn += pitch / synth.rate;
            turn -= Math.Floor(turn);
            float t = (float)turn, sine = MathF.Sin(t * MathF.Tau);
            return layer.Wave switch
            {
                Wave.Sine => sine,
                Wave.Triangle => 1 - 4 * MathF.Abs(t - 0.5f),
                Wave.Square => Math.Clamp(sine * 6, -1, 1),
                Wave.Saw => (2 * t - 1) * (1 - MathF.Pow(t, 24)),
                _ => MathF.Sin(t * MathF.Tau + 1.6f * MathF.Exp(-seconds * 5) * MathF.Sin(t * MathF.Tau * 3)),
            };
        }

        private float Hiss(float edge)
        {
            float open = 1 - MathF.Exp(-MathF.Tau * MathF.Min(edge, synth.rate / 2) / synth.rate);
            dull += (synth.Noise() - dull) * open;
            duller += (dull - duller) * open;
            // Narrow noise is faint: this keeps all of them about equally loud.
            return duller / MathF.Sqrt(open) * 1.2f;
        }

        private float Ring()
        {
            for (between += pace; between >= 1; between--)
            {
                int next = pick + 1 == strand.Length ? 0 : pick + 1;
                (last, now) = (now, strand[pick]);
                strand[pick] = (now + strand[next]) * 0.4985f;
                pick = next;
            }
            return last + (now - last) * between;
        }
    }
}
