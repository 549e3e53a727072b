using System.Collections;
using System.Globalization;
using System.Reflection;
using Frameward.Game.Config;
using Frameward.Game.Config.Database;
using Frameward.Game.Config.Tables.Units;
using Frameward.Game.Shell.Resources;

namespace Frameward.ContentPipeline;

/// <summary>Holds a record, and all records in it, to what the attributes of its fields say.</summary>
internal sealed class FieldChecker
{
    private readonly UnitAttribute _share = new ShareAttribute();

    private sealed record Member(FieldInfo Field, Attribute[] Attributes)
    {
        public NamesAttribute[] Names { get; } = [.. Attributes.OfType<NamesAttribute>()];
        public NeededAttribute[] Needed { get; } = [.. Attributes.OfType<NeededAttribute>()];
        public OnlyWithAttribute? Partner { get; } = Find<OnlyWithAttribute>(Attributes);
        public UnitAttribute? Unit { get; } = Find<UnitAttribute>(Attributes);
        public AtMostAttribute? Most { get; } = Find<AtMostAttribute>(Attributes);
        public AscendingAttribute? Order { get; } = Find<AscendingAttribute>(Attributes);
        public ClipFamilyAttribute? Family { get; } = Find<ClipFamilyAttribute>(Attributes);
        public int Least { get; } = Find<LeastNumbersAttribute>(Attributes)?.Count ?? 0;
        public bool IsAmount { get; } = Find<AttributeAmountAttribute>(Attributes) != null;
        public bool HasRecords { get; } = FieldChecker.HasRecords(Field.FieldType);

        /// <summary>Values that have led somewhere. Most come again and again.</summary>
        public HashSet<object>? Known { get; } = Attributes.OfType<NamesAttribute>().Any() && Attributes.OfType<NamesAttribute>().All(names => names.By == null && !names.Folder.Contains('{')) ? [] : null;

        private object? _default;

        /// <summary>What it holds in a record whose file does not mention it.</summary>
        public bool IsDefault(object value) => Equals(value, _default ??= Field.GetValue(Activator.CreateInstance(Field.DeclaringType!)));

        private static T? Find<T>(Attribute[] attributes) where T : Attribute => attributes.OfType<T>().FirstOrDefault();
    }

    private readonly ContentIndex _content;
    private readonly List<string> _commonClips;
    private readonly Dictionary<Type, Member[]> _members = [];
    private Func<string, bool> _says = static _ => true; // of the record that is checked
    private readonly Dictionary<Type, FieldInfo?> _weights = [];
    private readonly HashSet<(int, int)> _rates; // attributes that keep their fraction
    private readonly Dictionary<(Type, string), FieldInfo> _others = []; // fields that tell whether something holds for another
    private readonly Dictionary<(Type, string), UnitAttribute?> _units = []; // of what values of enumerations stand for

    public FieldChecker(ContentIndex content, BattleGlobalConfig? constants, IEnumerable<AttributeListingConfig> attributes)
    {
        _content = content;
        _rates = [.. attributes.Where(attribute => attribute.isRate).Select(attribute => (attribute.id, attribute.subId))];
        _commonClips =
        [
            .. (from field in typeof(BattleGlobalConfig).GetFields()
                where constants != null && field.IsDefined(typeof(CommonClipAttribute))
                from clip in field.GetValue(constants) is string one ? [one] : field.GetValue(constants) as string[] ?? []
                where clip != ""
                select clip).Distinct(),
        ];
    }

    /// <param name="says">Whether the source has a value for a field, which may be 0.</param>
    public List<(string Path, string Text)> Check(object record, Func<string, bool> says)
    {
        _says = says;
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
            bool isUnused = member.Partner != null && !Holds(member.Partner, record);
            if (isUnused && (!IsSet(value) || member.IsDefault(value!)))
                continue;
            if (!IsSet(value) && member.Needed.Any(needed => Holds(needed, record)))
                faults.Add((place, "without a value here it does nothing"));
            else if (isUnused && member.Partner is { } partner && (partner.Is != null || !_says(place[..^member.Field.Name.Length] + partner.By))) // a switch that is written is off on purpose
                faults.Add((place, $"it counts only with {partner.By}{(partner.Is == null ? "" : $" {partner.Is}")}"));
            else if (member.Most is { } most && OtherOf(record, most.Field) is int limit and not 0 && (int)value! > limit)
                faults.Add((place, $"it cannot be more than {most.Field}, which is {limit}"));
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
        else if (value is float[] numbers)
        {
            for (int i = 0; i < numbers.Length && member.Unit != null; i++)
                if (member.Unit.Fault(numbers[i]) is { } fault)
                {
                    faults.Add(($"{path}[{i}]", fault));
                    break; // the others are meant in the same unit
                }
        }
        else if (value is IList items)
        {
            for (int i = 0; i < items.Count; i++)
            {
                int before = faults.Count;
                if (i > 0 && member.Order is { } order && items[i] is { } later && items[i - 1] is { } earlier && (int)OtherOf(later, order.Field)! < (int)OtherOf(earlier, order.Field)!)
                    faults.Add(($"{path}[{i}]", $"the entries stand in the order of {order.Field}, the smallest first"));
                else if (items[i] is { } item)
                    CheckValue(record, member, item, $"{path}[{i}]", faults);
                if (member.Unit != null && faults.Count > before)
                    break; // the others are meant in the same unit
            }
            if (member.HasRecords && items.Count > 1)
                CheckWeights(items, path, faults);
        }
        else if (member.HasRecords)
            Check(value, path, faults);
        else if (member.Family != null)
            CheckFamily((string)value, member.Family, path, faults);
        else if ((member.Names.Length > 0 && member.Known?.Contains(value) != true ? Miss(record, member.Names, value.ToString()!) : null) is { } missing)
            faults.Add((path, missing));
        else if ((value is string ? FaultOfKind(member, (string)value) : member.IsAmount ? FaultOfAmount(record, (float)value)
            : member.Unit?.Fault(Convert.ToDouble(value))) is { } text)
            faults.Add((path, text));
        else
            member.Known?.Add(value);
    }

