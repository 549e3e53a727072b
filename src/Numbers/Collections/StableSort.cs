/*
 * Sorts in place by insertion-sorting runs of 16 items and then merging neighbouring runs,
 * doubling the run length with each pass. Both steps move an item only past strictly greater ones,
 * which keeps equal items in order. One pooled buffer serves all merges of a sort.
 */
using System.Buffers;
using System.Runtime.InteropServices;

namespace Frameward.Numbers;

/// <summary>A stable sort for the battle logic. With List.Sort, the order of equal elements could differ between .NET versions.</summary>
public static class StableSort
{
    private const int InsertionSortRunLength = 16;

    /// <summary>
    /// The span covers the list's own storage, so compare must not add or remove list items.
    /// </summary>
    public static void Sort<T>(List<T> list, Comparison<T> compare) => Sort(CollectionsMarshal.AsSpan(list), compare);

    public static void Sort<T>(Span<T> items, Comparison<T> compare)
    {
        for (int start = 0; start < items.Length; start += InsertionSortRunLength)
            InsertionSort(items.Slice(start, Math.Min(InsertionSortRunLength, items.Length - start)), compare);
        if (items.Length <= InsertionSortRunLength)
            return;

        T[] buffer = ArrayPool<T>.Shared.Rent(items.Length);
        // With 40 items, the first pass merges 16 + 16 and leaves the last 8, which have no
        // partner, and the second merges 32 + 8.
        for (int run = InsertionSortRunLength; run < items.Length; run *= 2)
            for (int start = 0; start + run < items.Length; start += 2 * run)
                Merge(items.Slice(start, Math.Min(2 * run, items.Length - start)), run, buffer, compare);
        ArrayPool<T>.Shared.Return(buffer, clearArray: true);
    }

    private static void InsertionSort<T>(Span<T> items, Comparison<T> compare)
    {
        for (int i = 1; i < items.Length; i++)
        {
            T item = items[i];
            int to = i;
            while (to > 0 && compare(items[to - 1], item) > 0)
                to--;
            if (to == i)
                continue;
            items[to..i].CopyTo(items[(to + 1)..]);
            items[to] = item;
        }
    }

    /// <summary>Merges two adjacent sorted ranges. <paramref name="middle"/> is the start of the second range.</summary>
    private static void Merge<T>(Span<T> items, int middle, Span<T> buffer, Comparison<T> compare)
    {
        if (compare(items[middle - 1], items[middle]) <= 0)
            return;
        Span<T> left = buffer[..middle];
        items[..middle].CopyTo(left);
        int to = 0, right = middle;
        // Writes cannot overwrite unread items, because to stays below right while left items
        // remain. Whatever then remains of the second range is already in place.
        foreach (T item in left)
        {
            while (right < items.Length && compare(item, items[right]) > 0)
                items[to++] = items[right++];
            items[to++] = item;
        }
    }
}
