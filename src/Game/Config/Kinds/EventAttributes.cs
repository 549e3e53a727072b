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

/// <summary>
/// Marks a condition that only one client can detect, such as the end of a tutorial step. Battles with several human players or server verification must not
/// use it, because their results would differ.
/// </summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class ClientLocalAttribute : Attribute;
