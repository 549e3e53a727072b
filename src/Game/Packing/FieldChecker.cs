using System.Collections;
using System.Reflection;
using Frameward.Game.Config;
using Frameward.Game.Config.Database;
using Frameward.Game.Shell.Resources;

namespace Frameward.Game.Packing;

/// <summary>Holds a record, and all records in it, to what the attributes of its fields say.</summary>
internal sealed class FieldChecker
{
    private sealed record Member(FieldInfo Field, NamesAttribute[] Names, bool IsNeeded, ClipFamilyAttribute? Family, int Least, UnitAttribute? Unit, bool HasRecords);

    public const string Unweighted = "one of these is drawn by weight: without any it never comes";

    private readonly ContentIndex _content;
    private readonly List<string> _commonClips;
    private readonly Dictionary<Type, Member[]> _members = [];
    private readonly Dictionary<Type, FieldInfo?> _weights = [];

    public FieldChecker(ContentIndex content, BattleGlobalConfig? constants)
    {
        _content = content;
        _commonClips =
        [
            .. from field in typeof(BattleGlobalConfig).GetFields()
               where constants != null && field.IsDefined(typeof(CommonClipAttribute))
               from clip in field.GetValue(constants) is string one ? [one] : field.GetValue(constants) as string[] ?? []
               where clip != ""
               select clip,
        ];
    }

    public List<(string Path, string Text)> Check(object record)
    {
        var faults = new List<(string, string)>();
        Check(record, "", faults);
        return faults;
    }

    private void Check(object record, string path, List<(string Path, string Text)> faults)
    {
        if (!_members.TryGetValue(record.GetType(), out var members))
            _members.Add(record.GetType(), members = Members(record.GetType()));
        foreach (var member in members)
        {
            object? value = member.Field.GetValue(record);
            string place = path == "" ? member.Field.Name : $"{path}.{member.Field.Name}";
            if (member.IsNeeded && value is null or "" or 0 or 0f or ICollection { Count: 0 })
                faults.Add((place, "without a value here it does nothing"));
            else if (value is Array numbers && numbers.Length < member.Least)
                faults.Add((place, $"{member.Least} numbers belong here, not {numbers.Length}"));
            else if (value != null)
                CheckValue(record, member, value, place, faults);
        }
    }

    private void CheckValue(object record, Member member, object value, string path, List<(string Path, string Text)> faults)
    {
        if (value is IDictionary entries)
        {
            foreach (DictionaryEntry entry in entries)
                if (entry.Value != null)
                    CheckValue(record, member, entry.Value, $"{path}.{entry.Key}", faults);
        }
        else if (value is IList items)
        {
            for (int i = 0; i < items.Count; i++)
                if (items[i] is { } item)
                    CheckValue(record, member, item, $"{path}[{i}]", faults);
            if (member.HasRecords && items.Count > 1)
                CheckWeights(items, path, faults);
        }
        else if (member.HasRecords)
            Check(value, path, faults);
        else if (member.Family != null)
            CheckFamily((string)value, member.Family, path, faults);
        else if (value is int number && member.Unit?.Fault(number) is { } fault)
            faults.Add((path, fault));
        else if (member.Names.Length > 0 && Miss(record, member.Names, value.ToString()!) is { } text)
            faults.Add((path, text));
    }

    private void CheckWeights(IList items, string path, List<(string Path, string Text)> faults)
    {
        if (items[0]?.GetType() is not { } type)
            return;
        if (!_weights.TryGetValue(type, out var field))
            _weights.Add(type, field = Array.Find(type.GetFields(), one => one.IsDefined(typeof(WeightAttribute))));
        if (field == null)
            return;
        var weights = items.Cast<object>().Select(item => (int)field.GetValue(item)!).ToList();
        int only = weights.TrueForAll(weight => weight <= 0) ? 0 : -1; // then the first is taken
        for (int i = 0; i < weights.Count; i++)
            if (weights[i] <= 0 && i != only)
                faults.Add(($"{path}[{i}].{field.Name}", Unweighted));
    }

    /// <summary>What is wrong with a name; null when one of the kinds that it can be of has it, or it names nothing.</summary>
    private string? Miss(object record, NamesAttribute[] names, string name)
    {
        string? text = null;
        foreach (var one in names)
        {
            if (one.In?.IsInstanceOfType(record) == false)
                continue;
            if (PathOf(record, one, name) is not { } path || _content.Miss(path, one.Kind) is not { } missing)
                return null;
            text ??= missing;
        }
        return text;
    }

    /// <summary>The full name; null when the value names nothing, or something in a family of clips that is named as missing already.</summary>
    private string? PathOf(object record, NamesAttribute names, string name)
    {
        int open = names.Folder.IndexOf('{');
        if (name == "" || open < 0 && name is "0" or "-1")
            return null;
        if (names.Kind.IsEnum)
            return name.Split(':')[0]; // a value may follow
        string folder = names.Folder;
        if (open >= 0)
        {
            int close = folder.IndexOf('}');
            var field = record.GetType().GetField(folder[(open + 1)..close])!;
            string owner = field.GetValue(record)?.ToString() ?? "";
            if (owner == "0" || field.IsDefined(typeof(ClipFamilyAttribute)) && _content.Miss(owner, ContentIndex.ClipFamily) != null)
                return null;
            if (owner == "" && folder[..open].EndsWith('/'))
                owner = ContentIndex.AnyFolder; // the game chooses it
            folder = folder[..open] + owner + folder[(close + 1)..];
        }
        return folder == "" ? name : $"{folder}/{name}".Replace('\\', '/');
    }

    private void CheckFamily(string family, ClipFamilyAttribute kind, string path, List<(string Path, string Text)> faults)
    {
        if (_content.Miss(family, ContentIndex.ClipFamily, kind.IsEnding) is { } text)
            faults.Add((path, text));
        else if (!kind.IsEnding && _commonClips.FindAll(clip => _content.Miss($"{ResourceDefine.ANI}/{family}/{clip}", typeof(Clip)) != null) is { Count: > 0 } missing)
            faults.Add((path, $"the clips {family} lack {string.Join(", ", missing)}, which every unit needs"));
    }

    private static Member[] Members(Type type) =>
    [
        .. type.GetFields(BindingFlags.Instance | BindingFlags.Public)
            .Select(field => new Member(field, [.. field.GetCustomAttributes<NamesAttribute>()], field.IsDefined(typeof(NeededAttribute)),
                field.GetCustomAttribute<ClipFamilyAttribute>(), field.GetCustomAttribute<LeastNumbersAttribute>()?.Count ?? 0, field.GetCustomAttribute<UnitAttribute>(), HasRecords(field.FieldType)))
            .Where(member => member.Names.Length > 0 || member.IsNeeded || member.Family != null || member.Least > 0 || member.Unit != null || member.HasRecords),
    ];

    private static bool HasRecords(Type type)
    {
        if (type.IsArray)
            return HasRecords(type.GetElementType()!);
        if (type.IsGenericType)
            return HasRecords(type.GetGenericArguments()[^1]);
        return type.IsClass && type != typeof(string);
    }
}
