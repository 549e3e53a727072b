using System.Reflection;

namespace Frameward.Game.Config;

/// <summary>The base class for rules that check content files. A rule can depend on another field of the same record.</summary>
public abstract class ConditionalRuleAttribute : Attribute
{
    /// <summary>If set, the rule applies only to records of this class. Needed for fields that are declared in a base class.</summary>
    public Type? WhenRecordType { get; init; }

    /// <summary>The name of another field. If set, the rule applies only when that field has the value <see cref="WhenValue"/>.</summary>
    public string? WhenField { get; init; }

    /// <summary>The required value of <see cref="WhenField"/>. If null, any value except the default matches.</summary>
    public object? WhenValue { get; init; }
}

/// <summary>Declares what a field or parameter refers to, such as a table row, an enum member or a file.</summary>
/// <remarks>
/// The content checker warns if the target does not exist. The values 0, -1 and "" mean that there is no reference. If a field has several of these attributes,
/// only one of the targets has to exist.
/// </remarks>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Parameter, AllowMultiple = true)]
public sealed class RefersToAttribute(Type targetType, string folder = "") : ConditionalRuleAttribute
{
    /// <summary>The type that the value refers to, such as SkillConfig for the id of a skill.</summary>
    public Type TargetType { get; } = targetType;

    /// <summary>The folder of the target file. A field name in braces is replaced by the value of that field, as in "Animation/{aniClipPath}".</summary>
    public string Folder { get; } = folder;

    /// <summary>Whether the value must be the base id of a skill (initialId), which all levels of the skill share.</summary>
    public bool IsBaseSkillId { get; init; }
}

/// <summary>Marks an enum value that has no effect. The content checker warns about it.</summary>
/// <param name="reason">The text that follows the name of the value in warnings.</param>
[AttributeUsage(AttributeTargets.Field)]
public sealed class NoEffectAttribute(string reason = "has no effect") : Attribute
{
    public string Reason { get; } = reason;

    /// <summary>Returns a warning if the given enum value has no effect, otherwise null. The value can be a name or a number.</summary>
    internal static string? FindWarning(Type enumeration, string value) => Enum.TryParse(enumeration, value, ignoreCase: true, out object? one)
        && enumeration.GetField($"{one}")?.GetCustomAttribute<NoEffectAttribute>() is { } mark ? $"{one} {mark.Reason}" : null;
}

/// <summary>Marks a field that has an effect only if another field is set or has a certain value.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class RequiresFieldAttribute : ConditionalRuleAttribute
{
    public RequiresFieldAttribute(string field, object? value = null) => (WhenField, WhenValue) = (field, value);
}

/// <summary>Requires a value to be at most the value of another field. There is no limit if the other field is 0.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class AtMostAttribute(string field) : Attribute
{
    public string LimitField { get; } = field;
}

/// <summary>Requires the entries of a list to be in ascending order of the given field.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class AscendingAttribute(string field) : Attribute
{
    public string SortField { get; } = field;
}

/// <summary>Marks a frame number that must be within the frame range of its timeline element.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class FrameNumberAttribute : Attribute;

/// <summary>Marks a required field. The content checker warns if it has no value.</summary>
[AttributeUsage(AttributeTargets.Field, AllowMultiple = true)]
public sealed class RequiredValueAttribute : ConditionalRuleAttribute
{
    /// <summary>Whether an explicit 0 in the source file is valid. If false, 0 is treated as a missing value.</summary>
    public bool AllowZero { get; init; }
}

/// <summary>
/// Marks a field that names the set of animation clips for a unit. The set must contain all clips that are marked with <see cref="RequiredClipAttribute"/>.
/// </summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class ClipSetAttribute : Attribute
{
    /// <summary>Whether the field contains only the suffix of an animation folder name instead of the full name.</summary>
    public bool IsSuffix { get; init; }
}

/// <summary>Marks a field that contains the names of animation clips that every unit needs in battle.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class RequiredClipAttribute : Attribute;

/// <summary>
/// Requires the value to be one more than in the previous row. For ranges, the value must be one more than the <c>endField</c> of the previous row.
/// </summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class ConsecutiveAttribute(string? endField = null) : Attribute
{
    public string? RangeEndField { get; } = endField;
}

/// <summary>Marks the field that contains the weight of a list entry for random selection.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class RandomWeightAttribute : Attribute;
