namespace Frameward.Game.Config.Database;

/// <summary>The field exists in JSON sources only; the MessagePack form leaves it out.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class JsonOnlyAttribute : Attribute;

/// <summary>How many numbers each list in the field needs, where the length of its default does not tell.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class MinCountAttribute(int count) : Attribute
{
    public int Count { get; } = count;
}

/// <summary>
/// Values of this base class are stored with a tag that tells their class: its position in this list.
/// A class that the list lacks cannot be stored and is written as nil.
/// </summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class VariantsAttribute(params Type[] classes) : Attribute
{
    public Type[] Classes { get; } = classes;

    /// <summary>Further classes, which exist in JSON sources only.</summary>
    public Type[] JsonOnly { get; set; } = [];
}
