using System.Collections;
using Frameward.Game.Config;
using Frameward.Game.Config.Database;

namespace Frameward.ContentPipeline;

/// <summary>Everything that content can refer to: assets by path and type, table rows by key, and all other names by their kind.</summary>
internal sealed class ContentIndex
{
    /// <summary>Matches any folder in the path of an asset.</summary>
    public const string AnyFolder = "*";

    public const string Text = "text", Dialogue = "dialogue", Tip = "tip", ClipFamily = "clip family", Joint = "joint",
        BridgeFunction = "CsharpBridge function", InitialSkill = "skill with the initialId";

    private readonly Dictionary<string, HashSet<string>> _names = [];
    private readonly Dictionary<string, List<Type>> _assets = [];
    private readonly List<string> _scripts = [];

    /// <summary>Returns the kind for the joints of a single figure.</summary>
    public static string JointOf(string figure) => $"joint of {figure}";

    /// <summary>Adds the assets that are read from a file.</summary>
    public void AddFile(string file)
    {
        foreach (var (path, type) in Assets.GetAssetsInFile(file))
            AddAsset(path, type);
    }

    public void AddAsset(string path, Type type)
    {
        if (_assets.TryGetValue(path, out var types))
            types.Add(type);
        else
            _assets.Add(path, [type]);
    }

    /// <summary>Adds the rows of a table by their first key, and by their first two keys with a slash in between.</summary>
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

    public void AddScript(string text) => _scripts.Add(text);

    /// <summary>Returns whether a script contains the name. A number at its end does not count, because scripts often append one.</summary>
    public bool IsInScripts(string name)
    {
        string start = name.TrimEnd([.. "0123456789"]);
        return _scripts.Exists(text => text.Contains(start, StringComparison.Ordinal));
    }

    /// <summary>Returns an error if no asset, row, text or enumeration value of the given types has the name.</summary>
    public string? Check(string name, params ReadOnlySpan<Type> types)
    {
        foreach (var type in types)
            if (Has(type, name))
                return type.IsEnum ? InVainAttribute.Of(type, name) : null;
        string titles = string.Join(" or ", types.ToArray().Where(type => !type.IsAssignableTo(typeof(Asset))).Select(TitleOf));
        return $"there is no {titles}{(titles == "" ? "" : " ")}{name}{(types is [{ IsEnum: true } only] ? ValuesOf(only) : "")}";
    }

    /// <summary>Returns an error if nothing of the given kind has the name. The names of a kind that was never added are unknown, and each may exist.</summary>
    public string? Check(string name, string kind) =>
        _names.TryGetValue(kind, out var names) && !names.Contains(name) ? $"there is no {kind} {name}" : null;

    /// <summary>Returns an error if nothing has the name that a value with the given attribute refers to.</summary>
    public string? Check(string name, NamesAttribute names) => Check(name, names.Kind) ?? (names.IsInitial ? Check(name, InitialSkill) : null);

    public bool HasEnding(string ending, string kind) => _names.GetValueOrDefault(kind)?.Any(name => name.EndsWith(ending, StringComparison.Ordinal)) == true;

    public bool Has(Type type, string name)
    {
        if (type.IsEnum)
            return Enum.TryParse(type, name, ignoreCase: true, out object? value) && Enum.IsDefined(type, value);
        if (!type.IsAssignableTo(typeof(Asset)))
            return Check(name, TitleOf(type)) == null;
        if (name.Split(AnyFolder) is [var start, var end])
            return _assets.Any(asset => IsAmong(type, asset.Value)
                && asset.Key.StartsWith(start, StringComparison.Ordinal) && asset.Key.EndsWith(end, StringComparison.Ordinal));
        return _assets.TryGetValue(name, out var types) && IsAmong(type, types);
    }

    /// <summary>Returns the end of a message that lists the values of an enumeration, or an empty string if they are too many.</summary>
    public static string ValuesOf(Type enumeration)
    {
        const int most = 12;
        return Enum.GetValues(enumeration) is { Length: <= most } values
            ? $": there are {string.Join(", ", values.Cast<Enum>().Select(value => $"{value:D} {value}"))}" : "";
    }

    private static string TitleOf(Type type) => type == typeof(LanguageConfig) ? Text : type.Name;

    private static bool IsAmong(Type type, List<Type> types) => types.Exists(one => one.IsAssignableTo(type));
}
