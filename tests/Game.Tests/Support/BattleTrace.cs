using System.Buffers;
using System.IO.Compression;
using System.Reflection;
using System.Text;
using Newtonsoft.Json.Linq;

namespace Frameward.Game.Tests.Support;

/// <summary>The state of a battle after each of its steps, to be held against another run of the same battle.</summary>
/// <remarks>A step is the snapshot of the checksum, and what no checksum holds: the random source and the counters of ids.</remarks>
public sealed class BattleTrace
{
    // Drops are the display's: each client has its own, and makes them in its own time.
    private static readonly FieldInfo[] Counters =
        [.. typeof(BattleHashDefine).GetFields(BindingFlags.Public | BindingFlags.Static).Where(counter => counter.Name != nameof(BattleHashDefine.DropHash))];

    private readonly List<byte[]> _steps = [];

    public int Count => _steps.Count;

    /// <summary>Takes down the step that has just run.</summary>
    public void Add(BattleScene scene) => Add(scene.GetSnapshotText((uint)Count + 1));

    /// <param name="state">A JSON object that stands for the snapshot.</param>
    public void Add(string state) => _steps.Add(Pack(Complete(state)));

    /// <summary>The snapshot with what no checksum holds.</summary>
    public static string Complete(string state)
    {
        var text = new StringBuilder();
        text.Append($",\"BattleRandom\":{{\"seed\":{BattleRandom.GetSeed()},\"draws\":{BattleRandom.GetRandomNum()}}}");
        foreach (var counter in Counters)
            text.Append($",\"{counter.Name}\":{counter.GetValue(null)}");
        return string.Concat(state.AsSpan()[..^1], text.ToString(), "}");
    }

    public BattleTrace UpTo(int steps)
    {
        var start = new BattleTrace();
        start._steps.AddRange(_steps.Take(steps));
        return start;
    }

    /// <summary>The first step, unit and field in which the two differ; null when they agree.</summary>
    public string? FirstDifference(BattleTrace other)
    {
        for (int i = 0; i < Math.Min(Count, other.Count); i++)
        {
            if (!_steps[i].AsSpan().SequenceEqual(other._steps[i]) && Difference(Unpack(_steps[i]), Unpack(other._steps[i]), "") is { } found)
                return $"step {i + 1}: {found}";
        }
        return Count == other.Count ? null : $"{Count} steps against {other.Count}";
    }

    public void Save(string file) => File.WriteAllLines(file, _steps.Select(step => Convert.ToBase64String(step)));

    public static BattleTrace Load(string file)
    {
        var trace = new BattleTrace();
        trace._steps.AddRange(File.ReadLines(file).Select(Convert.FromBase64String));
        return trace;
    }

    private static string? Difference(JToken? one, JToken? other, string path)
    {
        if (JToken.DeepEquals(one, other))
            return null;
        return (one, other) switch
        {
            (JObject a, JObject b) => a.Properties().Select(member => Difference(member.Value, b[member.Name], $"{path}.{member.Name}"))
                .FirstOrDefault(found => found != null) ?? $"{path} has other members",
            (JArray a, JArray b) => Enumerable.Range(0, Math.Max(a.Count, b.Count))
                .Select(i => Difference(a.ElementAtOrDefault(i), b.ElementAtOrDefault(i), $"{path}[{i}]{Unit(a.ElementAtOrDefault(i) ?? b[i])}"))
                .First(found => found != null),
            _ => $"{path[1..]} is {Show(one)} against {Show(other)}",
        };
    }

    private static string Unit(JToken entry) => entry is JObject unit && unit["eIdx"] is { } id ? $"({unit["name"]}, entity {id})" : "";

    private static string Show(JToken? value) => value?.ToString(Formatting.None) ?? "missing";

    // A long battle is some hundred megabytes of text.
    private static byte[] Pack(string text)
    {
        byte[] room = ArrayPool<byte>.Shared.Rent(5 * text.Length + 64);
        int length = Encoding.UTF8.GetBytes(text, room);
        BrotliEncoder.TryCompress(room.AsSpan(0, length), room.AsSpan(length), out int packedLength, quality: 1, window: 16);
        byte[] packed = room[length..(length + packedLength)];
        ArrayPool<byte>.Shared.Return(room);
        return packed;
    }

    private static JObject Unpack(byte[] step)
    {
        using var reader = new StreamReader(new BrotliStream(new MemoryStream(step), CompressionMode.Decompress));
        return JObject.Parse(reader.ReadToEnd());
    }
}
