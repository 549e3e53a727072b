namespace Frameward.Game.Config.Kinds;

/// <summary>Describes the arguments of an event. Events that the game never raises do not have this attribute.</summary>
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
/// Marks a condition that only one client can detect, such as the end of a tutorial step. Must not be used in multiplayer or server-verified battles, because
/// it would cause a desync.
/// </summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class ClientLocalAttribute : Attribute;
