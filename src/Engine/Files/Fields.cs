using System.Numerics;
using System.Text.Json;

namespace Frameward.Engine;

/// <summary>
/// One object of a data file, read key by key. Mistakes throw with the file's name and the place in it;
/// <see cref="Done"/> warns of keys that nobody asked for.
/// </summary>
public sealed class Fields
{
    private static readonly JsonDocumentOptions _options =
        new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true, AllowDuplicateProperties = false };

    private readonly JsonElement _data;
    private readonly string _place;
    private readonly HashSet<string> _asked = [];

    /// <summary>What the entries of a tuple are called; null for an object, which says it itself.</summary>
    private readonly string[]? _entries;

    private Fields(JsonElement data, string place, string[]? entries = null)
    {
        (_data, _place, _entries) = (data, place, entries);
        if (entries == null && data.ValueKind != JsonValueKind.Object)
            throw new InvalidDataException($"{place}: an object {{...}} is expected");
        if (entries != null && (data.ValueKind != JsonValueKind.Array || data.GetArrayLength() != entries.Length))
            throw new InvalidDataException($"{place}: [{string.Join(", ", entries)}] is expected");
    }

    /// <summary>The whole of a file. Comments and trailing commas are allowed.</summary>
    public static Fields Parse(string file, ReadOnlyMemory<byte> text)
    {
        if (text.Span.StartsWith("\uFEFF"u8))
            text = text[3..];
        try
        {
            return new Fields(JsonDocument.Parse(text, _options).RootElement, file);
        }
        catch (JsonException e)
        {
            // The message ends with the line as well, but counts from 0.
            string place = e.LineNumber is { } line ? $"{file}, line {line + 1}" : file;
            throw new InvalidDataException($"{place}: {e.Message.Split(" LineNumber:")[0]}", e);
        }
    }

    /// <summary>Where it stands: the file, and the steps down from its top.</summary>
    public string Place => _place;

    /// <summary>The object as it stands.</summary>
    public JsonElement Data => _data;

    public bool Has(string key) => Find(key, out _);

    public string Text(string key, string missing = "") => Find(key, out JsonElement value) ? Text(key, value) : missing;

    /// <summary>The path of an asset in another file; empty when the key is missing.</summary>
    public string Link<T>(string key) where T : Asset
    {
        string path = Text(key);
        if (path != "")
            FileCheck.Running?.AddLink(_place, key, path, typeof(T));
        return path;
    }

    public float Number(string key, float missing = 0) => Find(key, out JsonElement value) ? Number(key, value) : missing;

    public int Whole(string key, int missing = 0)
    {
        if (!Find(key, out JsonElement value))
            return missing;
        return value.ValueKind == JsonValueKind.Number && value.TryGetInt32(out int number) ? number : throw Wrong(key, "a whole number is expected");
    }

    public bool Flag(string key, bool missing = false)
    {
        if (!Find(key, out JsonElement value))
            return missing;
        return value.ValueKind switch
        {
            JsonValueKind.True => true,
            JsonValueKind.False => false,
            _ => throw Wrong(key, "true or false is expected"),
        };
    }

    /// <summary>A list of numbers of at least <paramref name="least"/> entries, or null. A single number counts as a list of one.</summary>
    public float[]? Numbers(string key, int least = 1)
    {
        if (!Find(key, out JsonElement value))
            return null;
        float[] numbers = value.ValueKind == JsonValueKind.Array ? [.. value.EnumerateArray().Select(v => Number(key, v))] : [Number(key, value)];
        return numbers.Length >= least ? numbers : throw Wrong(key, $"{least} numbers are expected");
    }

    /// <summary>A list of number lists of at least <paramref name="least"/> entries each, or null.</summary>
    public float[][]? Rows(string key, int least)
    {
        if (!Find(key, out JsonElement value))
            return null;
        return [.. List(key, value).Select(row =>
        {
            float[] numbers = [.. List(key, row).Select(v => Number(key, v))];
            return numbers.Length >= least ? numbers : throw Wrong(key, $"{least} numbers in each row are expected");
        })];
    }

    public Vector3 Vector(string key, Vector3 missing = default) => Numbers(key, 3) is { } v ? new Vector3(v[0], v[1], v[2]) : missing;

    /// <summary>A text or a list of texts; empty when the key is missing.</summary>
    public string[] Texts(string key)
    {
        if (!Find(key, out JsonElement value))
            return [];
        return value.ValueKind == JsonValueKind.Array ? [.. value.EnumerateArray().Select(v => Text(key, v))] : [Text(key, value)];
    }

    public Tint Color(string key, Tint missing) => Has(key) ? Colors(key)[0] : missing;

    /// <summary>A colour or a list of colours; empty when the key is missing.</summary>
    public Tint[] Colors(string key)
    {
        if (!Has(key))
            return [];
        Tint[] tints = [.. Texts(key).Select(text => Tint.TryParse(text, out Tint tint) ? tint : throw Wrong(key, $"no colour \"{text}\""))];
        return tints.Length > 0 ? tints : throw Wrong(key, "a colour is expected");
    }

    public Fields? Object(string key) => Find(key, out JsonElement value) ? new Fields(value, $"{_place}, {key}") : null;

    /// <summary>The objects of a list; none when the key is missing.</summary>
    public IEnumerable<Fields> Objects(string key) =>
        Find(key, out JsonElement value) ? List(key, value).Select((v, i) => new Fields(v, $"{_place}, {key} {i + 1}")) : [];

    /// <summary>A list whose entries differ, such as [count, step]. They are read by the names that they get here.</summary>
    public Fields? Tuple(string key, params string[] names) => Find(key, out JsonElement value) ? new Fields(value, $"{_place}, {key}", names) : null;

    /// <summary>A list of such lists; none when the key is missing.</summary>
    public IEnumerable<Fields> Tuples(string key, params string[] names) =>
        Find(key, out JsonElement value) ? List(key, value).Select((v, i) => new Fields(v, $"{_place}, {key} {i + 1}", names)) : [];

    /// <summary>Every key of this object, with the object that it holds.</summary>
    public IEnumerable<(string Key, Fields Value)> Members()
    {
        foreach (string key in Keys())
            yield return (key, Object(key) ?? throw Wrong(key, "an object {...} is expected"));
    }

    public IEnumerable<string> Keys() => _data.EnumerateObject().Select(p => p.Name);

    /// <summary>The value itself, for those who read it in their own way.</summary>
    public bool Find(string key, out JsonElement value)
    {
        _asked.Add(key);
        if (_entries != null)
            value = _data[Array.IndexOf(_entries, key)];
        else if (!_data.TryGetProperty(key, out value))
            return false;
        return value.ValueKind != JsonValueKind.Null;
    }

    /// <summary>Warns of keys that nobody asked for: they are most likely misspelt.</summary>
    public void Done()
    {
        string[] unknown = [.. Keys().Where(key => !_asked.Contains(key))];
        if (FileCheck.Running is { } check)
            check.AddUnknownKeys(_place, unknown);
        else if (unknown.Length > 0)
            Log.Warn($"{_place}: unknown {string.Join(", ", unknown)}");
    }

    /// <summary>Adds a warning to the running check, about a value that can be read but has no effect.</summary>
    public void Doubt(string key, string what) => FileCheck.Running?.AddDoubt(_place, key, what);

    /// <summary>The exception for a value that cannot be used.</summary>
    public InvalidDataException Wrong(string key, string what) => new($"{_place}, {key}: {what}");

    private IEnumerable<JsonElement> List(string key, JsonElement value) =>
        value.ValueKind == JsonValueKind.Array ? value.EnumerateArray() : throw Wrong(key, "a list [...] is expected");

    private string Text(string key, JsonElement value)
    {
        try
        {
            if (value.ValueKind == JsonValueKind.String)
                return value.GetString()!;
        }
        catch (InvalidOperationException)
        {
            // Half a character, written as an escape.
        }
        throw Wrong(key, "a text is expected");
    }

    private float Number(string key, JsonElement value) =>
        value.ValueKind == JsonValueKind.Number && value.TryGetSingle(out float number) && float.IsFinite(number)
        ? number : throw Wrong(key, "a number is expected");
}
