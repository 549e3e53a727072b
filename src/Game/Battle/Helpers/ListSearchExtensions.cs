namespace Frameward.Game.Battle.Helpers;

/// <summary>Searches that make no garbage: the key travels beside the test, so that the test captures nothing.</summary>
internal static class ListSearchExtensions
{
    public static T? Find<T, TKey>(this List<T> items, TKey key, Func<T, TKey, bool> predicate) where T : class
    {
        foreach (var item in items)
            if (predicate(item, key))
                return item;
        return null;
    }

    public static int CountMatches<T, TKey>(this List<T> items, TKey key, Func<T, TKey, bool> predicate)
    {
        int count = 0;
        foreach (var item in items)
            if (predicate(item, key))
                count++;
        return count;
    }
}
