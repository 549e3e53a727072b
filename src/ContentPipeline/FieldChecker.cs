using System.Collections;
using System.Reflection;
using Frameward.Game.Config;
using Frameward.Game.Config.Database;
using Frameward.Game.Shell.Resources;

namespace Frameward.ContentPipeline;

/// <summary>Checks the fields of a record, and of all records inside it, against the attributes of its class.</summary>
internal sealed class FieldChecker
{
    private readonly ContentIndex _content;
    private readonly string[] _commonClips;
    private readonly Dictionary<Type, TextField[]> _fields = [];

    public FieldChecker(ContentIndex content, BattleGlobalConfig? constants)
    {
        _content = content;
        _commonClips =
        [
            .. (from field in typeof(BattleGlobalConfig).GetFields()
                where constants != null && field.IsDefined(typeof(CommonClipAttribute))
                from clip in field.GetValue(constants) is string one ? [one] : field.GetValue(constants) as string[] ?? []
                where clip != ""
                select clip).Distinct(),
        ];
    }

    /// <param name="Default">The value in a record whose file does not mention the field.</param>
    private sealed record TextField(FieldInfo Info, Attribute[] Attributes, object? Default)
    {
        public NamesAttribute[] Names { get; } = [.. Attributes.OfType<NamesAttribute>()];
        public NeededAttribute[] Needed { get; } = [.. Attributes.OfType<NeededAttribute>()];
        public OnlyWithAttribute? OnlyWith { get; } = Attributes.OfType<OnlyWithAttribute>().FirstOrDefault();
        public AtMostAttribute? AtMost { get; } = Attributes.OfType<AtMostAttribute>().FirstOrDefault();
        public AscendingAttribute? Ascending { get; } = Attributes.OfType<AscendingAttribute>().FirstOrDefault();
        public ClipFamilyAttribute? ClipFamily { get; } = Attributes.OfType<ClipFamilyAttribute>().FirstOrDefault();
        public int MinCount { get; } = Attributes.OfType<LeastNumbersAttribute>().FirstOrDefault()?.Count ?? 0;
        public bool HasRecords { get; } = FieldChecker.HasRecords(Info.FieldType);
    }

    /// <param name="isWritten">Returns whether the source has a value at a path, which may be 0.</param>
    public List<(string Path, string Text)> Check(object record, Func<string, bool> isWritten)
    {
        var warnings = new List<(string, string)>();
        CheckRecord(record, "");
        return warnings;

        void CheckRecord(object record, string path)
        {
            foreach (var field in FieldsOf(record.GetType()))
            {
                string place = path == "" ? field.Info.Name : $"{path}.{field.Info.Name}";
                object? value = field.Info.GetValue(record);
                if (FindError(record, field, value, name => isWritten(path == "" ? name : $"{path}.{name}")) is { } text)
                    warnings.Add((place, text));
                else if (value != null && (field.OnlyWith == null || Holds(field.OnlyWith, record)))
                    CheckValue(record, field, value, place);
            }
        }

        void CheckValue(object record, TextField field, object value, string path)
        {
            if (value is IDictionary entries)
            {
                foreach (DictionaryEntry entry in entries)
                    if (entry.Value != null)
                        CheckValue(record, field, entry.Value, $"{path}.{entry.Key}");
            }
            else if (value is IList items)
            {
                for (int i = 0; i < items.Count; i++)
                    if (items[i] is { } item)
                        CheckValue(record, field, item, $"{path}[{i}]");
                if (field.HasRecords)
                    warnings.AddRange(CheckWeights(items, path, isWritten));
            }
            else if (field.HasRecords)
                CheckRecord(value, path);
            else
            {
                string name = value.ToString()!;
                if ((field.ClipFamily != null ? CheckClipFamily(name, field.ClipFamily) : CheckName(record, field.Names, name)) is { } text)
                    warnings.Add((path, text));
            }
        }
    }

    /// <summary>Returns what is wrong with the value as a whole, or null.</summary>
    /// <param name="isWritten">Returns whether the source of the record has a value for a field.</param>
    private static string? FindError(object record, TextField field, object? value, Func<string, bool> isWritten)
    {
        if (field.OnlyWith is { } partner && !Holds(partner, record))
        {
            bool isOff = partner.Is == null && isWritten(partner.By!); // the author has switched it off
            return !IsSet(value) || IsDefault(field, value) || isOff ? null : $"it has no effect without {$"{partner.By} {partner.Is}".TrimEnd()}";
        }
        if (!IsSet(value))
            return Array.Exists(field.Needed, needed => Holds(needed, record) && !(needed.AllowsZero && isWritten(field.Info.Name)))
                ? "a value is required here" : null;
        if (field.AtMost is { } limit && ValueOf(record, limit.Field) is int most and not 0 && (int)value! > most)
            return $"it must not be greater than {limit.Field}, which is {most}";
        if (value is Array numbers && numbers.Length < field.MinCount)
            return $"{field.MinCount} numbers are expected here, not {numbers.Length}";
        if (field.Ascending is { } order && value is IList { Count: > 1 } items && !IsAscending(items, order.Field))
            return $"the entries must be in ascending order of {order.Field}";
        return null;
    }

