using System.Reflection;

namespace Frameward.Game.Config;

/// <summary>An attribute that can depend on another field of the same record.</summary>
public abstract class ConditionalRuleAttribute : Attribute
{
    /// <summary>The attribute holds only in records of this class, for a field that several classes share.</summary>
    public Type? WhenRecord { get; init; }

    /// <summary>The other field, if the attribute depends on one.</summary>
    public string? WhenField { get; init; }

    /// <summary>The required value of the other field. Null stands for any value but the default.</summary>
    public object? WhenValue { get; init; }
}

/// <summary>
/// What the value of a field or parameter, or each of its entries, refers to: a table row by its key, a value of an enumeration, a text, or a file in a folder.
/// The content checker warns if it does not exist. Of several attributes one has to fit; if the case of one holds, only that one counts.
/// 0, -1 and an empty string refer to nothing. On a value of an enumeration, the attribute describes the number beside it.
/// </summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Parameter, AllowMultiple = true)]
public sealed class RefersToAttribute(Type kind, string folder = "") : ConditionalRuleAttribute
{
    /// <summary>The record class of a table, an enumeration, <see cref="LanguageConfig"/> or a type of asset.</summary>
    public Type TargetType { get; } = kind;

    /// <summary>The folder of the file. A field of the same record in braces stands for its value, as in "Animation/{aniClipPath}".</summary>
    public string Folder { get; } = folder;

    /// <summary>The value must be the initialId of a skill, which all its levels share.</summary>
    public bool IsInitialSkill { get; init; }
}

/// <summary>This value of an enumeration has no effect. The reference says so, and the content checker warns where content uses it.</summary>
/// <param name="why">The end of a sentence that begins with the value.</param>
[AttributeUsage(AttributeTargets.Field)]
public sealed class NoEffectAttribute(string why = "has no effect") : Attribute
{
    public string Reason { get; } = why;

    /// <summary>Returns the warning for a value, given by name or number, or null if the value has an effect.</summary>
    internal static string? FindWarning(Type enumeration, string value) => Enum.TryParse(enumeration, value, ignoreCase: true, out object? one)
        && enumeration.GetField($"{one}")?.GetCustomAttribute<NoEffectAttribute>() is { } mark ? $"{one} {mark.Reason}" : null;
}

/// <summary>The field has an effect only while another field is set, or has a certain value.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class RequiresFieldAttribute : ConditionalRuleAttribute
{
    public RequiresFieldAttribute(string field, object? value = null) => (WhenField, WhenValue) = (field, value);
}

/// <summary>The value must not be greater than that of another field, unless that is 0.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class AtMostAttribute(string field) : Attribute
{
    public string Field { get; } = field;
}

/// <summary>The entries must be in ascending order of one of their fields.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class AscendingAttribute(string field) : Attribute
{
    public string Field { get; } = field;
}

/// <summary>The value is a frame of the timeline, within the frames of its element.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class FrameAttribute : Attribute;

/// <summary>The record has no effect without this value.</summary>
[AttributeUsage(AttributeTargets.Field, AllowMultiple = true)]
public sealed class RequiredValueAttribute : ConditionalRuleAttribute
{
    /// <summary>A source may set the field to 0 on purpose, but must not leave it out.</summary>
    public bool AllowsZero { get; init; }
}

/// <summary>
/// The value is a family of clips that moves a unit. The family must have every clip that a field with <see cref="CommonClipAttribute"/> names.
/// </summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class ClipFamilyAttribute : Attribute
{
    /// <summary>The value is only the end of the name of the family.</summary>
    public bool IsSuffix { get; init; }
}

/// <summary>The value names clips that battles play on every unit.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class CommonClipAttribute : Attribute;

/// <summary>The rows of the table continue each other: the value must be one more than that of the previous row, or than another field of that row.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class ConsecutiveAttribute(string? from = null) : Attribute
{
    public string? EndField { get; } = from;
}

/// <summary>The weight of the record when one of several in a list is chosen at random.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class WeightAttribute : Attribute;
