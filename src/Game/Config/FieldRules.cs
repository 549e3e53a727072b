using System.Reflection;

namespace Frameward.Game.Config;

/// <summary>The base class for content rules that can depend on another field of the same record.</summary>
public abstract class ConditionalRuleAttribute : Attribute
{
    /// <summary>If set, the rule applies only to records of this class. Used for fields of a common base class.</summary>
    public Type? WhenRecord { get; init; }

    /// <summary>If set, the rule applies only when this other field has the value <see cref="WhenValue"/>.</summary>
    public string? WhenField { get; init; }

    /// <summary>The value that <see cref="WhenField"/> must have. If null, any value except the default matches.</summary>
    public object? WhenValue { get; init; }
}

/// <summary>
/// Defines what a field or parameter refers to: a table row by key, an enumeration value, a text, or a file in a folder. For lists, the rule applies to
/// each entry. The content checker warns if the target does not exist. With several attributes, one target must exist. If the condition of an attribute
/// is met, only that attribute counts. The values 0, -1 and "" refer to nothing. On an enumeration value, the attribute describes the number that is
/// stored next to it.
/// </summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Parameter, AllowMultiple = true)]
public sealed class RefersToAttribute(Type kind, string folder = "") : ConditionalRuleAttribute
{
    /// <summary>The record class of a table, an enumeration, <see cref="LanguageConfig"/>, or an asset type.</summary>
    public Type TargetType { get; } = kind;

    /// <summary>The folder of the target file. A field name in braces is replaced by the value of that field, as in "Animation/{aniClipPath}".</summary>
    public string Folder { get; } = folder;

    /// <summary>Whether the value must be the initialId of a skill, which is shared by all levels of that skill.</summary>
    public bool IsInitialSkill { get; init; }
}

/// <summary>Marks an enumeration value that has no effect. The content checker warns if content uses it, and the reference mentions it.</summary>
/// <param name="why">The reason as the end of a sentence that starts with the name of the value.</param>
[AttributeUsage(AttributeTargets.Field)]
public sealed class NoEffectAttribute(string why = "has no effect") : Attribute
{
    public string Reason { get; } = why;

    /// <summary>Returns a warning if the value, given by name or number, has no effect. Otherwise returns null.</summary>
    internal static string? FindWarning(Type enumeration, string value) => Enum.TryParse(enumeration, value, ignoreCase: true, out object? one)
        && enumeration.GetField($"{one}")?.GetCustomAttribute<NoEffectAttribute>() is { } mark ? $"{one} {mark.Reason}" : null;
}

/// <summary>The field has an effect only if another field is set or has a certain value.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class RequiresFieldAttribute : ConditionalRuleAttribute
{
    public RequiresFieldAttribute(string field, object? value = null) => (WhenField, WhenValue) = (field, value);
}

/// <summary>The value must not exceed the value of another field, unless that value is 0.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class AtMostAttribute(string field) : Attribute
{
    public string Field { get; } = field;
}

/// <summary>The list entries must be sorted by the given field in ascending order.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class AscendingAttribute(string field) : Attribute
{
    public string Field { get; } = field;
}

/// <summary>The value is a frame number that must be within the frame range of its timeline element.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class FrameAttribute : Attribute;

/// <summary>The record has no effect unless this field is set.</summary>
[AttributeUsage(AttributeTargets.Field, AllowMultiple = true)]
public sealed class RequiredValueAttribute : ConditionalRuleAttribute
{
    /// <summary>Whether the source can explicitly set the field to 0.</summary>
    public bool AllowsZero { get; init; }
}

/// <summary>The value is the clip family of a unit. The family must contain all clips that fields with <see cref="CommonClipAttribute"/> refer to.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class ClipFamilyAttribute : Attribute
{
    /// <summary>Whether the value is only the end of the family name.</summary>
    public bool IsSuffix { get; init; }
}

/// <summary>The value names clips that battles play on every unit.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class CommonClipAttribute : Attribute;

/// <summary>
/// Table rows must continue each other without a gap. The value must be one more than the value of the same field, or of another given field, in the
/// previous row.
/// </summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class ConsecutiveAttribute(string? from = null) : Attribute
{
    public string? EndField { get; } = from;
}

/// <summary>The weight with which the record is randomly chosen from its list.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class WeightAttribute : Attribute;
