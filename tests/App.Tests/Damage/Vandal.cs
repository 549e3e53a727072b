using System.Reflection;
using System.Text;
using System.Text.RegularExpressions;
using Newtonsoft.Json.Linq;

namespace Frameward.App.Tests.Damage;

/// <summary>The sample content with a few files of one kind damaged as they are read. The same number does the same to the same file.</summary>
public sealed partial class Vandal : IAssetSource
{
    private const string LeadingScripts = "^Lua/(?!pandora)";

    /// <summary>What the names of a kind's files match, and for how many bytes that are read there is one damage.</summary>
    private static readonly (string Names, int Bytes)[] Kinds =
    [
        ("^Config/Json/", 6_000), ("^Config/Json/(Skill|Monster|Summon|Unit|Job|Level)", 4_000), ("^Config/Json/(Buff|Battle)", 3_000),
        ("^Config/SkillAction/", 3_000), ("^Config/SkillAction/", 1_000), ("^Config/(Level|ModelBlock|BindOffsets)", 2_000), ("^Config/Server/", 1_000),
        ("^Ai/", 600), ("^Lua/pandora/", 1_000), (LeadingScripts, 30_000), ("^UI/", 15_000), ("^(Animation|Models|Effect|ShaderEffect|Scene|Audio)", 30_000),
    ];

    private static readonly string[] Wholes = ["0", "0", "-1", "1", "2", "3", "7", "-1000", "4711", "1000000", "2147483647", "2147483647", "-2147483648"];
    private static readonly string[] Fractions = ["0.0", "-1.0", "1e-30", "0.001", "1e6", "1e30", "-1e30"];
    private static readonly string[] Misfits = ["null", "1e30", "\"x\"", "[]", "{}", "[null]", "true", "99999999999999999999"];

    /// <summary>The members of each class that a file can hold.</summary>
    private static readonly FieldInfo[][] Records = [.. typeof(DataManager).Assembly.GetTypes()
        .Where(type => Regex.IsMatch(type.Namespace ?? "", @"\.(Config|SkillFiles|LevelFiles)\b")).OrderBy(type => type.FullName, StringComparer.Ordinal)
        .Select(type => type.GetFields(BindingFlags.Public | BindingFlags.Instance))];

    private readonly FolderSource _sample = new(ContentPackage.FindSources()!);
    private readonly Dictionary<string, byte[]> _files = [];
    private readonly (string Names, int Bytes) _kind;
    private readonly int _number;

    /// <summary>Most damage keeps a file readable: only that gets as far as the battle.</summary>
    private readonly bool _isCrude;

    private Random _dice;

    public Vandal(int number)
    {
        (_number, _dice) = (number, new Random(number));
        (_kind, _isCrude) = (Any(Kinds), _dice.Next(6) == 0);
    }

    /// <summary>Told each damage before anybody has read it.</summary>
    public required Action<string> Tell { get; init; }

    /// <summary>The scripts that lead into a battle are damaged: it may never be asked for.</summary>
    public bool MisleadsTheGame => _kind.Names == LeadingScripts;

    public byte[]? Read(string name)
    {
        if (_files.TryGetValue(name, out byte[]? known))
            return known;
        if (!Regex.IsMatch(name, _kind.Names) || _sample.Read(name) is not { } data)
            return null;
        _dice = new Random(name.Aggregate(_number, (hash, letter) => unchecked(hash * 31 + letter)));
        string text = Encoding.UTF8.GetString(data);
        for (double left = (double)Math.Min(data.Length, 12_000) / _kind.Bytes - _dice.NextDouble(); left > 0; left--)
        {
            if (_isCrude && _dice.Next(3) == 0)
            {
                text = text[.._dice.Next(text.Length)];
                Tell($"{name}: cut after {text.Length}");
                break;
            }
            text = name.EndsWith(".json") ? DamageValue(name, text) : DamageCode(name, text);
        }
        return _files[name] = Encoding.UTF8.GetBytes(text);
    }

    [GeneratedRegex("""(?<number>\b\d+(\.\d+)?\b)|(?<text>(?<=")\w+(?="))|(?<name>(?<=\w[.:]|_)[A-Za-z]+)|(?<line>(?<=\n) +(?=[^\n]+\n))|\b(true|false)\b""")]
    private static partial Regex Words { get; }

    private T Any<T>(IReadOnlyList<T> choices) => choices[_dice.Next(choices.Count)];

    /// <summary>Of a script or a tree: a number, a name, or a whole line.</summary>
    private string DamageCode(string name, string text)
    {
        var words = Words.Matches(text).ToList();
        var word = Any(words);
        bool Is(Match match, string kind) => match.Groups[kind].Success;
        int end = Is(word, "line") ? text.IndexOf('\n', word.Index) : word.Index + word.Length;
        string other = Is(word, "line") ? ""
            : Is(word, "number") ? Any(name.EndsWith(".lua") ? [.. Wholes, .. Fractions, "nil", "(0/0)"] : Wholes)
            : Any(words.FindAll(match =>
            match.Groups.Values.Select(group => group.Success).SequenceEqual(word.Groups.Values.Select(group => group.Success)))).Value;
        Tell($"{name}:{text.AsSpan(0, word.Index).Count('\n') + 1}: '{text[word.Index..end].Trim()}' becomes '{other}'");
        return text[..word.Index] + other + text[end..];
    }

