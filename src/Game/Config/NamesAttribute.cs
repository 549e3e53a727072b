namespace Frameward.Game.Config;

/// <summary>
/// What the value of a field or of a parameter for scripts, or each of its entries, names: the key of a table's row, a value of an enumeration, a text, or a file below
/// a folder. The packer looks whether it is there. Of several attributes one has to fit. 0, -1 and an empty text name nothing.
/// </summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Parameter, AllowMultiple = true)]
public sealed class NamesAttribute(Type kind, string folder = "") : Attribute
{
    /// <summary>The record class of a table, an enumeration, <see cref="LanguageConfig"/> or a kind of asset.</summary>
    public Type Kind { get; } = kind;

    /// <summary>What stands before the name. A field of the same record in braces stands for its value, as in "Animation/{aniClipPath}".</summary>
    public string Folder { get; } = folder;

    /// <summary>Only records of this class name it, where they share the field with others.</summary>
    public Type? In { get; init; }
}

/// <summary>Without this value the record is of no use.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class NeededAttribute : Attribute;

/// <summary>A family of clips that moves a unit: it has every clip that a <see cref="CommonClipAttribute"/> stands for.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class ClipFamilyAttribute : Attribute
{
    /// <summary>The value is only the end of its name: what stands before it may differ.</summary>
    public bool IsEnding { get; init; }
}

/// <summary>Names clips that battles ask of every unit.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class CommonClipAttribute : Attribute
{
    /// <summary>A unit does it for as long as it likes.</summary>
    public bool IsRepeated { get; init; }
}

/// <summary>The rows of the table count on without a gap: this is one more than the other field of the row before, or than its own.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class CountsOnAttribute(string? from = null) : Attribute
{
    public string? From { get; } = from;
}

/// <summary>Of several records in a list one is drawn, and this tells how often it is this one.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class WeightAttribute : Attribute;
