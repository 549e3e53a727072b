namespace Frameward.Game.Battle.Helpers;

/// <summary>
/// Named parameters for creating an object. Never create a bundle outside the simulation, because each one takes an id from the battle's shared counter.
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

    /// <summary>Returns the value if its type is exactly <c>T</c>, otherwise the default value. Numbers are not converted.</summary>
    public T? GetValue<T>(string key) => _data.GetValueOrDefault(key) is T value && value.GetType() == typeof(T) ? value : default;

    public bool ContainsKey(string key) => _data.ContainsKey(key);

    public bool ContainsKey<T>(string key) => _data.GetValueOrDefault(key) is T;

    public bool Remove(string key) => _data.Remove(key);

    public override int GetHashCode() => m_HashCode;

    public override string ToString() => $"[Bundle]{{{string.Join(", ", _data.Select(entry => $"{entry.Key}:{FormatValue(entry.Value)}"))}}}";

    private static string FormatValue(object? value) =>
        value is Array array ? $"[{string.Join(", ", array.Cast<object?>().Select(FormatValue))}]" : value?.ToString() ?? "";
}
