namespace Frameward.Numbers;

public static partial class WeightedRandom
{
}

public partial class WeightedItem<T>
{
}
