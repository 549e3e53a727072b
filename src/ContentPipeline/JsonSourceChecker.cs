using System.Collections.Concurrent;
using System.Globalization;
using System.Reflection;
using Frameward.Game.Config;
using Frameward.Game.Config.Database;
using Google.Protobuf.Collections;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Frameward.ContentPipeline;

/// <summary>Checks a JSON source against its record class. Reports all errors, including unknown fields that the game ignores.</summary>
/// <param name="isMessagePack">Whether the records will be packed as MessagePack. If so, data that can only be stored as JSON is reported as an error.</param>
internal sealed class JsonSourceChecker(string file, List<ContentIssue> errors, bool isMessagePack = false)
{
    private static readonly IJsonTypeResolver[] _typeResolvers = RecordFile.JsonSettings.Converters.OfType<IJsonTypeResolver>().ToArray();

    /// <summary>Caches the type of each field, because all rows of a table have the same fields.</summary>
    private static readonly ConcurrentDictionary<(Type Type, string Name), Type?> _typesByMember = new();

    /// <summary>The fields and list entries that contain errors.</summary>
    private readonly HashSet<JToken> _invalidTokens = new(ReferenceEqualityComparer.Instance);

    /// <summary>Whether problems are reported as warnings, which do not prevent packing.</summary>
    public bool ReportAsWarnings { get; init; }

    /// <summary>Parses the source. Reports an error and returns null if the text is not valid JSON.</summary>
    public JToken? Parse(string text)
    {
        try
        {
            CheckDuplicateFields(text);
            using var reader = new JsonTextReader(new StringReader(text)) { DateParseHandling = DateParseHandling.None };
            return JToken.Load(reader, new JsonLoadSettings { CommentHandling = CommentHandling.Ignore });
        }
        catch (JsonReaderException e)
        {
            Report(Math.Max(1, e.LineNumber), e.Path ?? "", e.Message);
            return null;
        }
    }

    public void Check(JToken value, Type type)
    {
        if (type == typeof(int) || type.IsEnum)
            CheckIntegerOrEnum(value, type);
        else if (type == typeof(long) || type == typeof(ulong) || type == typeof(uint))
            // Fields of these types only occur in network messages, whose JSON format also allows integers to be written as strings.
            ReportIfInvalid(value, value.Type is JTokenType.Integer or JTokenType.String, "an integer");
        else if (type == typeof(float))
            ReportIfInvalid(value, value.Type is JTokenType.Integer or JTokenType.Float && RecordValidator.IsInRange((float)value), "a number");
        else if (type == typeof(bool))
            ReportIfInvalid(value, value.Type == JTokenType.Boolean, "true or false");
        else if (value.Type == JTokenType.Null)
            return;
        else if (type == typeof(string))
            ReportIfInvalid(value, value.Type == JTokenType.String, "a string");
        else if (GetItemType(type) is { } item)
            CheckItems(value, item, isGrid: type.IsArray && type.GetArrayRank() > 1);
        else if (type.IsGenericType && type.GetGenericTypeDefinition() == typeof(Dictionary<,>))
            CheckDictionary(value, type.GetGenericArguments());
        else
            CheckRecord(value, type);
    }

    /// <summary>
    /// Returns a copy without invalid fields, or null if the value itself is invalid. Invalid table rows become empty objects, so that the other rows keep
    /// their indices.
    /// </summary>
    public JToken? CopyWithoutInvalidTokens(JToken value) => _invalidTokens.Contains(value) ? null : value switch
    {
        JObject record => new JObject(record.Properties().Select(CopyWithoutInvalidTokens).OfType<JProperty>()),
        JProperty field => new JProperty(field.Name, CopyWithoutInvalidTokens(field.Value)),
        JArray list => new JArray(list.Select(entry => CopyWithoutInvalidTokens(entry) ?? new JObject())),
        _ => value,
    };

