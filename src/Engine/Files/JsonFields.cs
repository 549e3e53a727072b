using System.Numerics;
using System.Text.Json;

namespace Frameward.Engine;

/// <summary>
/// One object of a data file, read key by key. Mistakes throw with the file's name and the place in it;
/// <see cref="WarnAboutUnreadKeys"/> warns of keys that nobody asked for.
/// </summary>
public sealed class JsonFields
{
    private static readonly JsonDocumentOptions _options =
        new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true, AllowDuplicateProperties = false };

    private readonly JsonElement _data;
    private readonly string _location;
    private readonly HashSet<string> _readKeys = [];

    /// <summary>What the entries of a tuple are called; null for an object, which says it itself.</summary>
    private readonly string[]? _entries;

    private JsonFields(JsonElement data, string place, string[]? entries = null)
    {
        (_data, _location, _entries) = (data, place, entries);
        if (entries == null && data.ValueKind != JsonValueKind.Object)
            throw new InvalidDataException($"{place}: an object {{...}} is expected");
        if (entries != null && (data.ValueKind != JsonValueKind.Array || data.GetArrayLength() != entries.Length))
            throw new InvalidDataException($"{place}: [{string.Join(", ", entries)}] is expected");
    }

    /// <summary>The whole of a file. Comments and trailing commas are allowed.</summary>
    public static JsonFields Parse(string file, ReadOnlyMemory<byte> text)
    {
        if (text.Span.StartsWith("\uFEFF"u8))
            text = text[3..];
        try
        {
            return new JsonFields(JsonDocument.Parse(text, _options).RootElement, file);
        }
        catch (JsonException e)
        {
            // The message ends with the line as well, but counts from 0.
            string place = e.LineNumber is { } line ? $"{file}, line {line + 1}" : file;
            throw new InvalidDataException($"{place}: {e.Message.Split(" LineNumber:")[0]}", e);
        }
    }

    /// <summary>Where it stands: the file, and the steps down from its top.</summary>
    public string Location => _location;

    /// <summary>The object as it stands.</summary>
    public JsonElement Data => _data;

    public bool Contains(string key) => TryGetValue(key, out _);

    public string GetString(string key, string missing = "") => TryGetValue(key, out JsonElement value) ? GetString(key, value) : missing;

    /// <summary>The path of an asset in another file; empty when the key is missing.</summary>
    public string GetAssetPath<T>(string key) where T : Asset
    {
        string path = GetString(key);
        if (path != "")
            FileCheck.Current?.AddReference(_location, key, path, typeof(T));
        return path;
    }

    public float GetFloat(string key, float missing = 0) => TryGetValue(key, out JsonElement value) ? GetFloat(key, value) : missing;

    public int GetInt(string key, int missing = 0)
    {
        if (!TryGetValue(key, out JsonElement value))
            return missing;
        return value.ValueKind == JsonValueKind.Number && value.TryGetInt32(out int number) ? number : throw CreateError(key, "a whole number is expected");
    }

    public bool GetBool(string key, bool missing = false)
    {
        if (!TryGetValue(key, out JsonElement value))
            return missing;
        return value.ValueKind switch
        {
            JsonValueKind.True => true,
            JsonValueKind.False => false,
            _ => throw CreateError(key, "true or false is expected"),
        };
    }

    /// <summary>A list of numbers of at least <paramref name="minCount"/> entries, or null. A single number counts as a list of one.</summary>
    public float[]? GetFloats(string key, int minCount = 1)
    {
        if (!TryGetValue(key, out JsonElement value))
            return null;
        float[] numbers = value.ValueKind == JsonValueKind.Array ? [.. value.EnumerateArray().Select(v => GetFloat(key, v))] : [GetFloat(key, value)];
        return numbers.Length >= minCount ? numbers : throw CreateError(key, $"{minCount} numbers are expected");
    }

    /// <summary>A list of number lists of at least <paramref name="minCount"/> entries each, or null.</summary>
    public float[][]? GetFloatRows(string key, int minCount)
    {
        if (!TryGetValue(key, out JsonElement value))
            return null;
        return [.. List(key, value).Select(row =>
        {
            float[] numbers = [.. List(key, row).Select(v => GetFloat(key, v))];
            return numbers.Length >= minCount ? numbers : throw CreateError(key, $"{minCount} numbers in each row are expected");
        })];
    }

    public Vector3 GetVector3(string key, Vector3 missing = default) => GetFloats(key, 3) is { } v ? new Vector3(v[0], v[1], v[2]) : missing;

    /// <summary>A text or a list of texts; empty when the key is missing.</summary>
    public string[] GetStrings(string key)
    {
        if (!TryGetValue(key, out JsonElement value))
            return [];
        return value.ValueKind == JsonValueKind.Array ? [.. value.EnumerateArray().Select(v => GetString(key, v))] : [GetString(key, value)];
    }

    public Color GetColor(string key, Color missing) => Contains(key) ? GetColors(key)[0] : missing;

    /// <summary>A colour or a list of colours; empty when the key is missing.</summary>
    public Color[] GetColors(string key)
    {
        if (!Contains(key))
            return [];
        Color[] tints = [.. GetStrings(key).Select(text => Color.TryParse(text, out Color tint) ? tint : throw CreateError(key, $"no colour \"{text}\""))];
        return tints.Length > 0 ? tints : throw CreateError(key, "a colour is expected");
    }

    public JsonFields? GetObject(string key) => TryGetValue(key, out JsonElement value) ? new JsonFields(value, $"{_location}, {key}") : null;

    /// <summary>The objects of a list; none when the key is missing.</summary>
    public IEnumerable<JsonFields> GetObjects(string key) =>
        TryGetValue(key, out JsonElement value) ? List(key, value).Select((v, i) => new JsonFields(v, $"{_location}, {key} {i + 1}")) : [];

    /// <summary>A list whose entries differ, such as [count, step]. They are read by the names that they get here.</summary>
    public JsonFields? GetTuple(string key, params string[] names) =>
        TryGetValue(key, out JsonElement value) ? new JsonFields(value, $"{_location}, {key}", names) : null;

    /// <summary>A list of such lists; none when the key is missing.</summary>
    public IEnumerable<JsonFields> GetTuples(string key, params string[] names) =>
        TryGetValue(key, out JsonElement value) ? List(key, value).Select((v, i) => new JsonFields(v, $"{_location}, {key} {i + 1}", names)) : [];

    /// <summary>Every key of this object, with the object that it holds.</summary>
    public IEnumerable<(string Key, JsonFields Value)> GetMembers()
    {
        foreach (string key in GetKeys())
            yield return (key, GetObject(key) ?? throw CreateError(key, "an object {...} is expected"));
    }

    public IEnumerable<string> GetKeys() => _data.EnumerateObject().Select(p => p.Name);

    /// <summary>The value itself, for those who read it in their own way.</summary>
    public bool TryGetValue(string key, out JsonElement value)
    {
        _readKeys.Add(key);
        if (_entries != null)
            value = _data[Array.IndexOf(_entries, key)];
        else if (!_data.TryGetProperty(key, out value))
            return false;
        return value.ValueKind != JsonValueKind.Null;
    }

    /// <summary>Warns of keys that nobody asked for: they are most likely misspelt.</summary>
    public void WarnAboutUnreadKeys()
    {
        string[] unknown = [.. GetKeys().Where(key => !_readKeys.Contains(key))];
        if (FileCheck.Current is { } check)
            check.AddUnknownKeys(_location, unknown);
        else if (unknown.Length > 0)
            Log.Warn($"{_location}: unknown {string.Join(", ", unknown)}");
    }

    /// <summary>Adds a warning to the running check, about a value that can be read but has no effect.</summary>
    public void AddWarning(string key, string what) => FileCheck.Current?.AddWarning(_location, key, what);

    /// <summary>The exception for a value that cannot be used.</summary>
    public InvalidDataException CreateError(string key, string what) => new($"{_location}, {key}: {what}");

    private IEnumerable<JsonElement> List(string key, JsonElement value) =>
        value.ValueKind == JsonValueKind.Array ? value.EnumerateArray() : throw CreateError(key, "a list [...] is expected");

    private string GetString(string key, JsonElement value)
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
        throw CreateError(key, "a text is expected");
    }

    private float GetFloat(string key, JsonElement value) =>
        value.ValueKind == JsonValueKind.Number && value.TryGetSingle(out float number) && float.IsFinite(number)
        ? number : throw CreateError(key, "a number is expected");
}
