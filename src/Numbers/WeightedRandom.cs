namespace Frameward.Numbers;

/// <summary>Selects random items by weight. The results are not deterministic, so they must only affect visuals.</summary>
public static class WeightedRandom
{
    /// <summary>Removes the given number of random items from the list and returns them.</summary>
    public static List<T> SelectRandom<T>(List<WeightedItem<T>> items, int count)
    {
        if (count <= 0 || count > items.Count)
            throw new ArgumentOutOfRangeException(
                nameof(count), "Count must be a positive number less than or equal to the number of items.");

        double total = 0;
        foreach (WeightedItem<T> item in items)
            total += item.Weight;

        var chosen = new List<T>(count);
        while (chosen.Count < count)
        {
            int index = ChooseIndex(items, total * Random.Shared.NextDouble());
            chosen.Add(items[index].Item);
            total -= items[index].Weight;
            items.RemoveAt(index);
        }
        return chosen;
    }

    private static int ChooseIndex<T>(List<WeightedItem<T>> items, double roll)
    {
        double cumulativeWeight = 0;
        for (int i = 0; i < items.Count; i++)
        {
            cumulativeWeight += items[i].Weight;
            if (roll <= cumulativeWeight)
                return i;
        }
        return items.Count - 1; // rounding errors can make the random value slightly larger than the sum
    }
}

/// <summary>An item and its weight for a random selection.</summary>
public class WeightedItem<T>(T item, double weight)
{
    public T Item { get; set; } = item;
    public double Weight { get; set; } = weight;
}
