/*
 * Checks the collections whose order must be reproducible: a priority queue, a stable sort and a
 * map that keeps insertion order. The sort and the map are compared with simple models, LINQ's
 * stable OrderBy and a plain list, on random data with fixed seeds, so a failure can be repeated.
 * The map must also withstand changes during its own enumeration, which .NET's List does not.
 */
using Frameward.Numbers;

namespace Frameward.Numbers.Tests;

public class CollectionTests
{
    [Fact]
    public void PriorityQueueReturnsGreatestFirst()
    {
        var queue = new PriorityQueue<int>();
        foreach (int i in new[] { 3, 1, 4, 1, 5 })
            queue.Add(i);
        Assert.Equal(0, queue.FindIndex(i => i == 5));
        Assert.Equal([5, 4, 3, 1, 1], Enumerable.Range(0, 5).Select(_ => queue.TakeTop()));
        Assert.Equal("优先队列为空", Assert.Throws<InvalidOperationException>(() => queue.Top()).Message);
        Assert.Equal("优先队列越界 索引：0", Assert.Throws<InvalidOperationException>(() => queue[0]).Message);
    }

    /// <summary>Equal elements must always be returned in the same order.</summary>
    [Fact]
    public void PriorityQueueOrdersEqualElementsDeterministically()
    {
        // The comparer is reversed, so the lowest cost counts as greatest and "e" comes out first.
        var queue = new PriorityQueue<(int Cost, char Name)>(1, Comparer<(int Cost, char Name)>.Create((a, b) => b.Cost - a.Cost));
        foreach (char name in "abcde")
            queue.Add((name == 'e' ? 1 : 2, name));
        // The order of the equal elements is not that of insertion. It follows from how the queue
        // moves its elements, so another heap algorithm could break this.
        Assert.Equal("ebdca", string.Concat(Enumerable.Range(0, 5).Select(_ => queue.TakeTop().Name)));
    }

    [Theory]
    [InlineData(1)]
    [InlineData(16)]
    [InlineData(33)]
    [InlineData(129)]
    [InlineData(1000)]
    public void StableSortKeepsOrderOfEqualElements(int count)
    {
        var random = new Random(count);
        // About three items share each key in the larger lists. Place records the original order;
        // the comparison must ignore it, or an unstable sort would pass too.
        List<(int Key, int Place)> items = [.. Enumerable.Range(0, count).Select(i => (random.Next(count / 3 + 1), i))];
        List<(int, int)> expected = [.. items.OrderBy(item => item.Key)];
        StableSort.Sort(items, static (a, b) => a.Key.CompareTo(b.Key));
        Assert.Equal(expected, items);
    }

    [Fact]
    public void OrderedMapKeepsInsertionOrderAfterRemovals()
    {
        var random = new Random(5);
        var map = new OrderedMap<int, string>();
        var expected = new List<KeyValuePair<int, string>>();
        for (int i = 0; i < 20_000; i++)
        {
            // Only 60 keys over 20,000 steps, so keys are often removed and added again.
            int key = random.Next(60) * 1000;
            int place = expected.FindIndex(entry => entry.Key == key);
            switch (random.Next(3))
            {
                case 0:
                    Assert.Equal(place >= 0, map.Remove(key));
                    if (place >= 0)
                        expected.RemoveAt(place);
                    break;
                case 1:
                    // An existing key keeps its place, while a new or previously removed one goes
                    // to the end.
                    map[key] = $"{i}";
                    if (place >= 0)
                        expected[place] = new(key, $"{i}");
                    else
                        expected.Add(new(key, $"{i}"));
                    break;
                default:
                    Assert.Equal(place >= 0, map.TryGetValue(key, out string? value));
                    if (place >= 0)
                        Assert.Equal(expected[place].Value, value);
                    break;
            }
            if (i % 97 == 0)
                Assert.Equal(expected, map);
        }
    }

    [Fact]
    public void OrderedMapEnumerationSkipsRemovedAndNewEntries()
    {
        var map = new OrderedMap<int, int>();
        for (int i = 0; i < 8; i++)
            map.Add(i, i);
        var seen = new List<int>();
        foreach (var (key, _) in map)
        {
            seen.Add(key);
            map.Remove(key);
            // Removes an entry that the enumeration has not reached yet, so 5 must not appear.
            if (key == 2)
                map.Remove(5);
            if (key == 6)
                map.Remove(7);
            for (int i = 0; i < 5; i++)
                map.Add(100 * (key + 1) + i, 0); // forces the map to move its entries
        }
        Assert.Equal([0, 1, 2, 3, 4, 6], seen);
        // Six visits add five entries each, and all eight original ones are gone.
        Assert.Equal(30, map.Count);

        seen.Clear();
        foreach (var (key, _) in map)
        {
            seen.Add(key);
            map.Clear();
            map.Add(1, 1);
        }
        // 100 was the first key added above. The entry added after Clear must not be visited, or
        // the loop would not end here.
        Assert.Equal([100], seen);
    }
}
