namespace Frameward.Engine;

/// <summary>Where a number is so far from any sense that it must be in another unit.</summary>
public static class Units
{
    /// <summary>Less than a frame. What somebody gives in seconds is mostly below.</summary>
    public const int ShortestMs = 10;

    public const int MostSeconds = 600;

    public static string Ms(double value) => $"ms belong here: {value:0.###} is over at once, {value * 1000:0} would be {value:0.###} s";
}
