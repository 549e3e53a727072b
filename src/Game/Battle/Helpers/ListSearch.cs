namespace Frameward.Game.Battle.Helpers;

/// <summary>Searches that make no garbage: the key travels beside the test, so that the test captures nothing.</summary>
internal static class ListSearch
{
    public static T? Find<T, TKey>(this List<T> items, TKey key, Func<T, TKey, bool> fits) where T : class
    {
        foreach (var item in items)
            if (fits(item, key))
                return item;
        return null;
    }

    public static int CountOf<T, TKey>(this List<T> items, TKey key, Func<T, TKey, bool> fits)
    {
        int count = 0;
        foreach (var item in items)
            if (fits(item, key))
                count++;
        return count;
    }
}
