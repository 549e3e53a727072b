namespace Frameward.Game.Config.Kinds;

/// <summary>What comes with an event, in a few words for each value. Who hears an event without it waits in vain.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class TellsAttribute(params string[] values) : Attribute
{
    public string[] Values { get; } = values;

    public override string ToString() => Values switch
    {
        [] => "no arguments",
        [var one] => $"one argument: {one}",
        _ => $"{Values.Length} arguments: {string.Join(", ", Values)}",
    };
}

/// <summary>One client has it or does it alone: no battle may depend on it that others play along, play again or verify.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Method)]
public sealed class OfOneClientAttribute : Attribute;

/// <summary>The text is the word for an event, which others wait for by the same word.</summary>
[AttributeUsage(AttributeTargets.Parameter)]
public sealed class SendsAttribute(string to) : Attribute
{
    public const string Levels = "level that waits for", Trees = "tree that waits for";

    public string To { get; } = to;
}
