namespace Frameward.ContentPipeline;

/// <summary>The objects of all layouts by the paths under which scripts find them, with those of the layouts that they use.</summary>
internal sealed class LayoutIndex
{
    private readonly Dictionary<string, IReadOnlyCollection<LayoutObject>> _layouts = [];
    private readonly Dictionary<string, HashSet<string>> _names = [];

    /// <summary>What the objects of a layout, or of any, are in the index of the content.</summary>
    public static string KindOf(string? layout) => layout == null ? "object of a layout" : $"object of {layout}";

    public void Add(string path, IReadOnlyCollection<LayoutObject> objects) => _layouts.Add(path, objects);

    public void AddTo(ContentIndex content)
    {
        foreach (string path in _layouts.Keys)
        {
            content.Add(KindOf(Path.GetFileName(path)), NamesIn(path));
            content.Add(KindOf(null), NamesIn(path));
        }
    }

    /// <summary>Objects that are to change one of the layout that they lie in, but add a new one: their names are misspelt.</summary>
    public IEnumerable<(string Place, string Text)> Misnamed(IEnumerable<LayoutObject> objects)
    {
        foreach (var one in objects.Where(one => one is { Within: not "", Name: not "" }))
        {
            var names = NamesIn(one.Within);
            if (!names.Contains(one.Name) && Hints.Nearest(one.Name, names.Where(name => !name.Contains('/')), most: 2) is { Length: > 0 } meant)
                yield return (one.Place[(one.Place.IndexOf(", ", StringComparison.Ordinal) + 2)..] + ", name", $"{one.Within} has no {one.Name}{meant}");
        }
    }

    /// <summary>Each object by its name, and by that of its parent with a slash between them.</summary>
    private HashSet<string> NamesIn(string path)
    {
        if (_names.TryGetValue(path, out var names))
            return names;
        _names.Add(path, names = []); // first, for layouts that use each other
        foreach (var one in _layouts.GetValueOrDefault(path) ?? [])
        {
            names.Add(one.Name);
            names.Add($"{one.Parent}/{one.Name}");
            if (one.Use == "")
                continue;
            names.UnionWith(NamesIn(one.Use));
            foreach (string name in TopOf(one.Use))
                names.Add($"{one.Name}/{name}");
        }
        return names;
    }

    /// <summary>The names of the objects right below the top of a layout.</summary>
    private IEnumerable<string> TopOf(string path, int depth = 0)
    {
        const int deepest = 9;
        var objects = _layouts.GetValueOrDefault(path) ?? [];
        return objects.Where(one => one.IsBelowTop).Select(one => one.Name)
            .Concat(objects.Where(one => one is { IsTop: true, Use: not "" } && depth < deepest).SelectMany(top => TopOf(top.Use, depth + 1)));
    }
}
