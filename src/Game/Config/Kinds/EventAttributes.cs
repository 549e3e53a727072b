namespace Frameward.Game.Config.Kinds;

/// <summary>Describes the arguments of an event, in a few words each. Events without this attribute are never sent.</summary>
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

/// <summary>The condition becomes true on a single client only. Battles with several players or with verification must not use it.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class ClientLocalAttribute : Attribute;
