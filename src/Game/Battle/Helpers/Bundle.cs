namespace Frameward.Game.Battle.Helpers;

/// <summary>
/// Named values of any type that travel from the code that decides to create an object to the code that builds it. Each
/// bag takes a number of the battle's common counter, so creating one is a step of the battle.
/// </summary>
public class Bundle
{
    private readonly Dictionary<string, object?> _data = [];

    public int m_HashCode { get; } = BattleHelper.GenBundleHash();

    public Bundle SetValue(string key, object? val)
    {
        _data[key] = val;
        return this;
    }

    public Bundle SetValue<T>(string key, T val) => SetValue(key, (object?)val);

    public object? GetValue(string key) => _data.GetValueOrDefault(key);

    /// <summary>The value if it was stored as exactly this type, else the type's default. Numbers are not converted.</summary>
    public T? GetValue<T>(string key) => _data.GetValueOrDefault(key) is T value && value.GetType() == typeof(T) ? value : default;

    public bool ContainsKey(string key) => _data.ContainsKey(key);

    public bool ContainsKey<T>(string key) => _data.GetValueOrDefault(key) is T;

    public bool Remove(string key) => _data.Remove(key);

    public override int GetHashCode() => m_HashCode;

    public override string ToString() => $"[Bundle]{{{string.Join(", ", _data.Select(entry => $"{entry.Key}:{FormatValue(entry.Value)}"))}}}";

    private static string FormatValue(object? value) =>
        value is Array array ? $"[{string.Join(", ", array.Cast<object?>().Select(FormatValue))}]" : value?.ToString() ?? "";
}
