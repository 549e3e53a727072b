namespace Frameward.Trials.Tests;

/// <summary>What does not count yet, with what fails. Whoever mends it takes the line out.</summary>
public static class KnownFaults
{
    /// <summary>By how the message begins: the name of the check's method, and the battle where only that one fails.</summary>
    public static readonly Dictionary<string, string> Checks = new()
    {
    };

    /// <summary>By a part of the line in the log, or of the exception that ends the battle early.</summary>
    public static readonly Dictionary<string, string> Errors = new()
    {
    };

    /// <summary>Battles that are not played yet, by their number.</summary>
    public static readonly Dictionary<int, string> Battles = new()
    {
    };

    public static bool IsKnownCheck(string fault) => Checks.Keys.Any(fault.StartsWith);

    public static bool IsKnown(string error) => Errors.Keys.Any(error.Contains);
}
