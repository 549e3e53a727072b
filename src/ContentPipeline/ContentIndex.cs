using System.Collections;
using Frameward.Game.Config;
using Frameward.Game.Config.Database;

namespace Frameward.ContentPipeline;

/// <summary>Lists everything that content can refer to, such as assets, table rows and joints.</summary>
internal sealed class ContentIndex
{
    /// <summary>Matches any folder in an asset path.</summary>
    public const string FolderWildcard = "*";

    public const string TextCategory = "text", DialogueCategory = "dialogue", TipCategory = "tip", ClipSetCategory = "clip set", JointCategory = "joint",
        BridgeFunctionCategory = "CsharpBridge function", BaseSkillIdCategory = "skill with the initialId";

    private readonly Dictionary<string, HashSet<string>> _namesByCategory = [];
    private readonly Dictionary<string, List<Type>> _assetTypesByPath = [];
    private readonly List<string> _scripts = [];

    /// <summary>Returns the name of the category that contains the joints of the given model.</summary>
    public static string GetJointCategoryForModel(string modelPath) => $"joint of {modelPath}";

    /// <summary>Adds a file as an asset. Assets inside the file, such as animation clips, must be added with <see cref="AddAsset"/>.</summary>
    public void AddFile(string file)
    {
        foreach (var (path, type) in Assets.GetAssetPathsForFile(file))
            AddAsset(path, type);
    }

    public void AddAsset(string path, Type type)
    {
        if (_assetTypesByPath.TryGetValue(path, out var types))
            types.Add(type);
        else
            _assetTypesByPath.Add(path, [type]);
    }

    /// <summary>Adds the keys of all rows. If there are two key columns, also adds each pair as "first/second".</summary>
    public void AddRowKeys(Type rowType, string[] keys, IList rows)
    {
        var fields = Array.ConvertAll(keys, key => new IntFieldReader(rowType, key));
        AddNames(rowType.Name, rows.Cast<object>().Select(row => $"{fields[0].GetValue(row)}"));
        if (fields.Length > 1)
            AddNames(rowType.Name, rows.Cast<object>().Select(row => $"{fields[0].GetValue(row)}/{fields[1].GetValue(row)}"));
    }

    public void AddNames(string category, IEnumerable<string> names)
    {
        if (_namesByCategory.TryGetValue(category, out var existingNames))
            existingNames.UnionWith(names);
        else
            _namesByCategory.Add(category, [.. names]);
    }

    public void AddScript(string text) => _scripts.Add(text);

    /// <summary>Returns whether any script contains the name. Ignores trailing digits, because scripts often append them at run time.</summary>
    public bool IsNameUsedInScripts(string name)
    {
        string prefix = name.TrimEnd([.. "0123456789"]);
        return _scripts.Exists(text => text.Contains(prefix, StringComparison.Ordinal));
    }

    /// <summary>
    /// Returns an error message if the name does not refer to a table row, enum value or asset of the given types. Also returns an error message for enum
    /// values that have no effect.
    /// </summary>
    public string? FindReferenceError(string name, params ReadOnlySpan<Type> types)
    {
        foreach (var type in types)
            if (Has(type, name))
                return type.IsEnum ? NoEffectAttribute.FindWarning(type, name) : null;
        string titles = string.Join(" or ", types.ToArray().Where(type => !type.IsAssignableTo(typeof(Asset))).Select(GetTypeCategory));
        return $"there is no {titles}{(titles == "" ? "" : " ")}{name}{(types is [{ IsEnum: true } only] ? FormatEnumValuesHint(only) : "")}";
    }

    /// <summary>Returns an error if the category exists but does not contain the name.</summary>
    public string? FindReferenceError(string name, string category) =>
        _namesByCategory.TryGetValue(category, out var names) && !names.Contains(name) ? $"there is no {category} {name}" : null;

    /// <summary>Returns an error if the target of a reference does not exist.</summary>
    public string? FindReferenceError(string name, RefersToAttribute names) =>
        FindReferenceError(name, names.TargetType) ?? (names.IsBaseSkillId ? FindReferenceError(name, BaseSkillIdCategory) : null);

    public bool HasNameWithSuffix(string nameSuffix, string category) =>
        _namesByCategory.GetValueOrDefault(category)?.Any(name => name.EndsWith(nameSuffix, StringComparison.Ordinal)) == true;

    public bool Has(Type type, string name)
    {
        if (type.IsEnum)
            return Enum.TryParse(type, name, ignoreCase: true, out object? value) && Enum.IsDefined(type, value);
        if (!type.IsAssignableTo(typeof(Asset)))
            return FindReferenceError(name, GetTypeCategory(type)) == null;
        if (name.Split(FolderWildcard) is [var prefix, var suffix])
            return _assetTypesByPath.Any(asset => ContainsAssignableType(type, asset.Value)
                && asset.Key.StartsWith(prefix, StringComparison.Ordinal) && asset.Key.EndsWith(suffix, StringComparison.Ordinal));
        return _assetTypesByPath.TryGetValue(name, out var types) && ContainsAssignableType(type, types);
    }

    /// <summary>Returns the enum's values for an error message, or an empty string if there are too many.</summary>
    public static string FormatEnumValuesHint(Type enumeration)
    {
        const int maxListedValues = 12;
        return Enum.GetValues(enumeration) is { Length: <= maxListedValues } values
            ? $": the values are {string.Join(", ", values.Cast<Enum>().Select(value => $"{value:D} {value}"))}" : "";
    }

    /// <summary>Returns whether a string looks like a localization key, such as "Den_Head", rather than plain text.</summary>
    public static bool LooksLikeLocalizationKey(string text) => text.Contains('_') && text.All(letter => char.IsAsciiLetterOrDigit(letter) || letter == '_');

    private static string GetTypeCategory(Type type) => type == typeof(LanguageConfig) ? TextCategory : type.Name;

    private static bool ContainsAssignableType(Type type, List<Type> types) => types.Exists(one => one.IsAssignableTo(type));
}
