/*
 * Serves damaged copies of the content files whose names match one randomly chosen pattern, and
 * null for the rest. The constructor draws that pattern and decides whether files may become
 * unparsable. Read then loads the original, reseeds the shared _random from the seed and the file
 * name, and passes the text through CorruptJson or CorruptScript once per corruption. Both draw
 * from _random, so adding, removing or reordering a draw changes what a given seed produces.
 */
using System.Reflection;
using System.Text;
using System.Text.RegularExpressions;
using Newtonsoft.Json.Linq;

namespace Frameward.App.Tests.CorruptedContent;

/// <summary>Provides randomly corrupted copies of one kind of file from the sample content. The same seed always produces the same corruption.</summary>
public sealed partial class ContentCorrupter : IAssetSource
{
    /// <summary>
    /// Matches files under Lua/ unless "pandora" follows directly. AffectsStartup compares the
    /// chosen pattern with this constant, so the entry in CorruptionTargets must use it too.
    /// </summary>
    private const string StartupScriptsPattern = "^Lua/(?!pandora)";

    /// <summary>File name patterns, each with the average number of bytes between corruptions in the matching files.</summary>
    private static readonly (string Names, int Bytes)[] CorruptionTargets =
    [
        ("^Config/Json/", 6_000), ("^Config/Json/(Skill|Monster|Summon|Unit|Job|Level)", 4_000), ("^Config/Json/(Buff|Battle)", 3_000),
        ("^Config/SkillAction/", 3_000), ("^Config/SkillAction/", 1_000), ("^Config/(Level|ModelBlock|BindOffsets)", 2_000), ("^Config/Server/", 1_000),
        ("^Ai/", 600), ("^Lua/pandora/", 1_000), (StartupScriptsPattern, 30_000), ("^UI/", 15_000),
            ("^(Animation|Models|Effect|ShaderEffect|Scene|Audio)", 30_000),
    ];

    /// <summary>
    /// Kept as text, because the values are both pasted into scripts and parsed as JSON. Repeated
    /// entries are more likely: "0" and "2147483647" each have 2 chances in 13.
    /// </summary>
    private static readonly string[] ReplacementIntegers = ["0", "0", "-1", "1", "2", "3", "7", "-1000", "4711", "1000000", "2147483647", "2147483647",
        "-2147483648"];
    private static readonly string[] ReplacementFloats = ["0.0", "-1.0", "1e-30", "0.001", "1e6", "1e30", "-1e30"];
    /// <summary>
    /// Each entry must be valid JSON on its own, because CreateReplacement passes it to
    /// JToken.Parse.
    /// </summary>
    private static readonly string[] InvalidValues = ["null", "1e30", "\"x\"", "[]", "{}", "[null]", "true", "99999999999999999999"];

    /// <summary>The public fields of each content class.</summary>
    private static readonly FieldInfo[][] ContentClassFields = [.. typeof(DataManager).Assembly.GetTypes()
        .Where(type => Regex.IsMatch(type.Namespace ?? "", @"\.(Config|SkillFiles|LevelFiles)\b")).OrderBy(type => type.FullName, StringComparer.Ordinal)
        .Select(type => type.GetFields(BindingFlags.Public | BindingFlags.Instance))];

    private readonly FolderSource _originalContent = new(ContentPackage.FindContentSourceFolder()!);
    private readonly Dictionary<string, byte[]> _files = [];
    private readonly (string Names, int Bytes) _corruptionTarget;
    private readonly int _seed;

    /// <summary>
    /// Whether files may be truncated or contain values of the wrong type. Usually false, because such files often prevent the battle from starting.
    /// </summary>
    private readonly bool _allowUnparsableFiles;

    /// <summary>
    /// Serves the constructor's two draws first. Read then replaces it for each file.
    /// </summary>
    private Random _random;

    public ContentCorrupter(int seed)
    {
        (_seed, _random) = (seed, new Random(seed));
        (_corruptionTarget, _allowUnparsableFiles) = (PickRandom(CorruptionTargets), _random.Next(6) == 0);
    }

    /// <summary>Called with a description of each change to a file.</summary>
    public required Action<string> ReportChange { get; init; }

    /// <summary>Whether startup scripts are corrupted. If so, the battle may never start.</summary>
    public bool AffectsStartup => _corruptionTarget.Names == StartupScriptsPattern;

