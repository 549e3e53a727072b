using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;

namespace Frameward.Numbers;

/// <summary>A dictionary that is enumerated in insertion order. Entries can be added and removed during an enumeration, but new entries are skipped.</summary>
public sealed class OrderedMap<K, V> : IEnumerable<KeyValuePair<K, V>> where K : notnull
{
    private const int Removed = -1;

    private struct Entry
    {
        public K Key;
        public int Next; // the index + 1 of the next entry in the bucket, 0 for the last entry, or -1 for a removed entry
        public long SequenceNumber; // the insertion number, which is higher for newer entries
        public V Value;
    }

    // Entries are in insertion order. Removed entries leave gaps, which are closed when the array is full.
    private Entry[] _entries = [];
    private int _nextEntryIndex;
    private int[] _buckets = []; // the index + 1 of the first entry in each bucket, or 0
    private long _nextSequenceNumber;
    private int _compactionCount; // incremented when entries are moved, so that enumerators can correct their position

    public int Count { get; private set; }

    /// <summary>Gets or sets the value of a key. An existing key keeps its position in the order.</summary>
    public V this[K key]
    {
        get
        {
            int i = Find(key);
            return i >= 0 ? _entries[i].Value : throw new KeyNotFoundException($"No entry for {key}.");
        }
        set
        {
            int i = Find(key);
            if (i >= 0)
                _entries[i].Value = value;
            else
                Append(key, value);
        }
    }

    /// <summary>Adds a new key. Throws if the key already exists.</summary>
    public void Add(K key, V value)
    {
        if (!TryAdd(key, value))
            throw new ArgumentException($"There is already an entry for {key}.", nameof(key));
    }

    /// <summary>Adds a key if it does not exist yet. Returns whether it was added.</summary>
    public bool TryAdd(K key, V value)
    {
        if (Find(key) >= 0)
            return false;
        Append(key, value);
        return true;
    }

    public bool ContainsKey(K key) => Find(key) >= 0;

    public bool TryGetValue(K key, [MaybeNullWhen(false)] out V value)
    {
        int i = Find(key);
        value = i >= 0 ? _entries[i].Value : default;
        return i >= 0;
    }

    public bool Remove(K key) => Remove(key, out _);

    public bool Remove(K key, [MaybeNullWhen(false)] out V value)
    {
        int i = Find(key);
        if (i < 0)
        {
            value = default;
            return false;
        }
        value = _entries[i].Value;
        ref int link = ref _buckets[GetBucket(key)];
        while (link != i + 1)
            link = ref _entries[link - 1].Next;
        link = _entries[i].Next;
        _entries[i] = new Entry { Next = Removed, SequenceNumber = _entries[i].SequenceNumber };
        if (--Count == 0)
            _nextEntryIndex = 0;
        return true;
    }

    public void Clear()
    {
        Array.Clear(_entries, 0, _nextEntryIndex);
        Array.Clear(_buckets);
        _nextEntryIndex = Count = 0;
    }

    public Enumerator GetEnumerator() => new(this);
    IEnumerator<KeyValuePair<K, V>> IEnumerable<KeyValuePair<K, V>>.GetEnumerator() => GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    private int Find(K key)
    {
        if (Count == 0)
            return -1;
        int i = _buckets[GetBucket(key)] - 1;
        while (i >= 0 && !EqualityComparer<K>.Default.Equals(_entries[i].Key, key))
            i = _entries[i].Next - 1;
        return i;
    }

    // Uses multiplicative hashing, because ids often share their lower bits.
    private int GetBucket(K key) =>
        (int)((uint)key.GetHashCode() * 2654435769u >> (32 - BitOperations.Log2((uint)_buckets.Length)));

    private void Append(K key, V value)
    {
        if (_nextEntryIndex == _entries.Length)
            Grow();
        _entries[_nextEntryIndex] = new Entry { Key = key, Value = value, SequenceNumber = _nextSequenceNumber++ };
        AddToBucket(_nextEntryIndex++);
        Count++;
    }

    private void AddToBucket(int i)
    {
        ref int first = ref _buckets[GetBucket(_entries[i].Key)];
        _entries[i].Next = first;
        first = i + 1;
    }

    private void Grow()
    {
        Entry[] old = _entries;
        int oldUsed = _nextEntryIndex;
        if (Count >= old.Length / 4 * 3)
        {
            _entries = new Entry[Math.Max(4, old.Length * 2)];
            _buckets = new int[_entries.Length];
        }
        else
            Array.Clear(_buckets);

        _nextEntryIndex = 0;
        _compactionCount++;
        for (int i = 0; i < oldUsed; i++)
        {
            if (old[i].Next == Removed)
                continue;
            _entries[_nextEntryIndex] = old[i];
            AddToBucket(_nextEntryIndex++);
        }
        if (_entries == old)
            Array.Clear(_entries, _nextEntryIndex, oldUsed - _nextEntryIndex);
    }

    public struct Enumerator(OrderedMap<K, V> map) : IEnumerator<KeyValuePair<K, V>>
    {
        private readonly long _endSequenceNumber = map._nextSequenceNumber;
        private int _next;
        private int _compactionCount = map._compactionCount;
        private long _lastSequenceNumber = -1;

        public KeyValuePair<K, V> Current { get; private set; }
        readonly object IEnumerator.Current => Current;

        public bool MoveNext()
        {
            if (_compactionCount != map._compactionCount)
            {
                _compactionCount = map._compactionCount;
                for (_next = 0; _next < map._nextEntryIndex && map._entries[_next].SequenceNumber <= _lastSequenceNumber;)
                    _next++;
            }
            while (_next < map._nextEntryIndex)
            {
                ref Entry entry = ref map._entries[_next++];
                if (entry.SequenceNumber >= _endSequenceNumber)
                    return false;
                if (entry.Next == Removed)
                    continue;
                _lastSequenceNumber = entry.SequenceNumber;
                Current = new KeyValuePair<K, V>(entry.Key, entry.Value);
                return true;
            }
            return false;
        }

        public readonly void Dispose()
        {
        }

        void IEnumerator.Reset() => throw new NotSupportedException();
    }
}
