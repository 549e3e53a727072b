namespace Frameward.Game.Config.Database;

/// <summary>The field exists only in JSON files and is not stored as MessagePack.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class JsonOnlyAttribute : Attribute;

/// <summary>The minimum number of values in each list of the field. Needed only where it differs from the length of the default value.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class MinCountAttribute(int count) : Attribute
{
    public int Count { get; } = count;
}

/// <summary>
/// Stores values of this base class with a tag that identifies their class by its index in this list. Classes that are not in the list are stored as
/// nil.
/// </summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class VariantsAttribute(params Type[] classes) : Attribute
{
    public Type[] Classes { get; } = classes;

    /// <summary>Derived classes that exist only in JSON files.</summary>
    public Type[] JsonOnly { get; set; } = [];
}
