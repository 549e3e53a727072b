namespace Frameward.Trials.Tests;

/// <summary>What does not count yet, with what fails. Whoever mends it takes the line out.</summary>
public static class KnownFaults
{
    /// <summary>By how the message begins: the name of the check's method, and the battle where only that one fails.</summary>
    public static readonly Dictionary<string, string> Checks = new()
    {
        ["CastsFromEachButton"] = "A button whose cast was cut short, or whose follow-up was closed early, does nothing until the hero's death.",
        ["ComesToRest"] = "Who loses the ability to move while running stays in Run or Walk.",
        ["RunsBothWays"] = "The same.",
        ["HasItsOwnSize"] = "A scale outlasts its cast when the timeline ends, loops or is cut before the element's end frame.",
        ["IsVisible"] = "A hidden caster stays hidden in the same cases.",
        ["StandsOnTheGround"] = "Gravity stays off in the same cases.",
        ["HasAllAbilities"] = "An ability stays off in the same cases.",
        ["HasTheAttributesOfItsBirth: battle 108,"] = "Magical defence ends a point or two lower than it began. Not yet looked into.",
        ["HasTheSkillsOfItsBirth"] = "Random effects raise a skill's level anew with each rebirth.",
    };

    /// <summary>By a part of the line in the log, or of the exception that ends the battle early.</summary>
    public static readonly Dictionary<string, string> Errors = new()
    {
        ["skill is null!"] = "A timeline plays on without its skill, when that ends in the step in which it begins.",
        ["A room holds no more than"] = "Suction fields that are over stay in the room's index.",
    };

    /// <summary>Battles that are not played yet, by their number.</summary>
    public static readonly Dictionary<int, string> Battles = new()
    {
        [123] = "Suction fields breed until the room is full, which takes more than a minute. Not yet looked into.",
    };

    public static bool IsKnown(string error) => Errors.Keys.Any(error.Contains);
}
