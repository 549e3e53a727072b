using System.Numerics;
using System.Text.Json;

namespace Frameward.Engine;

/// <summary>
/// Reads the values of a JSON object by key. If a value is invalid, throws an exception that contains the location of the value. Call
/// <see cref="WarnAboutUnreadKeys"/> at the end to report unknown keys.
/// </summary>
public sealed class JsonObjectReader
{
    private static readonly JsonDocumentOptions _options =
        new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true, AllowDuplicateProperties = false };

    private readonly JsonElement _data;
    private readonly string _location;
    private readonly HashSet<string> _readKeys = [];

    /// <summary>The names given to the elements if this reader reads a JSON array, or null if it reads a JSON object. See <see cref="GetTuple"/>.</summary>
    private readonly string[]? _tupleElementNames;

    private JsonObjectReader(JsonElement data, string location, string[]? tupleElementNames = null)
    {
        (_data, _location, _tupleElementNames) = (data, location, tupleElementNames);
        if (tupleElementNames == null && data.ValueKind != JsonValueKind.Object)
            throw new InvalidDataException($"{location}: an object {{...}} is expected");
        if (tupleElementNames != null && (data.ValueKind != JsonValueKind.Array || data.GetArrayLength() != tupleElementNames.Length))
            throw new InvalidDataException($"{location}: [{string.Join(", ", tupleElementNames)}] is expected");
    }

    /// <summary>Parses a whole file. Comments and trailing commas are allowed.</summary>
    public static JsonObjectReader Parse(string file, ReadOnlyMemory<byte> text)
    {
        if (text.Span.StartsWith("\uFEFF"u8))
            text = text[3..];
        try
        {
            return new JsonObjectReader(JsonDocument.Parse(text, _options).RootElement, file);
        }
        catch (JsonException e)
        {
            // The exception's line number is zero-based, so report it as one-based.
            string location = e.LineNumber is { } line ? $"{file}, line {line + 1}" : file;
            throw new InvalidDataException($"{location}: {e.Message.Split(" LineNumber:")[0]}", e);
        }
    }

    /// <summary>The file name and the keys that lead to this object. Used in error messages.</summary>
    public string Location => _location;

    /// <summary>The underlying JSON element.</summary>
    public JsonElement Data => _data;

    public bool Contains(string key) => TryGetValue(key, out _);

    public string GetString(string key, string defaultValue = "") => TryGetValue(key, out JsonElement value) ? GetString(key, value) : defaultValue;

    /// <summary>Returns the path of a referenced asset, or an empty string if the key is missing.</summary>
    public string GetAssetPath<T>(string key) where T : Asset
    {
        string path = GetString(key);
        if (path != "")
            FileCheck.Current?.AddReference(_location, key, path, typeof(T));
        return path;
    }

    public float GetFloat(string key, float defaultValue = 0) => TryGetValue(key, out JsonElement value) ? GetFloat(key, value) : defaultValue;

    public int GetInt(string key, int defaultValue = 0)
    {
        if (!TryGetValue(key, out JsonElement value))
            return defaultValue;
        return value.ValueKind == JsonValueKind.Number && value.TryGetInt32(out int number) ? number : throw CreateError(key, "an integer is expected");
    }

    public bool GetBool(string key, bool defaultValue = false)
    {
        if (!TryGetValue(key, out JsonElement value))
            return defaultValue;
        return value.ValueKind switch
        {
            JsonValueKind.True => true,
            JsonValueKind.False => false,
            _ => throw CreateError(key, "true or false is expected"),
        };
    }

    /// <summary>
    /// Returns a number or a list of numbers as an array. Returns null if the key is missing, and throws if there are fewer than <paramref name="minCount"/>
    /// numbers.
    /// </summary>
    public float[]? GetFloats(string key, int minCount = 1)
    {
        if (!TryGetValue(key, out JsonElement value))
            return null;
        float[] numbers = value.ValueKind == JsonValueKind.Array ? [.. value.EnumerateArray().Select(v => GetFloat(key, v))] : [GetFloat(key, value)];
        return numbers.Length >= minCount ? numbers : throw CreateError(key, $"{minCount} numbers are expected");
    }

    /// <summary>Returns a list of rows of numbers, or null if the key is missing. Throws if a row has fewer than <paramref name="minCount"/> numbers.</summary>
    public float[][]? GetFloatArrays(string key, int minCount)
    {
        if (!TryGetValue(key, out JsonElement value))
            return null;
        return [.. GetElements(key, value).Select(row =>
        {
            float[] numbers = [.. GetElements(key, row).Select(v => GetFloat(key, v))];
            return numbers.Length >= minCount ? numbers : throw CreateError(key, $"{minCount} numbers in each row are expected");
        })];
    }

    public Vector3 GetVector3(string key, Vector3 defaultValue = default) => GetFloats(key, 3) is { } v ? new Vector3(v[0], v[1], v[2]) : defaultValue;

    /// <summary>Reads a string or a list of strings, and returns it as an array. Returns an empty array if the key is missing.</summary>
    public string[] GetStrings(string key)
    {
        if (!TryGetValue(key, out JsonElement value))
            return [];
        return value.ValueKind == JsonValueKind.Array ? [.. value.EnumerateArray().Select(v => GetString(key, v))] : [GetString(key, value)];
    }

    public Color GetColor(string key, Color defaultValue) => Contains(key) ? GetColors(key)[0] : defaultValue;

    /// <summary>Returns a colour or a list of colours as an array. Returns an empty array if the key is missing.</summary>
    public Color[] GetColors(string key)
    {
        if (!Contains(key))
            return [];
        Color[] tints = [.. GetStrings(key).Select(text => Color.TryParse(text, out Color tint) ? tint
            : throw CreateError(key, $"\"{text}\" is not a colour"))];
        return tints.Length > 0 ? tints : throw CreateError(key, "a colour is expected");
    }

    public JsonObjectReader? GetObject(string key) => TryGetValue(key, out JsonElement value) ? new JsonObjectReader(value, $"{_location}, {key}") : null;

    /// <summary>Returns the objects in the list stored under the given key. The result is empty if the key is missing.</summary>
    public IEnumerable<JsonObjectReader> GetObjects(string key) =>
        TryGetValue(key, out JsonElement value) ? GetElements(key, value).Select((v, i) => new JsonObjectReader(v, $"{_location}, {key} {i + 1}")) : [];

    /// <summary>Returns a fixed-length array, such as [count, step], as an object with the given names as keys.</summary>
    public JsonObjectReader? GetTuple(string key, params string[] names) =>
        TryGetValue(key, out JsonElement value) ? new JsonObjectReader(value, $"{_location}, {key}", names) : null;

    /// <summary>Reads an array of fixed-length arrays (see <see cref="GetTuple"/>). Returns an empty sequence if the key is missing.</summary>
    public IEnumerable<JsonObjectReader> GetTuples(string key, params string[] names) =>
        TryGetValue(key, out JsonElement value) ? GetElements(key, value).Select((v, i) => new JsonObjectReader(v, $"{_location}, {key} {i + 1}", names)) : [];

    /// <summary>Returns all keys with their values, which must be objects.</summary>
    public IEnumerable<(string Key, JsonObjectReader Value)> GetMembers()
    {
        foreach (string key in GetKeys())
            yield return (key, GetObject(key) ?? throw CreateError(key, "an object {...} is expected"));
    }

    public IEnumerable<string> GetKeys() => _data.EnumerateObject().Select(p => p.Name);

    /// <summary>Gets the JSON value of a key. Returns false if the key is missing or its value is null.</summary>
    public bool TryGetValue(string key, out JsonElement value)
    {
        _readKeys.Add(key);
        if (_tupleElementNames != null)
            value = _data[Array.IndexOf(_tupleElementNames, key)];
        else if (!_data.TryGetProperty(key, out value))
            return false;
        return value.ValueKind != JsonValueKind.Null;
    }

    /// <summary>Reports all keys that were never read, because they are probably misspelt.</summary>
    public void WarnAboutUnreadKeys()
    {
        string[] unknown = [.. GetKeys().Where(key => !_readKeys.Contains(key))];
        if (FileCheck.Current is { } check)
            check.AddUnknownKeyWarnings(_location, unknown);
        else if (unknown.Length > 0)
            Log.Warn($"{_location}: unknown keys: {string.Join(", ", unknown)}");
    }

    /// <summary>Adds a warning about a suspicious value to the current <see cref="FileCheck"/>, if any.</summary>
    public void AddWarning(string key, string message) => FileCheck.Current?.AddWarning(_location, key, message);

    /// <summary>Creates an exception that reports an invalid value.</summary>
    public InvalidDataException CreateError(string key, string message) => new($"{_location}, {key}: {message}");

    private IEnumerable<JsonElement> GetElements(string key, JsonElement value) =>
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
            // The string contains an unpaired surrogate, such as "\uD800". Report it as invalid.
        }
        throw CreateError(key, "a string is expected");
    }

    private float GetFloat(string key, JsonElement value) =>
        value.ValueKind == JsonValueKind.Number && value.TryGetSingle(out float number) && float.IsFinite(number)
        ? number : throw CreateError(key, "a number is expected");
}