    /// <summary>Reports rows with the same key, because lookups return only one of them. A missing key column counts as 0.</summary>
    public void CheckDuplicateKeys(JArray rows, string[] columns, Dictionary<string, string> placesByKey)
    {
        foreach (var row in rows.OfType<JObject>())
        {
            var values = Array.ConvertAll(columns, column => row.GetValue(column, StringComparison.OrdinalIgnoreCase));
            if (values.Any(value => value is { Type: not JTokenType.Integer }))
                continue;
            string key = string.Join(", ", values.Select(value => value?.ToString() ?? "0"));
            var place = values[0] ?? row;
            if (!placesByKey.TryAdd(key, $"{file}:{GetLineNumber(place)}"))
                Report(place, $"the key {key} is already used in {placesByKey[key]}");
        }
    }

    /// <summary>Reports an error at the given location in the file. For example, "shapes 3, kind" is the field "kind" of the third shape.</summary>
    public void Report(JToken source, string place, string text)
    {
        var current = source;
        foreach (string pathPart in place.Split(", "))
        {
            int space = pathPart.LastIndexOf(' ');
            var next = (current as JObject)?[pathPart];
            if (next == null && space > 0 && int.TryParse(pathPart[(space + 1)..], out int number))
                next = (current as JObject)?[pathPart[..space]]?.ElementAtOrDefault(number - 1);
            if (next == null)
                break;
            current = next;
        }
        Report(GetLineNumber(current), place, text);
    }

    /// <summary>Reports errors that were found in the parsed record, each with the source line of its field.</summary>
    public void Report(JToken source, IEnumerable<(string Path, string Text)> errors)
    {
        string prefix = source.Path == "" ? "" : source.Path + ".";
        foreach (var (path, text) in errors)
            Report(GetLineNumber(FindDeepestExistingToken(source, path).Token), prefix + path, text);
    }

    /// <summary>Returns whether the source contains a value at the path.</summary>
    public static bool HasValue(JToken source, string path) => FindDeepestExistingToken(source, path).IsFound;

    /// <summary>Returns the value at a path such as "Rooms[2].Pos". If the path does not exist, returns the nearest existing parent. Ignores case.</summary>
    private static (JToken Token, bool IsFound) FindDeepestExistingToken(JToken current, string path)
    {
        foreach (string pathPart in path.Split(['.', '[', ']'], StringSplitOptions.RemoveEmptyEntries))
        {
            var next = current is JArray list && int.TryParse(pathPart, out int index)
                ? list.ElementAtOrDefault(index)
                : (current as JObject)?.GetValue(pathPart, StringComparison.OrdinalIgnoreCase);
            if (next == null)
                return (current, false);
            current = next;
        }
        return (current, true);
    }

    private void CheckIntegerOrEnum(JToken value, Type type)
    {
        if (type.IsEnum)
        {
            if (Enum.TryParse(type, value.ToString(), true, out object? member) && Enum.IsDefined(type, member))
                return;
            ReportIfInvalid(value, false, $"a value of {type.Name}", ContentIndex.FormatEnumValuesHint(type));
        }
        else if (value.Type != JTokenType.Integer)
            ReportIfInvalid(value, false, "an integer");
        else
            ReportIfInvalid(value, value is JValue { Value: long and >= int.MinValue and <= int.MaxValue }, "a 32-bit integer");
    }

    private void CheckItems(JToken value, Type item, bool isGrid)
    {
        if (!ReportIfInvalid(value, value.Type == JTokenType.Array, "a list"))
            return;
        foreach (var entry in value)
        {
            // List entries must not be null. For lists of float arrays, RecordValidator checks for null entries.
            if (entry.Type == JTokenType.Null && item != typeof(float[]))
                Report(entry, "list entries cannot be null");
            else
                Check(entry, item);
            if (isGrid && entry is JArray row && value.First is JArray first && row.Count != first.Count)
                Report(entry, $"{first.Count} cells are expected here, as in the first row, not {row.Count}");
        }
    }

