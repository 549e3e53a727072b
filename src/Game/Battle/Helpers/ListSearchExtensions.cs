namespace Frameward.Game.Battle.Helpers;

/// <summary>List searches that do not allocate. The search key is passed as a separate argument, so the predicate does not need a closure.</summary>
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
