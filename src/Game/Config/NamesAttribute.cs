using System.Reflection;

namespace Frameward.Game.Config;

/// <summary>Says something of a field that may hold only while another field of the record has a value.</summary>
public abstract class CaseAttribute : Attribute
{
    /// <summary>Only in records of this class, where they share the field with others.</summary>
    public Type? In { get; init; }

    /// <summary>The other field, if there is one.</summary>
    public string? By { get; init; }

    /// <summary>Its value; null stands for any but the default.</summary>
    public object? Is { get; init; }
}

/// <summary>
/// What the value of a field or of a parameter for scripts and trees, or each of its entries, names: the key of a table's row, a value of an enumeration, a text, or a file below
/// a folder. The packer looks whether it is there. Of several attributes one has to fit; where the case of one holds, only that counts.
/// 0, -1 and an empty text name nothing. A value of an enumeration has it for what is named beside it.
/// </summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Parameter, AllowMultiple = true)]
public sealed class NamesAttribute(Type kind, string folder = "") : CaseAttribute
{
    /// <summary>The record class of a table, an enumeration, <see cref="LanguageConfig"/> or a kind of asset.</summary>
    public Type Kind { get; } = kind;

    /// <summary>What stands before the name. A field of the same record in braces stands for its value, as in "Animation/{aniClipPath}".</summary>
    public string Folder { get; } = folder;

    /// <summary>Of a skill, the row that all its levels share: the game looks for no other here.</summary>
    public bool IsInitial { get; init; }
}

/// <summary>Nothing comes of this value of an enumeration. The reference says so, and the packer where content names it.</summary>
/// <param name="why">The end of a sentence that begins with the value.</param>
[AttributeUsage(AttributeTargets.Field)]
public sealed class InVainAttribute(string why = "has no effect") : Attribute
{
    public string Why { get; } = why;

    /// <summary>What to tell of a value, by its name or number; null when it leads somewhere.</summary>
    internal static string? Of(Type enumeration, string value) => Enum.TryParse(enumeration, value, ignoreCase: true, out object? one)
        && enumeration.GetField($"{one}")?.GetCustomAttribute<InVainAttribute>() is { } mark ? $"{one} {mark.Why}" : null;
}

/// <summary>The value counts only while that other field is set, or has that value.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class OnlyWithAttribute : CaseAttribute
{
    public OnlyWithAttribute(string field, object? value = null) => (By, Is) = (field, value);
}

/// <summary>The value is no larger than that of another field, unless that one is 0.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class AtMostAttribute(string field) : Attribute
{
    public string Field { get; } = field;
}

/// <summary>The entries stand in the order of this field of theirs, the smallest first.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class AscendingAttribute(string field) : Attribute
{
    public string Field { get; } = field;
}

/// <summary>The value is a frame of the timeline, among those of the element that it stands in.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class FrameAttribute : Attribute;

/// <summary>Without this value the record is of no use.</summary>
[AttributeUsage(AttributeTargets.Field, AllowMultiple = true)]
public sealed class NeededAttribute : CaseAttribute;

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
