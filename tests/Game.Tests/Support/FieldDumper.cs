using System.Collections;
using System.Reflection;
using System.Text.RegularExpressions;

namespace Frameward.Game.Tests.Support;

/// <summary>Dumps all fields of a unit and of the objects that it owns. A dump maps the path of each field to its value.</summary>
public static partial class FieldDumper
{
    private const BindingFlags DeclaredFieldFlags = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    public static Dictionary<string, string> DumpFields(BattleUnit unit)
    {
        var dump = new Dictionary<string, string>();
        var seen = new HashSet<object>(ReferenceEqualityComparer.Instance) { unit };
        AddFields(unit, "");
        return dump;

        void AddFields(object owner, string path)
        {
            for (var type = owner.GetType(); type != null && type != typeof(object); type = type.BaseType)
                foreach (var field in type.GetFields(DeclaredFieldFlags))
                    Add(field.GetValue(owner), $"{path}{GetFieldName(field)}");
        }

        void Add(object? value, string path)
        {
            if (value is IEnumerable items and not string)
            {
                int count = 0;
                foreach (object? item in items)
                    Add(item, $"{path}[{count++}]");
                dump[path] = $"{count} entries";
            }
            else if (value == null || IsLeafType(value.GetType()) || !seen.Add(value))
            {
                dump[path] = FormatValue(value);
            }
            else
            {
                AddFields(value, path + ".");
            }
        }
    }

    /// <summary>Returns the differences between two dumps, in the form "path: before -&gt; after".</summary>
    public static List<string> FindDifferences(Dictionary<string, string> before, Dictionary<string, string> after) =>
        [.. before.Keys.Union(after.Keys).Where(path => before.GetValueOrDefault(path) != after.GetValueOrDefault(path))
            .Select(path => $"{path}: {before.GetValueOrDefault(path, "absent")} -> {after.GetValueOrDefault(path, "absent")}")];

    /// <summary>Returns whether values of this type are dumped as a single value instead of field by field.</summary>
    private static bool IsLeafType(Type type) => type.IsPrimitive || type.IsEnum || type == typeof(string)
        || type.Assembly != typeof(BattleUnit).Assembly && !(type.IsValueType && type.IsGenericType)
        || typeof(Delegate).IsAssignableFrom(type) || typeof(BattleEntity).IsAssignableFrom(type) || type == typeof(BattleScene)
        || type == typeof(LuaRuntime) || type == typeof(SkillActionData)
        || type.Namespace!.StartsWith("Frameward.Game.Config", StringComparison.Ordinal) || type.Namespace.Contains("Files");

    private static string FormatValue(object? value) => value switch
    {
        null => "null",
        BattleEntity entity => $"{entity.GetType().Name} {entity.EntityIndex}",
        ValueType or string => GeneratedIdPattern.Replace(value.ToString()!, "#"),
        _ => value.GetType().GetField("id")?.GetValue(value) is { } id ? $"{value.GetType().Name} {id}" : value.GetType().Name,
    };

    /// <summary>Matches generated ids, which are different in each dump.</summary>
    [GeneratedRegex(@"-21474\d{5}")]
    private static partial Regex GeneratedIdPattern { get; }

    private static string GetFieldName(FieldInfo field) => field.Name is ['<', .. var rest] ? rest[..rest.IndexOf('>')] : field.Name;
}
