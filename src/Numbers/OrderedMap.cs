using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;

namespace Frameward.Numbers;

/// <summary>
/// A map that is walked in the order in which its keys came, also after removals. Neither lookups nor walks allocate.
/// The map may change while it is walked: a walk visits what was there when it began, except what has gone by its turn.
/// </summary>
public sealed class OrderedMap<K, V> : IEnumerable<KeyValuePair<K, V>> where K : notnull
{
    const int Gone = -1;

    struct Entry
    {
        public K Key;
        public int Next; // the next entry of the same bucket, counted from 1; 0 for the last, Gone for a removed entry
        public long Birth; // rises along the entries
        public V Value;
    }

    // Entries stand in the order of their birth. Removed ones leave gaps, which close when room runs out.
    Entry[] entries = [];
    int used;
    int[] buckets = []; // the first entry of each bucket, counted from 1
    long births;
    int layouts; // how often gaps were closed, so that a walk notices that entries have moved

    public int Count { get; private set; }

    /// <summary>The value of a key, which must exist when read. Writing an existing key keeps its place.</summary>
    public V this[K key]
    {
        get
        {
            int i = Find(key);
            return i >= 0 ? entries[i].Value : throw new KeyNotFoundException($"No entry for {key}.");
        }
        set
        {
            int i = Find(key);
            if (i >= 0) entries[i].Value = value;
            else Append(key, value);
        }
    }

    /// <summary>Adds a key that must be new.</summary>
    public void Add(K key, V value)
    {
        if (!TryAdd(key, value)) throw new ArgumentException($"There is an entry for {key} already.", nameof(key));
    }

    /// <summary>Adds a key unless it exists.</summary>
    public bool TryAdd(K key, V value)
    {
        if (Find(key) >= 0) return false;
        Append(key, value);
        return true;
    }

    public bool ContainsKey(K key) => Find(key) >= 0;

    public bool TryGetValue(K key, [MaybeNullWhen(false)] out V value)
    {
        int i = Find(key);
        value = i >= 0 ? entries[i].Value : default;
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
        value = entries[i].Value;
        ref int link = ref buckets[Bucket(key)];
        while (link != i + 1) link = ref entries[link - 1].Next;
        link = entries[i].Next;
        entries[i] = new Entry { Next = Gone, Birth = entries[i].Birth };
        if (--Count == 0) used = 0;
        return true;
    }

    public void Clear()
    {
        Array.Clear(entries, 0, used);
        Array.Clear(buckets);
        used = Count = 0;
    }

    public Enumerator GetEnumerator() => new(this);
    IEnumerator<KeyValuePair<K, V>> IEnumerable<KeyValuePair<K, V>>.GetEnumerator() => GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    int Find(K key)
    {
        if (Count == 0) return -1;
        int i = buckets[Bucket(key)] - 1;
        while (i >= 0 && !EqualityComparer<K>.Default.Equals(entries[i].Key, key)) i = entries[i].Next - 1;
        return i;
    }

    // Ids often share their last digits, so the upper bits of a product choose among the buckets, a power of two.
    int Bucket(K key) =>
        (int)((uint)key.GetHashCode() * 2654435769u >> (32 - BitOperations.Log2((uint)buckets.Length)));

    void Append(K key, V value)
    {
        if (used == entries.Length) MakeRoom();
        entries[used] = new Entry { Key = key, Value = value, Birth = births++ };
        Link(used++);
        Count++;
    }

    void Link(int i)
    {
        ref int first = ref buckets[Bucket(entries[i].Key)];
        entries[i].Next = first;
        first = i + 1;
    }

    void MakeRoom()
    {
        Entry[] old = entries;
        int oldUsed = used;
        if (Count >= old.Length / 4 * 3)
        {
            entries = new Entry[Math.Max(4, old.Length * 2)];
            buckets = new int[entries.Length];
        }
        else Array.Clear(buckets);

        used = 0;
        layouts++;
        for (int i = 0; i < oldUsed; i++)
        {
            if (old[i].Next == Gone) continue;
            entries[used] = old[i];
            Link(used++);
        }
        if (entries == old) Array.Clear(entries, used, oldUsed - used);
    }

    public struct Enumerator(OrderedMap<K, V> map) : IEnumerator<KeyValuePair<K, V>>
    {
        readonly long end = map.births;
        int next;
        int layout = map.layouts;
        long lastBirth = -1;

        public KeyValuePair<K, V> Current { get; private set; }
        readonly object IEnumerator.Current => Current;

        public bool MoveNext()
        {
            if (layout != map.layouts)
            {
                layout = map.layouts;
                for (next = 0; next < map.used && map.entries[next].Birth <= lastBirth;) next++;
            }
            while (next < map.used)
            {
                ref Entry entry = ref map.entries[next++];
                if (entry.Birth >= end) return false;
                if (entry.Next == Gone) continue;
                lastBirth = entry.Birth;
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
