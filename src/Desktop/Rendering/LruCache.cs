namespace Frameward.Desktop.Rendering;

/// <summary>Caches a small number of values. When the cache is full, the least recently used value is removed.</summary>
internal sealed class LruCache<TKey, TValue>(Func<TKey, TValue> create, Action<TValue> unload) where TKey : class
{
    private const int MaxEntries = 4;

    /// <summary>Ordered by last use. The most recently used entry is last.</summary>
    private readonly List<(TKey Key, TValue Made)> _entries = [];

    public TValue Get(TKey key)
    {
        int index = _entries.FindLastIndex(one => one.Key == key);
        if (index >= 0 && index == _entries.Count - 1)
            return _entries[index].Made;
        (TKey, TValue Made) found = index < 0 ? (key, create(key)) : _entries[index];
        if (index >= 0)
            _entries.RemoveAt(index);
        else if (_entries.Count == MaxEntries)
            UnloadAndRemoveAt(0);
        _entries.Add(found);
        return found.Made;
    }

    public void Clear()
    {
        while (_entries.Count > 0)
            UnloadAndRemoveAt(_entries.Count - 1);
    }

    private void UnloadAndRemoveAt(int index)
    {
        unload(_entries[index].Made);
        _entries.RemoveAt(index);
    }
}