    /// <summary>Of a text such as "2:300", a kind and its value.</summary>
    private string? FaultOfKind(Member member, string text)
    {
        if (member.Names is not [{ Kind: { IsEnum: true } kind }] || text.Split(':') is not [var name, var value]
            || !double.TryParse(value, CultureInfo.InvariantCulture, out double number))
            return null;
        if (!_units.TryGetValue((kind, name), out var unit))
            _units.Add((kind, name), unit = kind.GetField($"{Enum.Parse(kind, name, ignoreCase: true)}")!.GetCustomAttribute<UnitAttribute>());
        return unit?.Fault(number);
    }

    private string? FaultOfAmount(object record, float value)
    {
        if (typeof(BATTLE_ATTR_TYPE).GetField($"{(BATTLE_ATTR_TYPE)Number("mainType")}")?.GetCustomAttribute<NamesAttribute>() is { } members
            && InVainAttribute.Of(members.Kind, $"{Number("subType")}") is { } vain)
            return vain;
        var kind = (ATTR_OVERLAY_TYPE)Number("numType");
        if (kind is ATTR_OVERLAY_TYPE.RateAdd or ATTR_OVERLAY_TYPE.AngryRateAdd || _rates.Contains((Number("mainType"), Number("subType"))))
            return _share.Fault(value);
        return value != 0 && Math.Abs(value) < 1 ? "it adds nothing: this attribute is a whole number, and a share of it has the numType 1" : null;

        int Number(string field) => (int)OtherOf(record, field)!;
    }

    private object? OtherOf(object record, string field)
    {
        if (!_others.TryGetValue((record.GetType(), field), out var other))
            _others.Add((record.GetType(), field), other = record.GetType().GetField(field)!);
        return other.GetValue(record);
    }

    private static bool IsSet(object? value) => value is not (null or "" or 0 or 0f or false or ICollection { Count: 0 });

    private bool Holds(CaseAttribute one, object record)
    {
        if (one.In?.IsInstanceOfType(record) == false)
            return false;
        if (one.By == null)
            return true;
        object? value = OtherOf(record, one.By);
        return one.Is == null ? IsSet(value) : Convert.ToInt32(value) == Convert.ToInt32(one.Is); // tables have enumerations as numbers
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
            if (weights[i] <= 0 && i != only && !_says($"{path}[{i}].{field.Name}"))
                faults.Add(($"{path}[{i}].{field.Name}", "one of these is drawn by weight: without any it never comes"));
    }

    /// <summary>What is wrong with a name; null when one of the kinds that it can be of has it, or it names nothing.</summary>
    private string? Miss(object record, NamesAttribute[] names, string name)
    {
        string? text = null;
        var special = Array.Find(names, one => one.By != null && Holds(one, record));
        foreach (var one in names)
        {
            if (special == null ? !Holds(one, record) : one != special)
                continue;
            if (PathOf(record, one, name) is not { } path || _content.Miss(path, one) is not { } missing)
                return null;
            text ??= (one.Folder == "" ? Otherwise(names, one.Kind, name) : null) ?? missing;
        }
        return text;
    }

    private string? Otherwise(NamesAttribute[] names, Type kind, string name) => Array.Find(names, one => one is { By: not null, Kind.IsEnum: false }) is { By: { } field }
        ? _content.Otherwise(name, kind, field, names.Where(one => one.By == field).Select(one => ($"{one.Is:D} {one.Is}", one.Kind))) : null;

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
        else if (!kind.IsEnding && _commonClips.FindAll(clip => !_content.Has(typeof(Clip), $"{ResourceDefine.ANI}/{family}/{clip}")) is { Count: > 0 } missing)
            faults.Add((path, $"the clips {family} lack {string.Join(", ", missing)}, which every unit needs"));
    }

    private static Member[] Members(Type type) =>
    [
        .. type.GetFields(BindingFlags.Instance | BindingFlags.Public)
            .Select(field => (Field: field, Attributes: AttributesOf(field)))
            .Where(field => field.Attributes.Length > 0 || HasRecords(field.Field.FieldType))
            .Select(field => new Member(field.Field, field.Attributes)),
    ];

    /// <summary>A field of an enumeration names a value of it, without an attribute that says so.</summary>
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
