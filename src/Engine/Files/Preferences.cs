using System.Text.Json;

namespace Frameward.Engine;

/// <summary>Stores integers and strings by key in the user data folder. Can be used from any thread. Changes are saved at the end of the frame.</summary>
[ScriptAccessible]
public static class Preferences
{
    private static readonly Lock _lock = new();

    /// <summary>The stored integers and strings, or null before the first access.</summary>
    private static SortedDictionary<string, object>? _values;
    private static bool _hasUnsavedChanges;

    /// <summary>Whether a value has changed since the last attempt to save. Prevents a failed save from being retried every frame.</summary>
    private static volatile bool _hasChangedSinceSaveAttempt;

    /// <summary>
    /// Whether the preferences file exists but could not be read. In that case, the next save moves it to <see cref="UnreadableFileBackupPath"/> instead of
    /// overwriting it.
    /// </summary>
    private static bool _loadFailed;

    private static string FileName => Application.UserDataFolder + "/preferences.json";

    private static string UnreadableFileBackupPath => FileName + ".bad";

    private static SortedDictionary<string, object> Values => _values ??= Load();

    public static int GetInt(string key, int defaultValue = 0)
    {
        lock (_lock)
            return Values.GetValueOrDefault(key) is int value ? value : defaultValue;
    }

    public static string GetString(string key, string defaultValue = "")
    {
        lock (_lock)
            return Values.GetValueOrDefault(key) as string ?? defaultValue;
    }

    public static void Set(string key, int value) => Store(key, value);

    public static void Set(string key, string value) => Store(key, value);

    public static bool Has(string key)
    {
        lock (_lock)
            return Values.ContainsKey(key);
    }

    public static void Delete(string key)
    {
        lock (_lock)
        {
            if (Values.Remove(key))
                _hasUnsavedChanges = _hasChangedSinceSaveAttempt = true;
        }
    }

    /// <summary>Saves all changes immediately. Returns false if that fails.</summary>
    public static bool Save()
    {
        lock (_lock)
        {
            _hasChangedSinceSaveAttempt = false;
            if (!_hasUnsavedChanges)
                return true;
            try
            {
                if (_loadFailed && File.Exists(FileName))
                    File.Move(FileName, UnreadableFileBackupPath, overwrite: true);
                _loadFailed = false;
                AtomicFile.Write(FileName, JsonSerializer.SerializeToUtf8Bytes(_values, new JsonSerializerOptions { WriteIndented = true }));
                _hasUnsavedChanges = false;
                return true;
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                Log.Exception(e, "The preferences cannot be saved");
                return false;
            }
        }
    }

    internal static void SaveIfChanged()
    {
        if (_hasChangedSinceSaveAttempt)
            Save();
    }

    internal static void Reset()
    {
        lock (_lock)
        {
            _values = null;
            _hasUnsavedChanges = _hasChangedSinceSaveAttempt = _loadFailed = false;
        }
    }

    private static void Store(string key, object value)
    {
        lock (_lock)
        {
            if (value.Equals(Values.GetValueOrDefault(key)))
                return;
            Values[key] = value;
            _hasUnsavedChanges = _hasChangedSinceSaveAttempt = true;
        }
    }

    private static SortedDictionary<string, object> Load()
    {
        var loaded = new SortedDictionary<string, object>(StringComparer.Ordinal);
        if (!File.Exists(FileName))
            return loaded;
        try
        {
            using JsonDocument document = JsonDocument.Parse(File.ReadAllText(FileName));
            foreach (JsonProperty property in document.RootElement.EnumerateObject())
                loaded[property.Name] = property.Value.ValueKind == JsonValueKind.Number ? property.Value.GetInt32() : property.Value.GetString() ?? "";
        }
        catch (Exception e) when (e is JsonException or InvalidOperationException or FormatException)
        {
            loaded.Clear();
            BackUpCorruptedFile();
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            _loadFailed = true;
            Log.Warn($"The preferences cannot be read and are reset. The next save moves the old file to {UnreadableFileBackupPath}. {e.Message}");
        }
        return loaded;
    }

    private static void BackUpCorruptedFile()
    {
        try
        {
            File.Move(FileName, UnreadableFileBackupPath, overwrite: true);
            Log.Warn($"The preferences are damaged and were reset. The old file was moved to {UnreadableFileBackupPath}.");
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warn($"The preferences are damaged and were reset. The old file cannot be moved: {e.Message}");
        }
    }
}
