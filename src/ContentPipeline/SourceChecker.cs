using System.Collections.Concurrent;
using System.Globalization;
using System.Reflection;
using Frameward.Game.Config;
using Frameward.Game.Config.Database;
using Google.Protobuf.Collections;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Frameward.ContentPipeline;

/// <summary>
/// Compares a JSON source with the class of its records and reports each error with its line and field. The readers themselves
/// ignore unknown fields and stop at the first value of a wrong type.
/// </summary>
/// <param name="isStored">The package stores the records as MessagePack, which does not support all fields.</param>
internal sealed class SourceChecker(string file, List<SourceMistake> mistakes, bool isStored = false)
{
    private static readonly IJsonTypeResolver[] _choosers = RecordFile.Settings.Converters.OfType<IJsonTypeResolver>().ToArray();

    /// <summary>The type of each field that was looked up. All rows of a table have the same fields.</summary>
    private static readonly ConcurrentDictionary<(Type Type, string Name), Type?> _memberTypes = new();

    /// <summary>The fields with an error, and the list entries with an error.</summary>
    private readonly HashSet<JToken> _wrong = new(ReferenceEqualityComparer.Instance);

    /// <summary>Reports warnings, with which the content can still be packed.</summary>
    public bool Warns { get; init; }

    /// <summary>Parses the text of the source. Reports an error and returns null if it is not valid JSON.</summary>
    public JToken? Parse(string text)
    {
        try
        {
            CheckRepeatedFields(text);
            using var reader = new JsonTextReader(new StringReader(text)) { DateParseHandling = DateParseHandling.None };
            return JToken.Load(reader, new JsonLoadSettings { CommentHandling = CommentHandling.Ignore });
        }
        catch (JsonReaderException e)
        {
            Add(Math.Max(1, e.LineNumber), e.Path ?? "", e.Message);
            return null;
        }
    }

    public void Check(JToken value, Type type)
    {
        if (type == typeof(int) || type.IsEnum)
            CheckWhole(value, type);
        else if (type == typeof(long) || type == typeof(ulong) || type == typeof(uint))
            Expect(value, value.Type is JTokenType.Integer or JTokenType.String, "an integer"); // only messages have these types, and they accept both
        else if (type == typeof(float))
            Expect(value, value.Type is JTokenType.Integer or JTokenType.Float && RecordLimits.IsUsable((float)value), "a number");
        else if (type == typeof(bool))
            Expect(value, value.Type == JTokenType.Boolean, "true or false");
        else if (value.Type == JTokenType.Null)
            return;
        else if (type == typeof(string))
            Expect(value, value.Type == JTokenType.String, "a string");
        else if (ItemType(type) is { } item)
            CheckItems(value, item, isGrid: type.IsArray && type.GetArrayRank() > 1);
        else if (type.IsGenericType && type.GetGenericTypeDefinition() == typeof(Dictionary<,>))
            CheckEntries(value, type.GetGenericArguments());
        else
            CheckRecord(value, type);
    }

    /// <summary>Returns a checked value without the fields that have an error, or null if the value itself has one. Rows keep their positions.</summary>
    public JToken? WithoutMistakes(JToken value) => _wrong.Contains(value) ? null : value switch
    {
        JObject record => new JObject(record.Properties().Select(WithoutMistakes).OfType<JProperty>()),
        JProperty field => new JProperty(field.Name, WithoutMistakes(field.Value)),
        JArray list => new JArray(list.Select(entry => WithoutMistakes(entry) ?? new JObject())),
        _ => value,
    };

    /// <summary>Reports rows with the same key, because only one of them would ever be found. A key column that is missing in a row counts as 0.</summary>
    public void CheckRepeatedKeys(JArray rows, string[] columns, Dictionary<string, string> seen)
    {
        foreach (var row in rows.OfType<JObject>())
        {
            var values = Array.ConvertAll(columns, column => row.GetValue(column, StringComparison.OrdinalIgnoreCase));
            if (values.Any(value => value is { Type: not JTokenType.Integer }))
                continue;
            string key = string.Join(", ", values.Select(value => value?.ToString() ?? "0"));
            var place = values[0] ?? row;
            if (!seen.TryAdd(key, $"{file}:{Line(place)}"))
                Add(place, $"{key} is already used in {seen[key]}");
        }
    }

    /// <summary>Reports an error at a place that lists the steps from the top of the file, with list entries counted from 1: "shapes 3, kind".</summary>
    public void Add(JToken source, string place, string text)
    {
        var at = source;
        foreach (string step in place.Split(", "))
        {
            int space = step.LastIndexOf(' ');
            var next = (at as JObject)?[step];
            if (next == null && space > 0 && int.TryParse(step[(space + 1)..], out int number))
                next = (at as JObject)?[step[..space]]?.ElementAtOrDefault(number - 1);
            if (next == null)
                break;
            at = next;
        }
        Add(Line(at), place, text);
    }

    /// <summary>Reports errors in the record that was read from a source, each with the line of its field.</summary>
    public void Add(JToken source, IEnumerable<(string Path, string Text)> faults)
    {
        string owner = source.Path == "" ? "" : source.Path + ".";
        foreach (var (path, text) in faults)
            Add(Line(FindNearest(source, path)), owner + path, text);
    }

    /// <summary>Returns whether a source has a value at a path.</summary>
    public static bool HasValue(JToken source, string path) =>
        FindNearest(source, path).Path.EndsWith(path[(path.LastIndexOf('.') + 1)..], StringComparison.OrdinalIgnoreCase);