    /// <summary>Of one value, or of all that have its name: so the damage meets the rows that are used.</summary>
    private string DamageValue(string name, string text)
    {
        var root = (JContainer)JToken.Parse(text, new JsonLoadSettings { CommentHandling = CommentHandling.Ignore });
        var values = root.Descendants().Where(token => token is not JProperty).ToList();
        if (values.Count == 0)
            return text;
        if (name.StartsWith("Config/") && _dice.Next(3) == 0 && AddMembers(name, [.. values.Prepend(root).OfType<JObject>()]))
            return root.ToString();
        var chosen = Any(Any([.. values.GroupBy(NameOf)]).ToList());
        var namesakes = values.FindAll(value => NameOf(value) == NameOf(chosen));
        var other = Replacement(chosen, namesakes, root);
        bool isAll = _dice.Next(2) == 0 && NameOf(chosen) != "id";
        string fate = other == null ? "goes" : "becomes " + other.ToString(Newtonsoft.Json.Formatting.None);
        Tell($"{name}: {(isAll ? "every " + NameOf(chosen) : chosen.Path)} {fate}");
        foreach (var value in isAll ? namesakes : [chosen])
        {
            if (other != null)
                value.Replace(other.DeepClone());
            else
                (value.Parent as JProperty ?? value).Remove();
        }
        return root.ToString();
    }

    /// <summary>Gives all records of one class numbers that the sample may not use at all. False when there is no such class.</summary>
    private bool AddMembers(string name, List<JObject> records)
    {
        static bool Holds(FieldInfo[] fields, JObject record) =>
            record.Properties().All(member => member.Name == "type" || fields.Any(field => field.Name == member.Name));
        var chosen = records.Count > 0 ? Any(records) : [];
        if (Array.FindAll(Records, fields => Holds(fields, chosen)) is not { Length: > 0 } classes)
            return false;
        var members = Any(classes);
        var numbers = members.Where(field => field.Name is not ("id" or "type"))
            .Where(field => field.FieldType == typeof(int) || field.FieldType == typeof(float) || field.FieldType == typeof(bool)
            || field.FieldType == typeof(int[]));
        foreach (var field in numbers.Where(_ => _dice.Next(members.Length) < 4).ToList())
        {
            string number = field.FieldType == typeof(bool) ? "true" : _dice.Next(6) == 0 ? "id" : Any(field.FieldType == typeof(float) ? Fractions : Wholes);
            Tell($"{name}: {field.DeclaringType!.Name}.{field.Name} becomes {number}");
            foreach (var record in records.Where(record => NameOf(record) == NameOf(chosen) && Holds(members, record)))
            {
                var value = number == "id" ? record["id"] ?? 1 : JToken.Parse(number);
                record[field.Name] = field.FieldType.IsArray ? new JArray(value) : value;
            }
        }
        return true;
    }

    private static string NameOf(JToken value) => value.Parent switch
    {
        JProperty member => member.Name,
        JArray list => NameOf(list) + "[]",
        _ => "",
    };

    /// <summary>Null takes the value away. Another's value makes wrong ids, and the row's own id makes circles.</summary>
    private JToken? Replacement(JToken value, List<JToken> namesakes, JContainer root) => (_dice.Next(10), value.Type) switch
    {
        ( < 5, _) when _isCrude => JToken.Parse(Any(Misfits)),
        (0, _) => null,
        (1, _) => Any(namesakes).DeepClone(),
        (2, JTokenType.Integer) => (value.Ancestors().OfType<JObject>().LastOrDefault()?["id"] ?? Any(namesakes)).DeepClone(),
        (_, JTokenType.Integer) => JToken.Parse(Any(Wholes)),
        (_, JTokenType.Float) => JToken.Parse(Any([.. Wholes, .. Fractions, .. Fractions])),
        (_, JTokenType.Boolean) => !(bool)value,
        ( < 4, JTokenType.String) => "",
        ( < 6, JTokenType.String) => Regex.Replace((string)value!, @"\d+", _ => Any(Wholes)),
        ( < 7, JTokenType.String) => Any([.. root.Descendants().Where(token => token.Type == JTokenType.String)]).DeepClone(),
        ( < 9, JTokenType.String) => Any(namesakes).DeepClone(),
        ( < 6, JTokenType.Array) => new JArray(value.Take(_dice.Next(2))),
        ( < 8, JTokenType.Array) => new JArray(value.Concat(value)),
        ( < 6, JTokenType.Object) => new JObject(),
        _ => value.Parent is JProperty ? JValue.CreateNull() : null,
    };
}
