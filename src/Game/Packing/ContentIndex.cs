using System.Collections;
using Frameward.Game.Config;
using Frameward.Game.Config.Database;

namespace Frameward.Game.Packing;

/// <summary>Everything in the content that something else can name: assets by path and kind, all else by what it is.</summary>
internal sealed class ContentIndex
{
    /// <summary>Stands for any folder in the path of an asset.</summary>
    public const string AnyFolder = "*";

    public const string Text = "text", Dialogue = "dialogue", Tip = "tip", ClipFamily = "family of clips", Joint = "joint", BridgeFunction = "CsharpBridge function", BattleFunction = "PandoraSystem function";

    /// <summary>An enumeration with more is not told in a sentence.</summary>
    private const int MostValues = 12;

    /// <summary>To look for what was meant takes long where a whole table is missing.</summary>
    private const int MostSuggestions = 200;

    private readonly Dictionary<string, HashSet<string>> _names = [];
    private readonly Dictionary<string, List<Type>> _assets = [];
    private readonly HashSet<string> _unread = [];
    private int _suggestions;

    public void AddFile(string file)
    {
        foreach (var (path, kind) in Assets.MadeFrom(file))
            AddAsset(path, kind);
    }

    public void AddAsset(string path, Type kind)
    {
        if (_assets.TryGetValue(path, out var kinds))
            kinds.Add(kind);
        else
            _assets.Add(path, [kind]);
    }

    /// <summary>Rows are known by their first key, and by the first two with a slash between them.</summary>
    public void AddRows(Type rowType, string[] keys, IList rows)
    {
        var fields = Array.ConvertAll(keys, key => new NumberField(rowType, key));
        Add(rowType.Name, rows.Cast<object>().Select(row => $"{fields[0].Of(row)}"));
        if (fields.Length > 1)
            Add(rowType.Name, rows.Cast<object>().Select(row => $"{fields[0].Of(row)}/{fields[1].Of(row)}"));
    }

    public void Add(string kind, IEnumerable<string> names)
    {
        if (_names.TryGetValue(kind, out var known))
            known.UnionWith(names);
        else
            _names.Add(kind, [.. names]);
    }

    /// <summary>Not all of a kind could be read, so nobody knows what is missing.</summary>
    public void Excuse(string kind) => _unread.Add(kind);

    /// <summary>What is wrong with a name; null when it leads somewhere. Of several kinds one is enough.</summary>
    public string? Miss(string name, params ReadOnlySpan<Type> kinds)
    {
        foreach (var kind in kinds)
            if (Has(kind, name))
                return null;
        var (titles, known) = (new List<string>(), new List<string>());
        foreach (var kind in kinds)
        {
            titles.Add(kind.IsAssignableTo(typeof(Asset)) ? "" : TitleOf(kind) + " ");
            known.AddRange(kind.IsEnum ? Enum.GetNames(kind) : kind.IsAssignableTo(typeof(Asset)) ? Paths(kind, name) : _names.GetValueOrDefault(TitleOf(kind)) ?? []);
        }
        string text = Sentence(string.Join("or ", titles.Distinct()) + name, name, known);
        return kinds is [{ IsEnum: true } only] && Enum.GetValues(only) is { Length: <= MostValues } values
            ? $"{text}: there are {string.Join(", ", values.Cast<Enum>().Select(value => $"{value:D} {value}"))}" : text;
    }

    /// <summary>The same for what has no class. A kind that the content has none of belongs to another game's scripts.</summary>
    public string? Miss(string name, string kind) =>
        _unread.Contains(kind) || !_names.TryGetValue(kind, out var names) || names.Contains(name) ? null : Sentence($"{kind} {name}", name, names);

    private bool Has(Type kind, string name)
    {
        if (kind.IsEnum)
            return Enum.TryParse(kind, name, ignoreCase: true, out object? value) && Enum.IsDefined(kind, value);
        if (_unread.Contains(kind.Name))
            return true;
        if (!kind.IsAssignableTo(typeof(Asset)))
            return Miss(name, TitleOf(kind)) == null;
        return name.Contains(AnyFolder) ? Paths(kind, name).Contains(name) : _assets.TryGetValue(name, out var kinds) && IsAmong(kind, kinds);
    }

    private static string TitleOf(Type kind) => kind == typeof(LanguageConfig) ? Text : kind.Name;

    private static bool IsAmong(Type kind, List<Type> kinds) => kinds.Exists(one => one.IsAssignableTo(kind));

    /// <summary>The paths of all assets of a kind; where this one leaves a folder open, those of its form without that folder.</summary>
    private IEnumerable<string> Paths(Type kind, string like)
    {
        var paths = _assets.Where(asset => IsAmong(kind, asset.Value)).Select(asset => asset.Key);
        string[] steps = like.Split('/');
        int any = Array.IndexOf(steps, AnyFolder);
        return any < 0 ? paths : paths.Select(path => path.Split('/')).Where(path => path.Length == steps.Length)
            .Select(path => string.Join('/', path.Select((step, i) => i == any ? AnyFolder : step)));
    }

    private string Sentence(string what, string name, IEnumerable<string> known) =>
        _suggestions++ < MostSuggestions && Nearest(name, known) is { } meant ? $"there is no {what}; perhaps {meant}" : $"there is no {what}";

    /// <summary>The name that is the fewest changed letters away; null when none is near.</summary>
    private static string? Nearest(string name, IEnumerable<string> names)
    {
        string? nearest = null;
        int least = Math.Max(1, name.Length / 4) + 1;
        foreach (string other in names)
        {
            if (Math.Abs(other.Length - name.Length) >= least || Distance(name, other) is var distance && distance >= least)
                continue;
            (nearest, least) = (other, distance);
        }
        return nearest;
    }

    /// <summary>How many letters are to be changed, added, left out or exchanged with their neighbour.</summary>
    private static int Distance(string a, string b)
    {
        var steps = new int[a.Length + 1, b.Length + 1];
        for (int i = 0; i <= a.Length; i++)
        {
            for (int j = 0; j <= b.Length; j++)
            {
                if (i == 0 || j == 0)
                {
                    steps[i, j] = i + j;
                    continue;
                }
                int change = a[i - 1] == b[j - 1] ? 0 : 1;
                steps[i, j] = Math.Min(steps[i - 1, j - 1] + change, Math.Min(steps[i - 1, j], steps[i, j - 1]) + 1);
                if (i > 1 && j > 1 && a[i - 1] == b[j - 2] && a[i - 2] == b[j - 1])
                    steps[i, j] = Math.Min(steps[i, j], steps[i - 2, j - 2] + 1);
            }
        }
        return steps[a.Length, b.Length];
    }
}