    /// <summary>Returns the value at a path such as "Rooms[2].Pos", or its nearest parent if the source does not have it. Ignores case.</summary>
    private static JToken FindNearest(JToken at, string path)
    {
        foreach (string step in path.Split(['.', '[', ']'], StringSplitOptions.RemoveEmptyEntries))
        {
            var next = at is JArray list && int.TryParse(step, out int index)
                ? list.ElementAtOrDefault(index)
                : (at as JObject)?.GetValue(step, StringComparison.OrdinalIgnoreCase);
            if (next == null)
                break;
            at = next;
        }
        return at;
    }

    private void CheckWhole(JToken value, Type type)
    {
        if (type.IsEnum)
        {
            if (Enum.TryParse(type, value.ToString(), true, out object? member) && Enum.IsDefined(type, member))
                return;
            Expect(value, false, $"a value of {type.Name}", ContentIndex.ValuesOf(type));
        }
        else if (value.Type != JTokenType.Integer)
            Expect(value, false, "an integer");
        else
            Expect(value, value is JValue { Value: long and >= int.MinValue and <= int.MaxValue }, "a number of 32 bits");
    }

    private void CheckItems(JToken value, Type item, bool isGrid)
    {
        if (!Expect(value, value.Type == JTokenType.Array, "a list"))
            return;
        foreach (var entry in value)
        {
            // A list of points can have null entries. RecordLimits checks whether it may.
            if (entry.Type == JTokenType.Null && item != typeof(float[]))
                Add(entry, "an entry of a list cannot be null");
            else
                Check(entry, item);
            if (isGrid && entry is JArray row && value.First is JArray first && row.Count != first.Count)
                Add(entry, $"{first.Count} cells are expected here, as in the first row, not {row.Count}");
        }
    }

    private void CheckEntries(JToken value, Type[] keyAndItem)
    {
        if (!Expect(value, value.Type == JTokenType.Object, "an object"))
            return;
        foreach (var entry in ((JObject)value).Properties())
        {
            if (keyAndItem[0] == typeof(int) && !int.TryParse(entry.Name, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out _))
                Add(entry, "the name must be an integer");
            Check(entry.Value, keyAndItem[1]);
        }
    }

    private void CheckRecord(JToken value, Type type)
    {
        if (!Expect(value, value.Type == JTokenType.Object, "an object"))
            return;
        var record = (JObject)value;
        try
        {
            if (_choosers.FirstOrDefault(c => c.CanResolve(type)) is { } chooser)
                type = chooser.ResolveType(type, record) ?? type;
        }
        catch (JsonException e)
        {
            Add(value, e.Message);
            return;
        }
        if (isStored && type.BaseType?.GetCustomAttribute<VariantsAttribute>()?.Classes.Contains(type) == false)
            Add(value, $"a {type.Name} can be stored only as JSON");
        foreach (var entry in record.Properties())
        {
            if (MemberType(type, entry.Name) is { } member)
                Check(entry.Value, member);
            else
                Add(entry, $"{type.Name} has no such field");
            if (isStored && entry.Value.HasValues && IsJsonOnly(type, entry.Name))
                Add(entry, "this can be stored only as JSON");
        }
    }

    private static bool IsJsonOnly(Type type, string name) =>
        type.GetField(name, BindingFlags.Instance | BindingFlags.Public | BindingFlags.IgnoreCase)?.IsDefined(typeof(JsonOnlyAttribute)) == true;

    private static Type? MemberType(Type type, string name) => _memberTypes.GetOrAdd((type, name), static member => FindMember(member.Type, member.Name));

    private static Type? FindMember(Type type, string name)
    {
        foreach (var match in (StringComparison[])[StringComparison.Ordinal, StringComparison.OrdinalIgnoreCase])
        {
            var field = Array.Find(type.GetFields(BindingFlags.Instance | BindingFlags.Public), f => f.Name.Equals(name, match));
            if (field != null)
                return field.FieldType;
            var property = Array.Find(type.GetProperties(BindingFlags.Instance | BindingFlags.Public), p => p.Name.Equals(name, match));
            if (property != null)
                return property.PropertyType;
        }
        return null;
    }

    private static Type? ItemType(Type type)
    {
        if (type.IsArray)
            return type.GetArrayRank() == 1 ? type.GetElementType() : type.GetElementType()!.MakeArrayType(); // a grid is a list of lists
        bool isList = type.IsGenericType && (type.GetGenericTypeDefinition() == typeof(List<>) || type.GetGenericTypeDefinition() == typeof(RepeatedField<>));
        return isList ? type.GetGenericArguments()[0] : null;
    }

    private void CheckRepeatedFields(string text)
    {
        var open = new Stack<HashSet<string>>();
        using var reader = new JsonTextReader(new StringReader(text));
        while (reader.Read())
        {
            if (reader.TokenType == JsonToken.StartObject)
                open.Push([]);
            else if (reader.TokenType == JsonToken.EndObject)
                open.Pop();
            else if (reader.TokenType == JsonToken.PropertyName && !open.Peek().Add((string)reader.Value!))
                Add(reader.LineNumber, reader.Path, "the object has this field twice");
        }
    }

    private bool Expect(JToken value, bool fits, string expected, string hint = "")
    {
        if (!fits)
            Add(value, $"{expected} is expected here, not {Short(value)}{hint}");
        return fits;
    }

    private static string Short(JToken value) => value switch
    {
        JObject => "an object",
        JArray => "a list",
        _ => value.ToString(Formatting.None),
    };

    private static int Line(JToken value) => ((IJsonLineInfo)value).LineNumber;

    private void Add(JToken value, string text)
    {
        _wrong.Add(value.AncestorsAndSelf().OfType<JProperty>().FirstOrDefault() ?? value);
        Add(Line(value), value.Path, text);
    }

    private void Add(int line, string field, string text) => mistakes.Add(new SourceMistake(file, line, field, text, Warns));
}
