using System.Text.Json;

namespace Frameward.Engine;

/// <summary>Stores small settings in the home folder. Can be used from any thread. Changes are saved at the end of the frame.</summary>
[Scripted]
public static class Preferences
{
    private static readonly Lock _gate = new();

    /// <summary>The stored integers and strings, or null before the first access.</summary>
    private static SortedDictionary<string, object>? _values;
    private static volatile bool _changed;

    private static string FileName => Application.HomeFolder + "/preferences.json";

    private static SortedDictionary<string, object> Values => _values ??= Load();

    public static int GetInt(string key, int missing = 0)
    {
        lock (_gate)
            return Values.GetValueOrDefault(key) is int value ? value : missing;
    }

    public static string GetString(string key, string missing = "")
    {
        lock (_gate)
            return Values.GetValueOrDefault(key) as string ?? missing;
    }

    public static void Set(string key, int value) => Store(key, value);

    public static void Set(string key, string value) => Store(key, value);

    public static bool Has(string key)
    {
        lock (_gate)
            return Values.ContainsKey(key);
    }

    public static void Delete(string key)
    {
        lock (_gate)
            _changed |= Values.Remove(key);
    }

    /// <summary>Saves all changes immediately. Returns false if that fails.</summary>
    public static bool Save()
    {
        lock (_gate)
        {
            if (!_changed)
                return true;
            _changed = false;
            try
            {
                AtomicFile.Write(FileName, JsonSerializer.SerializeToUtf8Bytes(_values, new JsonSerializerOptions { WriteIndented = true }));
                return true;
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                Log.Exception(e, "The preferences cannot be written");
                return false;
            }
        }
    }

    internal static void SaveIfChanged()
    {
        if (_changed)
            Save();
    }

    internal static void Reset()
    {
        lock (_gate)
        {
            _values = null;
            _changed = false;
        }
    }

    private static void Store(string key, object value)
    {
        lock (_gate)
        {
            if (value.Equals(Values.GetValueOrDefault(key)))
                return;
            Values[key] = value;
            _changed = true;
        }
    }

    private static SortedDictionary<string, object> Load()
    {
        var loaded = new SortedDictionary<string, object>(StringComparer.Ordinal);
        if (!File.Exists(FileName))
            return loaded;
        try
        {
            using JsonDocument document = JsonDocument.Parse(File.ReadAllBytes(FileName));
            foreach (JsonProperty property in document.RootElement.EnumerateObject())
                loaded[property.Name] = property.Value.ValueKind == JsonValueKind.Number ? property.Value.GetInt32() : property.Value.GetString() ?? "";
        }
        catch (Exception e) when (e is JsonException or InvalidOperationException or FormatException)
        {
            loaded.Clear();
            BackUpDamagedFile();
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warn($"The preferences cannot be read and are reset: {e.Message}");
        }
        return loaded;
    }

    private static void BackUpDamagedFile()
    {
        string aside = FileName + ".bad";
        try
        {
            File.Move(FileName, aside, overwrite: true);
            Log.Warn($"The preferences are damaged and were reset. The old file was moved to {aside}.");
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warn($"The preferences are damaged and were reset. The old file cannot be moved: {e.Message}");
        }
    }
}
