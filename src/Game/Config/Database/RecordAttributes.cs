namespace Frameward.Game.Config.Database;

/// <summary>Marks a field that only exists in JSON files and is not stored as MessagePack.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class JsonOnlyAttribute : Attribute;

/// <summary>Sets the minimum length of a numeric array field. Without this attribute, float arrays must be at least as long as their initial value.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class MinCountAttribute(int count) : Attribute
{
    public int Count { get; } = count;
}

/// <summary>
/// Lists the classes that can be stored in fields of this type. MessagePack data identifies a class by its index in this list. Values of other classes are
/// stored as nil.
/// </summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class KnownTypesAttribute(params Type[] classes) : Attribute
{
    public Type[] Classes { get; } = classes;

    /// <summary>The derived classes that can be used in JSON files, but not in MessagePack data.</summary>
    public Type[] JsonOnlyClasses { get; set; } = [];
}