    /// <summary>
    /// Returns null if the file is outside the chosen pattern or has no original, so that the
    /// caller can use the undamaged file.
    /// </summary>
    public byte[]? Read(string name)
    {
        // A repeated read returns the same array and reports nothing again.
        if (_files.TryGetValue(name, out byte[]? existing))
            return existing;
        if (!Regex.IsMatch(name, _corruptionTarget.Names) || _originalContent.Read(name) is not { } data)
            return null;
        // Seeding by name makes the damage independent of the order in which files are read. For
        // seed 1 and the name "Ai", the hash is 1 * 31 + 65 = 96, then 96 * 31 + 105 = 3081.
        // Overflow wraps around.
        _random = new Random(name.Aggregate(_seed, (hash, letter) => unchecked(hash * 31 + letter)));
        string text = Encoding.UTF8.GetString(data);
        // Subtracting a random fraction rounds the count up or down so that the average is right.
        // With 4,500 bytes and a target of 1,000, the value lies between 3.5 and 4.5, which gives
        // four or five passes with equal chance. The limit of 12,000 bytes keeps large files at 20
        // passes or fewer, even at 600 bytes per corruption.
        double damageCount = (double)Math.Min(data.Length, 12_000) / _corruptionTarget.Bytes - _random.NextDouble();
        for (; damageCount > 0; damageCount--)
        {
            if (_allowUnparsableFiles && _random.Next(3) == 0)
            {
                // The cut removes at least one character of a text that is not empty. The loop
                // must end here, because CorruptJson could not parse the remainder.
                text = text[.._random.Next(text.Length)];
                ReportChange($"{name}: cut after {text.Length}");
                break;
            }
            // Each pass works on the result of the previous one, so corruptions accumulate.
            text = name.EndsWith(".json") ? CorruptJson(name, text) : CorruptScript(name, text);
        }
        return _files[name] = Encoding.UTF8.GetBytes(text);
    }

    /// <summary>
    /// Earlier alternatives win, so a quoted number counts as a number and not as text. The line
    /// group matches only the indentation of a line, and CorruptScript extends it to the line end.
    /// </summary>
    [GeneratedRegex("""(?<number>\b\d+(\.\d+)?\b)|(?<text>(?<=")\w+(?="))|(?<name>(?<=\w[.:]|_)[A-Za-z]+)|(?<line>(?<=\n) +(?=[^\n]+\n))|\b(true|false)\b""")]
    private static partial Regex TokenRegex { get; }

    /// <summary>
    /// The list must not be empty, because Next(0) returns 0 and the index would then be out of
    /// range.
    /// </summary>
    private T PickRandom<T>(IReadOnlyList<T> choices) => choices[_random.Next(choices.Count)];

    /// <summary>Corrupts a script or behaviour tree by replacing a number or a name, or by removing a line.</summary>
    private string CorruptScript(string name, string text)
    {
        var words = TokenRegex.Matches(text).ToList();
        var word = PickRandom(words);
        bool IsKind(Match match, string kind) => match.Groups[kind].Success;
        // The lookahead of the line group guarantees that a line break follows. The break itself
        // stays, so the line numbers of later reports still match the source file.
        int end = IsKind(word, "line") ? text.IndexOf('\n', word.Index) : word.Index + word.Length;
        // Only Lua files can receive fractions, nil or the NaN expression. Any other word is
        // exchanged for one with the same set of successful groups, for example a quoted text for
        // a quoted text. The word itself is among the candidates, so the list is never empty, but
        // the text may stay the same.
        string replacement = IsKind(word, "line") ? ""
            : IsKind(word, "number") ? PickRandom(name.EndsWith(".lua") ? [.. ReplacementIntegers, .. ReplacementFloats, "nil", "(0/0)"]
                : ReplacementIntegers)
            : PickRandom(words.FindAll(match =>
            match.Groups.Values.Select(group => group.Success).SequenceEqual(word.Groups.Values.Select(group => group.Success)))).Value;
        ReportChange($"{name}:{text.AsSpan(0, word.Index).Count('\n') + 1}: '{text[word.Index..end].Trim()}' becomes '{replacement}'");
        return text[..word.Index] + replacement + text[end..];
    }

    /// <summary>Corrupts random values in a JSON file.</summary>
    private string CorruptJson(string name, string text)
    {
        var root = (JContainer)JToken.Parse(text, new JsonLoadSettings { CommentHandling = CommentHandling.Ignore });
        // Properties are left out because their values are listed separately. Descendants also
        // leaves out the root.
        var values = root.Descendants().Where(token => token is not JProperty).ToList();
        if (values.Count == 0)
            return text;
        // The root is added again here, because it may be a record itself. If no class matches, a
        // single value is corrupted below instead.
        if (name.StartsWith("Config/") && _random.Next(3) == 0 && TryRandomizeFields(name, [.. values.Prepend(root).OfType<JObject>()]))
            return root.ToString();
        // Drawing the member name first gives a rare member the same chance as one that occurs in
        // every record.
        var chosen = PickRandom(PickRandom([.. values.GroupBy(GetMemberName)]).ToList());
        var namesakes = values.FindAll(value => GetMemberName(value) == GetMemberName(chosen));
        // One draw from 0 to 9 selects the first matching case. Without unparsable files, a string
        // is removed at 0, copied from a namesake at 1, 7 or 8, emptied at 2 or 3, gets new digits
        // at 4 or 5, and becomes any string of the file at 6. At 9 it becomes null, or is removed
        // if it is a list element.
        var replacement = CreateReplacement(chosen, namesakes, root);
        // An id is only changed in one place at a time, so that the records do not all end up with
        // the same id.
        bool isAll = _random.Next(2) == 0 && GetMemberName(chosen) != "id";
        string change = replacement == null ? "goes" : "becomes " + replacement.ToString(Newtonsoft.Json.Formatting.None);
        ReportChange($"{name}: {(isAll ? "every " + GetMemberName(chosen) : chosen.Path)} {change}");
        foreach (var value in isAll ? namesakes : [chosen])
        {
            // Each place gets its own copy, because a token can have only one parent. To remove a
            // member, its whole property must go, while a list element is removed directly.
            if (replacement != null)
                value.Replace(replacement.DeepClone());
            else
                (value.Parent as JProperty ?? value).Remove();
        }
        return root.ToString();
    }

