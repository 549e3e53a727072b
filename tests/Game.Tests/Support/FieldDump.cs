using System.Collections;
using System.Reflection;
using System.Text.RegularExpressions;

namespace Frameward.Game.Tests.Support;

/// <summary>All fields of a unit and of everything that belongs to it alone, as text by path, to hold two moments of it against each other.</summary>
public static partial class FieldDump
{
    private const BindingFlags Own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    public static Dictionary<string, string> Of(BattleUnit unit)
    {
        var dump = new Dictionary<string, string>();
        var seen = new HashSet<object>(ReferenceEqualityComparer.Instance) { unit };
        AddFields(unit, "");
        return dump;

        void AddFields(object owner, string path)
        {
            for (var type = owner.GetType(); type != null && type != typeof(object); type = type.BaseType)
                foreach (var field in type.GetFields(Own))
                    Add(field.GetValue(owner), $"{path}{NameOf(field)}");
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
            else if (value == null || IsPlain(value.GetType()) || !seen.Add(value))
            {
                dump[path] = Show(value);
            }
            else
            {
                AddFields(value, path + ".");
            }
        }
    }

    /// <summary>What differs, as "path: was -> is".</summary>
    public static List<string> Compare(Dictionary<string, string> was, Dictionary<string, string> now) =>
        [.. was.Keys.Union(now.Keys).Where(path => was.GetValueOrDefault(path) != now.GetValueOrDefault(path))
            .Select(path => $"{path}: {was.GetValueOrDefault(path, "absent")} -> {now.GetValueOrDefault(path, "absent")}")];

    /// <summary>A unit only has its battle, its content and its looks on loan. Pairs, such as the entries of a map, are looked into.</summary>
    private static bool IsPlain(Type type) => type.IsPrimitive || type.IsEnum || type == typeof(string)
        || type.Assembly != typeof(BattleUnit).Assembly && !(type.IsValueType && type.IsGenericType)
        || typeof(Delegate).IsAssignableFrom(type) || typeof(BattleEntity).IsAssignableFrom(type) || type == typeof(BattleScene)
        || type == typeof(LuaRuntime) || type == typeof(SkillActionData)
        || type.Namespace!.StartsWith("Frameward.Game.Config", StringComparison.Ordinal) || type.Namespace.Contains("Files");

    private static string Show(object? value) => value switch
    {
        null => "null",
        BattleEntity entity => $"{entity.GetType().Name} {entity.EntityIndex}",
        ValueType or string => Handle.Replace(value.ToString()!, "#"),
        _ => value.GetType().GetField("id")?.GetValue(value) is { } id ? $"{value.GetType().Name} {id}" : value.GetType().Name,
    };

    /// <summary>Buffs, scripts and the like are known by numbers that are drawn from counters.</summary>
    [GeneratedRegex(@"-21474\d{5}")]
    private static partial Regex Handle { get; }

    private static string NameOf(FieldInfo field) => field.Name is ['<', .. var rest] ? rest[..rest.IndexOf('>')] : field.Name;
}
