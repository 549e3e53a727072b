namespace Frameward.Game.Config.Kinds;

/// <summary>What comes with an event, in a few words for each value. Who hears an event without it waits in vain.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class EventArgumentsAttribute(params string[] values) : Attribute
{
    public string[] ArgumentNames { get; } = values;

    public override string ToString() => ArgumentNames switch
    {
        [] => "no arguments",
        [var one] => $"one argument: {one}",
        _ => $"{ArgumentNames.Length} arguments: {string.Join(", ", ArgumentNames)}",
    };
}

/// <summary>The condition becomes true on one client only. A battle with several players or with verification must not depend on it.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class ClientLocalAttribute : Attribute;
