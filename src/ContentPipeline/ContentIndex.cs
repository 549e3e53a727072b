using System.Collections;
using Frameward.Game.Config;
using Frameward.Game.Config.Database;

namespace Frameward.ContentPipeline;

/// <summary>Everything in the content that something else can name: assets by path and kind, all else by what it is.</summary>
internal sealed class ContentIndex
{
    /// <summary>Stands for any folder in the path of an asset.</summary>
    public const string AnyFolder = "*";

    public const string Text = "text", Dialogue = "dialogue", Tip = "tip", ClipFamily = "family of clips", Joint = "joint", BridgeFunction = "CsharpBridge function",
        EventSender = "script or action that sends", EventOfOneClient = "event of one client", PlayerAction = "action of the player", AiField = "tree that asks for", InitialSkill = "initialId";

    /// <summary>What the joints of a figure are.</summary>
    public static string JointOf(string figure) => $"joint of {figure}";

    /// <summary>To look for what was meant takes long where a whole table is missing.</summary>
    private const int MostSuggestions = 200;

    private readonly Dictionary<string, HashSet<string>> _names = [];
    private readonly Dictionary<string, List<Type>> _assets = [];
    private readonly HashSet<string> _folders = [];
    private int _suggestions;

    /// <summary>Whether assets lie in a folder of this name, at the top.</summary>
    public bool IsFolder(string name) => _folders.Contains(name);

    public void AddFile(string file)
    {
        if (file.IndexOf('/') is > 0 and var end)
            _folders.Add(file[..end]);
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

    public IReadOnlyCollection<string> NamesOf(string kind) => _names.GetValueOrDefault(kind) ?? [];

    /// <summary>What is wrong with a name; null when it leads somewhere. Of several kinds one is enough. A value of an enumeration may be there in vain.</summary>
    public string? Miss(string name, params ReadOnlySpan<Type> kinds)
    {
        foreach (var kind in kinds)
            if (Has(kind, name))
                return kind.IsEnum ? InVainAttribute.Of(kind, name) : null;
        Type[] all = [.. kinds];
        string titles = string.Join("or ", all.Select(kind => kind.IsAssignableTo(typeof(Asset)) ? "" : TitleOf(kind) + " ").Distinct());
        string text = Sentence(titles + name, name, all.SelectMany(kind => NamesOf(kind, name)));
        return kinds is [{ IsEnum: true } only] ? text + Hints.ValuesOf(only) : text;
    }

    /// <summary>The same for what a value names.</summary>
    public string? Miss(string name, NamesAttribute names) => Miss(name, names.Kind) ?? (names.IsInitial ? Miss(name, InitialSkill) : null);

    /// <summary>Where a field beside the name tells its kind: what other values of that would make of a missing one, if anything.</summary>
    public string? Otherwise(string name, Type kind, string field, IEnumerable<(string Value, Type Kind)> all) =>
        all.Where(one => one.Kind != kind && Has(one.Kind, name)).Select(one => $"with the {field} {one.Value} it is {one.Kind.Name} {name}").ToList() is { Count: > 0 } others
            ? $"there is no {kind.Name} {name}: {string.Join(", ", others)}" : null;

    /// <summary>The same for what has no class. A kind that the content has none of belongs to another game's scripts.</summary>
    public string? Miss(string name, string kind, bool isEnding = false)
    {
        if (!_names.TryGetValue(kind, out var names) || names.Contains(name) || isEnding && names.Any(one => one.EndsWith(name)))
            return null;
        return Sentence($"{kind} {name}", name, names);
    }

    public bool Has(Type kind, string name)
    {
        if (kind.IsEnum)
            return Enum.TryParse(kind, name, ignoreCase: true, out object? value) && Enum.IsDefined(kind, value);
        if (!kind.IsAssignableTo(typeof(Asset)))
            return Miss(name, TitleOf(kind)) == null;
        return name.Contains(AnyFolder) ? Paths(kind, name).Contains(name) : _assets.TryGetValue(name, out var kinds) && IsAmong(kind, kinds);
    }

    private IEnumerable<string> NamesOf(Type kind, string like) =>
        kind.IsEnum ? Enum.GetNames(kind) : kind.IsAssignableTo(typeof(Asset)) ? Paths(kind, like) : _names.GetValueOrDefault(TitleOf(kind)) ?? [];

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

    private string Sentence(string what, string name, IEnumerable<string> known)
    {
        string text = $"there is no {what}";
        return _suggestions++ < MostSuggestions ? text + Hints.Nearest(name, known) : text;
    }
}