    private void CheckDictionary(JToken value, Type[] typeArguments)
    {
        if (!ReportIfInvalid(value, value.Type == JTokenType.Object, "an object"))
            return;
        foreach (var entry in ((JObject)value).Properties())
        {
            if (typeArguments[0] == typeof(int) && !int.TryParse(entry.Name, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out _))
                Report(entry, "the key must be an integer");
            Check(entry.Value, typeArguments[1]);
        }
    }

    private void CheckRecord(JToken value, Type type)
    {
        if (!ReportIfInvalid(value, value.Type == JTokenType.Object, "an object"))
            return;
        var record = (JObject)value;
        try
        {
            if (_typeResolvers.FirstOrDefault(one => one.CanResolve(type)) is { } resolver)
                type = resolver.ResolveType(type, record) ?? type;
        }
        catch (JsonException e)
        {
            Report(value, e.Message);
            return;
        }
        if (isMessagePack && type.BaseType?.GetCustomAttribute<KnownTypesAttribute>()?.Classes.Contains(type) == false)
            Report(value, $"a {type.Name} can only be stored as JSON, not as MessagePack");
        foreach (var entry in record.Properties())
        {
            if (GetMemberType(type, entry.Name) is { } member)
                Check(entry.Value, member);
            else
                Report(entry, $"{type.Name} has no such field");
            if (isMessagePack && entry.Value.HasValues && IsJsonOnly(type, entry.Name))
                Report(entry, "this field can only be stored as JSON, not as MessagePack");
        }
    }

    private static bool IsJsonOnly(Type type, string name) =>
        type.GetField(name, BindingFlags.Instance | BindingFlags.Public | BindingFlags.IgnoreCase)?.IsDefined(typeof(JsonOnlyAttribute)) == true;

    private static Type? GetMemberType(Type type, string name) =>
        _typesByMember.GetOrAdd((type, name), static member => FindMemberType(member.Type, member.Name));

    private static Type? FindMemberType(Type type, string name)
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

    private static Type? GetItemType(Type type)
    {
        if (type.IsArray)
            return type.GetArrayRank() == 1 ? type.GetElementType() : type.GetElementType()!.MakeArrayType(); // a grid is stored as a list of lists
        bool isList = type.IsGenericType && (type.GetGenericTypeDefinition() == typeof(List<>) || type.GetGenericTypeDefinition() == typeof(RepeatedField<>));
        return isList ? type.GetGenericArguments()[0] : null;
    }

    private void CheckDuplicateFields(string text)
    {
        var openObjects = new Stack<HashSet<string>>();
        using var reader = new JsonTextReader(new StringReader(text));
        while (reader.Read())
        {
            if (reader.TokenType == JsonToken.StartObject)
                openObjects.Push([]);
            else if (reader.TokenType == JsonToken.EndObject)
                openObjects.Pop();
            else if (reader.TokenType == JsonToken.PropertyName && !openObjects.Peek().Add((string)reader.Value!))
                Report(reader.LineNumber, reader.Path, "the object contains this field twice");
        }
    }

    private bool ReportIfInvalid(JToken value, bool isValid, string expected, string hint = "")
    {
        if (!isValid)
            Report(value, $"{expected} is expected here, not {FormatValue(value)}{hint}");
        return isValid;
    }

    private static string FormatValue(JToken value) => value switch
    {
        JObject => "an object",
        JArray => "a list",
        _ => value.ToString(Formatting.None),
    };

    private static int GetLineNumber(JToken value) => ((IJsonLineInfo)value).LineNumber;

    private void Report(JToken value, string text)
    {
        _invalidTokens.Add(value.AncestorsAndSelf().OfType<JProperty>().FirstOrDefault() ?? value);
        Report(GetLineNumber(value), value.Path, text);
    }

    private void Report(int line, string field, string text) => errors.Add(new ContentIssue(file, line, field, text, ReportAsWarnings));
}
