namespace Frameward.Game.Config.Kinds;

/// <summary>Describes the arguments of an event. Events without this attribute are never raised.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class EventArgumentsAttribute(params string[] argumentNames) : Attribute
{
    public string[] ArgumentNames { get; } = argumentNames;

    public override string ToString() => ArgumentNames switch
    {
        [] => "no arguments",
        [var one] => $"one argument: {one}",
        _ => $"{ArgumentNames.Length} arguments: {string.Join(", ", ArgumentNames)}",
    };
}

/// <summary>Marks a condition that becomes true on only one client. Battles with several players or with verification must not use it.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class ClientLocalAttribute : Attribute;