    /// <summary>Changes or adds random fields in all records of one type. Returns false if no C# class matches the records.</summary>
    private bool TryRandomizeFields(string name, List<JObject> records)
    {
        // A record without properties fits every class.
        static bool HasOnlyKnownFields(FieldInfo[] fields, JObject record) =>
            record.Properties().All(member => member.Name == "type" || fields.Any(field => field.Name == member.Name));
        var chosen = records.Count > 0 ? PickRandom(records) : [];
        if (Array.FindAll(ContentClassFields, fields => HasOnlyKnownFields(fields, chosen)) is not { Length: > 0 } classes)
            return false;
        var members = PickRandom(classes);
        var numbers = members.Where(field => field.Name is not ("id" or "type"))
            .Where(field => field.FieldType == typeof(int) || field.FieldType == typeof(float) || field.FieldType == typeof(bool)
            || field.FieldType == typeof(int[]));
        // The chance is 4 divided by the number of all public fields, so a class with 20 fields
        // has each suitable field chosen one time in five. With four fields or fewer, all suitable
        // ones are chosen.
        foreach (var field in numbers.Where(_ => _random.Next(members.Length) < 4).ToList())
        {
            // The word "id" is a marker, not a value: each record then receives its own id, or 1
            // if it has none.
            string seed = field.FieldType == typeof(bool) ? "true" : _random.Next(6) == 0 ? "id"
                : PickRandom(field.FieldType == typeof(float) ? ReplacementFloats : ReplacementIntegers);
            ReportChange($"{name}: {field.DeclaringType!.Name}.{field.Name} becomes {seed}");
            foreach (var record in records.Where(record => GetMemberName(record) == GetMemberName(chosen) && HasOnlyKnownFields(members, record)))
            {
                var value = seed == "id" ? record["id"] ?? 1 : JToken.Parse(seed);
                // The assignment also adds fields that the record omits, so values that are
                // normally left at their default are tested too.
                record[field.Name] = field.FieldType.IsArray ? new JArray(value) : value;
            }
        }
        return true;
    }

    /// <summary>
    /// Builds a name that values in the same position share. In {"waves":[[1,2]]}, both numbers are
    /// called "waves[][]". The root has an empty name.
    /// </summary>
    private static string GetMemberName(JToken value) => value.Parent switch
    {
        JProperty member => member.Name,
        JArray list => GetMemberName(list) + "[]",
        _ => "",
    };

    /// <summary>Returns a random replacement for a value. Returns null if the value should be removed.</summary>
    private JToken? CreateReplacement(JToken value, List<JToken> namesakes, JContainer root) => (_random.Next(10), value.Type) switch
    {
        ( < 5, _) when _allowUnparsableFiles => JToken.Parse(PickRandom(InvalidValues)),
        (0, _) => null,
        (1, _) => PickRandom(namesakes).DeepClone(),
        (2, JTokenType.Integer) => (value.Ancestors().OfType<JObject>().LastOrDefault()?["id"] ?? PickRandom(namesakes)).DeepClone(),
        (_, JTokenType.Integer) => JToken.Parse(PickRandom(ReplacementIntegers)),
        (_, JTokenType.Float) => JToken.Parse(PickRandom([.. ReplacementIntegers, .. ReplacementFloats, .. ReplacementFloats])),
        (_, JTokenType.Boolean) => !(bool)value,
        ( < 4, JTokenType.String) => "",
        ( < 6, JTokenType.String) => Regex.Replace((string)value!, @"\d+", _ => PickRandom(ReplacementIntegers)),
        ( < 7, JTokenType.String) => PickRandom([.. root.Descendants().Where(token => token.Type == JTokenType.String)]).DeepClone(),
        ( < 9, JTokenType.String) => PickRandom(namesakes).DeepClone(),
        ( < 6, JTokenType.Array) => new JArray(value.Take(_random.Next(2))),
        ( < 8, JTokenType.Array) => new JArray(value.Concat(value)),
        ( < 6, JTokenType.Object) => new JObject(),
        _ => value.Parent is JProperty ? JValue.CreateNull() : null,
    };
}
