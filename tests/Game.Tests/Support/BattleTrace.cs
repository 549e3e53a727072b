using System.Buffers;
using System.IO.Compression;
using System.Reflection;
using System.Text;
using Newtonsoft.Json.Linq;

namespace Frameward.Game.Tests.Support;

/// <summary>Records the state of a battle after every step, to compare two runs of the battle.</summary>
/// <param name="first">An earlier trace of the same battle. Identical entries are reused to save time.</param>
public sealed class BattleTrace(BattleTrace? first = null)
{
    // The counters that generate the ids of entities, buffs and skills. Drops are excluded, because each client creates them independently.
    private static readonly FieldInfo[] IdCounters =
        [.. typeof(BattleHashDefine).GetFields(BindingFlags.Public | BindingFlags.Static).Where(counter => counter.Name != nameof(BattleHashDefine.DropHash))];

    // Reused for every step, because allocating a new buffer each time would take longer than running the battle.
    [ThreadStatic]
    private static ArrayBufferWriter<byte>? _buffer;

    private readonly List<((int Length, int Hash) Key, byte[] Packed)> _steps = [];

    public int Count => _steps.Count;

    /// <summary>Records the state after the current step.</summary>
    public void Add(BattleScene scene) => Add(scene.TakeSnapshot((uint)Count + 1));

    /// <param name="state">The battle state as a JSON object.</param>
    public void Add(ReadOnlySpan<byte> state)
    {
        var text = AppendRngStateAndIdCounters(state);
        var key = GetKey(text);
        _steps.Add(Count < first?.Count && first._steps[Count].Key == key ? first._steps[Count] : (key, Compress(text)));
    }

    /// <summary>
    /// Returns the given snapshot, followed by the state of the random number generator and the id counters. The result is valid until the next call.
    /// </summary>
    public static ReadOnlySpan<byte> AppendRngStateAndIdCounters(ReadOnlySpan<byte> state)
    {
        var hiddenState = new StringBuilder();
        hiddenState.Append($",\"BattleRandom\":{{\"seed\":{BattleRandom.GetSeed()},\"draws\":{BattleRandom.GetRandomNum()}}}");
        foreach (var counter in IdCounters)
            hiddenState.Append($",\"{counter.Name}\":{counter.GetValue(null)}");
        hiddenState.Append('}');

        _buffer ??= new ArrayBufferWriter<byte>();
        _buffer.ResetWrittenCount();
        _buffer.Write(state[..^1]);
        Encoding.UTF8.GetBytes(hiddenState.ToString(), _buffer);
        return _buffer.WrittenSpan;
    }

    public BattleTrace CopyFirstSteps(int steps)
    {
        var start = new BattleTrace();
        start._steps.AddRange(_steps.Take(steps));
        return start;
    }

    /// <summary>Returns the step, unit and field of the first difference, or null if both traces are equal.</summary>
    public string? FindFirstDifference(BattleTrace other)
    {
        for (int i = 0; i < Math.Min(Count, other.Count); i++)
        {
            byte[] one = _steps[i].Packed, another = other._steps[i].Packed;
            if (!one.AsSpan().SequenceEqual(another) && FindDifference(Parse(one), Parse(another), "") is { } found)
                return $"step {i + 1}: {found}";
        }
        return Count == other.Count ? null : $"{Count} steps vs. {other.Count}";
    }

    public void Save(string file) => File.WriteAllLines(file, _steps.Select(step => Convert.ToBase64String(step.Packed)));

    public static BattleTrace Load(string file)
    {
        var trace = new BattleTrace();
        trace._steps.AddRange(File.ReadLines(file).Select(Convert.FromBase64String).Select(compressed => (GetKey(Decompress(compressed)), compressed)));
        return trace;
    }

    private static string? FindDifference(JToken? one, JToken? other, string path)
    {
        if (JToken.DeepEquals(one, other))
            return null;
        return (one, other) switch
        {
            (JObject a, JObject b) => a.Properties().Select(member => FindDifference(member.Value, b[member.Name], $"{path}.{member.Name}"))
                .FirstOrDefault(found => found != null) ?? $"{path} has different fields",
            (JArray a, JArray b) => Enumerable.Range(0, Math.Max(a.Count, b.Count))
                .Select(i => FindDifference(a.ElementAtOrDefault(i), b.ElementAtOrDefault(i), $"{path}[{i}]{DescribeUnit(a.ElementAtOrDefault(i) ?? b[i])}"))
                .First(found => found != null),
            _ => $"{path[1..]} is {FormatValue(one)} vs. {FormatValue(other)}",
        };
    }

    private static string DescribeUnit(JToken entry) => entry is JObject unit && unit["eIdx"] is { } id ? $"({unit["name"]}, entity {id})" : "";

    private static string FormatValue(JToken? value) => value?.ToString(Formatting.None) ?? "missing";

    private static (int Length, int Hash) GetKey(ReadOnlySpan<byte> text)
    {
        var hash = new HashCode();
        hash.AddBytes(text);
        return (text.Length, hash.ToHashCode());
    }

    // Without compression, the trace of a long battle can take several hundred megabytes.
    private static byte[] Compress(ReadOnlySpan<byte> text)
    {
        byte[] buffer = ArrayPool<byte>.Shared.Rent(BrotliEncoder.GetMaxCompressedLength(text.Length));
        BrotliEncoder.TryCompress(text, buffer, out int length, quality: 1, window: 16);
        byte[] compressed = buffer[..length];
        ArrayPool<byte>.Shared.Return(buffer);
        return compressed;
    }

    private static byte[] Decompress(byte[] step)
    {
        var text = new MemoryStream();
        using var compressed = new BrotliStream(new MemoryStream(step), CompressionMode.Decompress);
        compressed.CopyTo(text);
        return text.ToArray();
    }

    private static JObject Parse(byte[] step) => JObject.Parse(Encoding.UTF8.GetString(Decompress(step)));
}
