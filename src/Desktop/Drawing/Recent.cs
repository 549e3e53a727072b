namespace Frameward.Desktop.Drawing;

/// <summary>Keeps the few things that were used last: those of the rooms of a level.</summary>
internal sealed class Recent<TKey, TMade>(Func<TKey, TMade> make, Action<TMade> unload) where TKey : class
{
    private const int Most = 4;

    /// <summary>The one used last stands last.</summary>
    private readonly List<(TKey Key, TMade Made)> _kept = [];

    public TMade Get(TKey key)
    {
        int place = _kept.FindLastIndex(one => one.Key == key);
        if (place >= 0 && place == _kept.Count - 1)
            return _kept[place].Made;
        (TKey, TMade Made) found = place < 0 ? (key, make(key)) : _kept[place];
        if (place >= 0)
            _kept.RemoveAt(place);
        else if (_kept.Count == Most)
            Drop(0);
        _kept.Add(found);
        return found.Made;
    }

    public void Clear()
    {
        while (_kept.Count > 0)
            Drop(_kept.Count - 1);
    }

    private void Drop(int place)
    {
        unload(_kept[place].Made);
        _kept.RemoveAt(place);
    }
}
