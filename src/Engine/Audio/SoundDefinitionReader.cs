/*
 * Turns a JSON sound definition into a Sound. Read checks the file, hands each layer to a Synth,
 * either as a single note or through AddNotes as a pattern on a beat grid, and then asks the Synth
 * for the Sound. Invalid values end in an error that names the key. No samples are rendered here:
 * the Synth's work runs on another thread when the sound is first needed.
 */
namespace Frameward.Engine;

/// <summary>
/// The names double as the "wave" values in definitions, so renaming one breaks existing files. A
/// new member would sound like Bell, the default branch in Synth, until it gets its own case.
/// </summary>
internal enum Waveform { Sine, Triangle, Square, Saw, Noise, Pluck, Bell }

/// <summary>A layer of a sound definition.</summary>
/// <param name="StartPitch">The pitch in Hz at the start. For noise, the cutoff frequency of the low-pass filter.</param>
/// <param name="EndPitch">The pitch or cutoff frequency in Hz at the end.</param>
/// <param name="Envelope">The volume curve, with times in ms.</param>
/// <param name="Pan">The panning from -1 (left) to 1 (right).</param>
/// <param name="Vibrato">The depth of the vibrato in semitones.</param>
internal sealed record SoundLayer(Waveform Waveform, float StartPitch, float EndPitch, (float Ms, float Volume)[] Envelope, float Gain, float Pan,
    float Vibrato);

/// <summary>Generates sounds from their definitions.</summary>
/// <remarks>The format is described in docs/sounds.md.</remarks>
internal static class SoundDefinitionReader
{
    private const float MaxLengthMs = 240_000, MaxPitch = 20_000;

    /// <summary>The notes A to G in semitones above C.</summary>
    private static readonly int[] _semitonesByNote = [9, 11, 0, 2, 4, 5, 7];

    public static Sound Read(string path, byte[] data)
    {
        JsonObjectReader file = JsonObjectReader.Parse(path, data);
        float ms = file.GetFloat("ms"), beatMs = file.GetFloat("beat");
        if (ms is not (> 0 and <= MaxLengthMs))
            throw file.CreateError("ms", $"a length from 1 to {MaxLengthMs} ms is expected");
        var synth = new Synth(ms, isLooping: beatMs > 0);
        foreach (JsonObjectReader part in file.GetObjects("layers"))
        {
            SoundLayer layer = ReadLayer(part);
            // With a beat, the sound loops and long tails wrap around to the start, so only a
            // one-shot sound can cut its envelope off.
            if (layer.Envelope[^1].Ms > (beatMs > 0 ? MaxLengthMs : ms) + 1)
                part.AddWarning("loud", $"it is cut off, because the sound ends after {ms} ms");
            if (!part.Contains("notes"))
                synth.AddNote(layer, 0, 1, 0);
            else if (beatMs >= 10)
                AddNotes(synth, layer, part, beatMs, ms);
            else
                throw part.CreateError("notes", "the file needs a \"beat\" of 10 ms or more");
            part.WarnAboutUnreadKeys();
        }
        // Echoes feed back into each other, so the gain stays below 1 to let them die away.
        if (file.GetFloats("echo", 2) is { } echo)
            synth.SetEcho(echo[0], Math.Clamp(echo[1], 0, 0.9f));
        float volume = file.GetFloat("volume", 1);
        file.WarnAboutUnreadKeys();
        return synth.CreateSound(volume);
    }

    private static SoundLayer ReadLayer(JsonObjectReader data)
    {
        // TryParse also accepts numbers such as "42", which IsDefined rejects.
        if (!Enum.TryParse(data.GetString("wave", "sine"), ignoreCase: true, out Waveform wave) || !Enum.IsDefined(wave))
            throw data.CreateError("wave", $"one of {string.Join(", ", Enum.GetNames<Waveform>()).ToLowerInvariant()} is expected");
        float[] pitch = data.GetFloats("pitch") ?? [440];
        if (pitch.Any(p => p is not (> 0 and <= MaxPitch)))
            throw data.CreateError("pitch", $"frequencies from 1 to {MaxPitch} Hz are expected");
        float[][] rows = data.GetFloatArrays("loud", 2) ?? throw data.CreateError("loud", "is missing");
        (float Ms, float Volume)[] envelope = [.. rows.Select(r => (r[0], r[1]))];
        // Two points are the minimum because Synth takes the second-to-last one as the start of
        // the release. Equal times are allowed and make the volume jump.
        if (envelope.Length < 2 || envelope[0].Ms < 0 || envelope[^1].Ms > MaxLengthMs || !envelope.Zip(envelope.Skip(1)).All(p => p.First.Ms <= p.Second.Ms))
            throw data.CreateError("loud", "at least two [ms, volume] pairs in ascending order of time are expected");
        return new SoundLayer(wave, pitch[0], pitch[^1], envelope, data.GetFloat("gain", 1), Math.Clamp(data.GetFloat("side"), -1, 1), data.GetFloat("waver"));
    }

    private static void AddNotes(Synth synth, SoundLayer layer, JsonObjectReader data, float beatMs, float ms)
    {
        string[] notes = [.. data.GetString("notes").Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries).Where(n => n != "|")];
        if (notes.Length == 0)
            throw data.CreateError("notes", "at least one note is expected");
        // The half millisecond keeps rounded lengths from adding a beat: 1000 ms at 333.3 ms per
        // beat gives 3 beats, not 4.
        int beats = (int)MathF.Ceiling((ms - 0.5f) / beatMs);
        for (int i = 0; i < beats; i++)
        {
            string note = notes[i % notes.Length];
            if (note is "." or "-")
                continue;
            int heldBeats = 0;
            // The search wraps around, so a "-" that opens the pattern prolongs the last note of
            // the previous repetition.
            while (heldBeats < notes.Length && notes[(i + heldBeats + 1) % notes.Length] == "-")
                heldBeats++;
            foreach (string tone in note.Split('+'))
            {
                // The factor scales the whole pitch slide: "a5" on a layer from 440 to 220 Hz
                // gives 2, so it slides from 880 to 440 Hz.
                float factor = tone == "x" ? 1 : ParsePitch(tone, data) / layer.StartPitch;
                // Zero leaves the length to the envelope. "c4 - -" with a beat of 500 ms is held
                // for 1500 ms.
                synth.AddNote(layer, i * beatMs, factor, heldBeats == 0 ? 0 : (heldBeats + 1) * beatMs);
            }
        }
    }

    private static float ParsePitch(string tone, JsonObjectReader data)
    {
        // The length tells the note "b4" from the flat in "bb3".
        bool sharp = tone.Length == 3 && tone[1] == '#', flat = tone.Length == 3 && tone[1] == 'b';
        if (tone.Length != (sharp || flat ? 3 : 2) || tone[0] is < 'a' or > 'g' || !char.IsAsciiDigit(tone[^1]))
            throw data.CreateError("notes", $"\"{tone}\" is not a note");
        // Octaves start at c: "c#4" is 0 + 1 + 48 = 49, 8 semitones below a4, or about 277 Hz.
        int semitone = _semitonesByNote[tone[0] - 'a'] + (sharp ? 1 : flat ? -1 : 0) + (tone[^1] - '0') * 12;
        const int a4 = 9 + 4 * 12;
        return 440 * MathF.Pow(2, (semitone - a4) / 12f);
    }
}
