using System.Collections;
using System.Collections.Concurrent;
using System.ComponentModel.DataAnnotations;
using System.Reflection;
using Frameward.Game.Config.Database;

namespace Frameward.Game.Config;

/// <summary>Validates records after they are read, and replaces missing lists and nested records with their defaults.</summary>
internal static class RecordValidator
{
    private sealed record FieldRule(FieldInfo Field, bool NeedsValueCheck, bool AllowsNullItems, int MinCount, RangeAttribute? Range);

    private static readonly ConcurrentDictionary<Type, FieldRule[]> _rulesByType = new();

    /// <summary>Replaces missing lists and nested records with their defaults. Returns all other errors with their path in the record.</summary>
    public static List<(string Path, string Text)> ApplyDefaultsAndValidate(object record)
    {
        var errors = new List<(string, string)>();
        CheckRecord(record, "", errors);
        return errors;
    }

    /// <summary>Returns whether a number is small enough to be converted to fixed point.</summary>
    public static bool IsInRange(float number) => Math.Abs(number) <= 1e10f;

    private static void CheckRecord(object record, string path, List<(string, string)> errors)
    {
        foreach (var rule in _rulesByType.GetOrAdd(record.GetType(), GetFieldRules))
        {
            var (field, range) = (rule.Field, rule.Range);
            object? value = field.GetValue(record);
            if (value == null)
                field.SetValue(record, value = field.GetValue(Activator.CreateInstance(record.GetType())));
            string place = path == "" ? field.Name : $"{path}.{field.Name}";
            if (rule.NeedsValueCheck)
                CheckValue(value, rule, place, errors);
            if (range?.IsValid(value) == false)
                errors.Add((place, $"{value} is not between {range.Minimum} and {range.Maximum}"));
        }
    }

    private static void CheckValue(object? value, FieldRule rule, string path, List<(string, string)> errors)
    {
        switch (value)
        {
            case null:
                break;
            case float number:
                if (!IsInRange(number))
                    errors.Add((path, "a number of at most ten digits is expected here"));
                break;
            case float[] numbers:
                if (!numbers.All(IsInRange))
                    errors.Add((path, "numbers of at most ten digits are expected here"));
                if (numbers.Length < rule.MinCount)
                    errors.Add((path, $"{rule.MinCount} numbers are expected here, not {numbers.Length}"));
                break;
            case IDictionary entries:
                foreach (DictionaryEntry entry in entries)
                    if (entry.Value == null)
                        errors.Add(($"{path}.{entry.Key}", "the entry is empty"));
                    else
                        CheckValue(entry.Value, rule, $"{path}.{entry.Key}", errors);
                break;
            case IList items:
                for (int i = 0; i < items.Count; i++)
                    if (items[i] == null && !rule.AllowsNullItems)
                        errors.Add(($"{path}[{i}]", "the entry is empty"));
                    else
                        CheckValue(items[i], rule, $"{path}[{i}]", errors);
                break;
            default:
                CheckRecord(value, path, errors);
                break;
        }
    }

    private static FieldRule[] GetFieldRules(Type type)
    {
        object defaults = Activator.CreateInstance(type)!;
        return type.GetFields(BindingFlags.Instance | BindingFlags.Public)
            .Select(field =>
            new FieldRule(field, NeedsValueCheck(field.FieldType), AllowsNullItems(field), GetMinCount(field, defaults),
                field.GetCustomAttribute<RangeAttribute>()))
            .Where(rule => rule.NeedsValueCheck || rule.Range != null
                || (!rule.Field.FieldType.IsValueType && rule.Field.FieldType != typeof(string)))
            .ToArray();
    }

    private static int GetMinCount(FieldInfo field, object defaults) =>
        field.GetCustomAttribute<MinCountAttribute>()?.Count ?? (field.GetValue(defaults) as float[])?.Length ?? 0;

    private static bool AllowsNullItems(FieldInfo field)
    {
        var list = new NullabilityInfoContext().Create(field);
        return (list.ElementType ?? list.GenericTypeArguments.LastOrDefault())?.ReadState == NullabilityState.Nullable;
    }

    private static bool NeedsValueCheck(Type type)
    {
        if (type.IsArray)
            return NeedsValueCheck(type.GetElementType()!);
        if (type.IsGenericType)
            return NeedsValueCheck(type.GetGenericArguments()[^1]);
        return type == typeof(float) || (type.IsClass && type != typeof(string));
    }
}
