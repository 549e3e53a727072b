using System.Buffers.Binary;

namespace Frameward.Engine;

/// <summary>A sound that is generated from a definition or read from a 16-bit WAV file.</summary>
[ScriptAccessible]
public sealed class Sound : Asset
{
    /// <summary>The maximum length, in seconds, of the sounds that <see cref="Prepare"/> waits for. Longer sounds start playing when they are ready.</summary>
    private const float LongSoundThresholdSeconds = 2;

    private readonly Lazy<Task<float[]>> _samples;

    /// <param name="frameCount">The length in sample frames.</param>
    /// <param name="channels">The number of channels: 1 or 2.</param>
    /// <param name="sampleRate">The sample rate in Hz.</param>
    /// <param name="compute">Computes the samples. It is called on another thread when the sound is first needed.</param>
    internal Sound(int frameCount, int channels, int sampleRate, Func<float[]> compute)
    {
        (SampleFrameCount, ChannelCount, SampleRate) = (frameCount, channels, sampleRate);
        _samples = new Lazy<Task<float[]>>(() => Task.Run(() => ComputeSamplesOrSilence(compute)));
    }

    /// <summary>The length in seconds.</summary>
    public float Length => SampleFrameCount / (float)SampleRate;

    /// <summary>The interleaved samples, or null while they are being computed. Full scale is 1.</summary>
    internal float[]? Samples => _samples.Value is { IsCompletedSuccessfully: true } done ? done.Result : null;

    internal int SampleFrameCount { get; }
    internal int ChannelCount { get; }
    internal int SampleRate { get; }

    /// <summary>Starts computing the samples in the background. For short sounds, waits until they are ready.</summary>
    internal void Prepare()
    {
        if (Length <= LongSoundThresholdSeconds)
            _samples.Value.Wait();
        else
            _ = _samples.Value;
    }

    private float[] ComputeSamplesOrSilence(Func<float[]> compute)
    {
        try
        {
            return compute();
        }
        catch (Exception e)
        {
            Log.Exception(e, $"\"{Path}\" cannot be generated and stays silent");
            return new float[SampleFrameCount * ChannelCount];
        }
    }

    internal static Sound ReadWav(string path, byte[] data)
    {
        ReadOnlySpan<byte> file = data;
        if (file.Length < 12 || !file.StartsWith("RIFF"u8) || !file[8..].StartsWith("WAVE"u8))
            throw new InvalidDataException($"{path} is not a WAV file");
        int channels = 0, sampleRate = 0;
        for (ReadOnlySpan<byte> rest = file[12..]; rest.Length >= 8;)
        {
            uint size = BinaryPrimitives.ReadUInt32LittleEndian(rest[4..]);
            ReadOnlySpan<byte> chunk = rest[8..];
            chunk = chunk[..(int)Math.Min(size, (uint)chunk.Length)];
            if (rest.StartsWith("fmt "u8) && chunk.Length >= 16)
            {
                channels = BinaryPrimitives.ReadUInt16LittleEndian(chunk[2..]);
                sampleRate = BinaryPrimitives.ReadInt32LittleEndian(chunk[4..]);
                if (BinaryPrimitives.ReadUInt16LittleEndian(chunk) != 1 || BinaryPrimitives.ReadUInt16LittleEndian(chunk[14..]) != 16
                    || channels is < 1 or > 2 || sampleRate is < 1000 or > 192000)
                    throw new InvalidDataException($"{path}: only 16-bit WAV files with one or two channels are supported");
            }
            else if (rest.StartsWith("data"u8))
            {
                if (channels == 0)
                    break;
                var samples = new float[chunk.Length / 2 / channels * channels];
                for (int i = 0; i < samples.Length; i++)
                    samples[i] = BinaryPrimitives.ReadInt16LittleEndian(chunk[(i * 2)..]) / 32768f;
                return new Sound(samples.Length / channels, channels, sampleRate, () => samples);
            }
            // Chunks are aligned to even offsets.
            rest = rest[Math.Min(rest.Length, 8 + chunk.Length + (chunk.Length & 1))..];
        }
        throw new InvalidDataException($"{path} contains no samples");
    }
}