    private static bool IsDefault(TextField field, object? value) =>
        value is float[] numbers && field.Default is float[] usual ? numbers.AsSpan().SequenceEqual(usual) : Equals(value, field.Default);

    private static bool IsAscending(IList items, string field)
    {
        for (int i = 1; i < items.Count; i++)
            if ((int)ValueOf(items[i]!, field)! < (int)ValueOf(items[i - 1]!, field)!)
                return false;
        return true;
    }

    private static object? ValueOf(object record, string field) => record.GetType().GetField(field)!.GetValue(record);

    private static bool IsSet(object? value) => value is not (null or "" or 0 or 0f or false or ICollection { Count: 0 });

    private static bool Holds(CaseAttribute condition, object record)
    {
        if (condition.In?.IsInstanceOfType(record) == false)
            return false;
        if (condition.By == null)
            return true;
        object? value = ValueOf(record, condition.By);
        return condition.Is == null ? IsSet(value) : Convert.ToInt32(value) == Convert.ToInt32(condition.Is); // tables store enumerations as numbers
    }

    /// <summary>Of several records one is chosen by its weight. One without a weight is never chosen, unless its source says so with a 0.</summary>
    private static IEnumerable<(string Path, string Text)> CheckWeights(IList items, string path, Func<string, bool> isWritten)
    {
        if (items.Count < 2 || items[0]?.GetType().GetFields().FirstOrDefault(field => field.IsDefined(typeof(WeightAttribute))) is not { } weight)
            yield break;
        for (int i = 0; i < items.Count; i++)
            if (!isWritten($"{path}[{i}].{weight.Name}"))
                yield return ($"{path}[{i}].{weight.Name}", "a weight is required here, because one of several entries is chosen");
    }

    /// <summary>Returns an error if none of the things that the value can name exists, or null if it names nothing.</summary>
    private string? CheckName(object record, NamesAttribute[] all, string name)
    {
        string? error = null;
        var special = Array.Find(all, names => names.By != null && Holds(names, record));
        foreach (var names in all)
        {
            if (special == null ? !Holds(names, record) : names != special)
                continue;
            if (PathOf(record, names, name) is not { } path || _content.Check(path, names) is not { } missing)
                return null;
            error ??= missing;
        }
        return error;
    }

    /// <summary>Returns the full name, or null if the value names nothing, or something in a clip family that is reported as missing already.</summary>
    private string? PathOf(object record, NamesAttribute names, string name)
    {
        string folder = names.Folder;
        int open = folder.IndexOf('{'), close = folder.IndexOf('}');
        if (name == "" || open < 0 && name is "0" or "-1")
            return null;
        if (names.Kind.IsEnum)
            return name.Split(':')[0]; // a value may follow
        if (open >= 0)
        {
            string field = folder[(open + 1)..close], owner = ValueOf(record, field)?.ToString() ?? "";
            bool isFamily = record.GetType().GetField(field)!.IsDefined(typeof(ClipFamilyAttribute));
            if (owner == "0" || isFamily && _content.Check(owner, ContentIndex.ClipFamily) != null)
                return null;
            if (owner == "" && folder[..open].EndsWith('/'))
                owner = ContentIndex.AnyFolder; // the game chooses the folder
            folder = folder[..open] + owner + folder[(close + 1)..];
        }
        return folder == "" ? name : $"{folder}/{name}".Replace('\\', '/');
    }

    private string? CheckClipFamily(string family, ClipFamilyAttribute kind)
    {
        if (kind.IsEnding)
            return _content.HasEnding(family, ContentIndex.ClipFamily) ? null : $"there is no {ContentIndex.ClipFamily} that ends in {family}";
        return _content.Check(family, ContentIndex.ClipFamily)
            ?? (Array.FindAll(_commonClips, clip => !_content.Has(typeof(AnimationClip), $"{ResourceDefine.ANI}/{family}/{clip}")) is { Length: > 0 } missing
                ? $"the clip family {family} lacks {string.Join(", ", missing)}, which every unit needs" : null);
    }

    private TextField[] FieldsOf(Type type)
    {
        if (_fields.TryGetValue(type, out var known))
            return known;
        object? empty = type.GetConstructor([]) == null ? null : Activator.CreateInstance(type);
        return _fields[type] =
        [
            .. type.GetFields(BindingFlags.Instance | BindingFlags.Public)
                .Select(field => new TextField(field, AttributesOf(field), empty == null ? null : field.GetValue(empty)))
                .Where(field => field.Attributes.Length > 0 || field.HasRecords),
        ];
    }

    /// <summary>A field whose type is an enumeration names a value of it, without an attribute.</summary>
    private static Attribute[] AttributesOf(FieldInfo field) =>
        field.FieldType.IsEnum ? [.. Attribute.GetCustomAttributes(field), new NamesAttribute(field.FieldType)] : Attribute.GetCustomAttributes(field);

    private static bool HasRecords(Type type)
    {
        if (type.IsArray)
            return HasRecords(type.GetElementType()!);
        if (type.IsGenericType)
            return HasRecords(type.GetGenericArguments()[^1]);
        return type.IsClass && type != typeof(string);
    }
}
