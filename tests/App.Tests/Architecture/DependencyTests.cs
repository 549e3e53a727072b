using System.Reflection;

namespace Frameward.App.Tests.Architecture;

/// <summary>Checks that the dependency diagrams in docs/architecture.md match the code.</summary>
public class DependencyTests
{
    private static readonly string _repositoryRoot = ContentPackage.FindContentSourceFolder() + "/..";

    [Fact]
    public void ProjectDependenciesMatchArchitecturePage()
    {
        var projects = Directory.GetDirectories(_repositoryRoot + "/src").Select(folder => Path.GetFileName(folder)!).ToList();
        AssertMatchesDiagram("Projects",
            from project in projects
            from used in Assembly.Load("Frameward." + project).GetReferencedAssemblies()
            let name = used.Name!.Split('.')[^1]
            where projects.Contains(name)
            select new Dependency([project], name, ""));
    }

    [Fact]
    public void NamespaceDependenciesMatchArchitecturePage()
    {
        var game = typeof(GameUtil).Assembly;
        AssertMatchesDiagram("Modules of `Game`",
            from type in CompiledCodeAnalyzer.GetProjectTypes(game)
            let user = CompiledCodeAnalyzer.GetOutermostType(type)
            from used in CompiledCodeAnalyzer.FindUsedTypes(type).Select(CompiledCodeAnalyzer.GetOutermostType)
            where used.Assembly == game && used.Namespace?.StartsWith("Frameward") == true
            && GetSegmentsBelowRootNamespace(used)[0] != GetSegmentsBelowRootNamespace(user)[0]
            select new Dependency([.. GetSegmentsBelowRootNamespace(user), user.Name], GetSegmentsBelowRootNamespace(used)[0],
                $" ({user.Name} uses {used.Name})"));
    }

    private static string[] GetSegmentsBelowRootNamespace(Type type) => type.Namespace!.Split('.')[2..];

    /// <summary>
    /// Checks that the diagram allows all dependencies and has no unused arrows. Arrows are transitive: A -> B -> C also allows A to depend on C.
    /// </summary>
    private static void AssertMatchesDiagram(string section, IEnumerable<Dependency> dependencies)
    {
        var arrows = ReadDiagramDependencies(section);
        var all = dependencies.ToList();
        var undocumented = all.Where(dependency => !dependency.From.Any(user => IsReachable(arrows, user, dependency.To)))
            .Select(dependency => $"{dependency.From[0]} -> {dependency.To}{dependency.Example}").Distinct();
        var unused = arrows.Where(arrow => !all.Exists(dependency => dependency.From.Contains(arrow.From) && dependency.To == arrow.To))
            .Select(arrow => $"{arrow.From} -> {arrow.To}");
        ListAssertions.AssertEmpty("The diagram does not allow these dependencies", undocumented);
        ListAssertions.AssertEmpty("No dependency uses these arrows of the diagram", unused);
    }

    private static bool IsReachable(HashSet<(string From, string To)> arrows, string from, string to)
    {
        var seen = new HashSet<string> { from };
        for (int count = 0; count != seen.Count;)
        {
            count = seen.Count;
            seen.UnionWith(arrows.Where(arrow => seen.Contains(arrow.From)).Select(arrow => arrow.To).ToList());
        }
        return seen.Contains(to);
    }

    /// <summary>Reads the first dependency diagram in the given section of docs/architecture.md.</summary>
    private static HashSet<(string From, string To)> ReadDiagramDependencies(string section)
    {
        string page = File.ReadAllText(_repositoryRoot + "/docs/architecture.md");
        string drawing = page.Split($"\n## {section}\n")[1].Split("```")[1];
        var arrows = new HashSet<(string, string)>();
        foreach (string line in drawing.Split('\n', StringSplitOptions.RemoveEmptyEntries))
        {
            string[][] places = [.. line.Split("->").Select(place => place.TrimEnd('<', ' ').Split(',', StringSplitOptions.TrimEntries))];
            bool[] both = [.. line.Split("->").Select(place => place.EndsWith('<'))];
            for (int i = 1; i < places.Length; i++)
                foreach (string left in places[i - 1])
                    foreach (string right in places[i])
                    {
                        arrows.Add((left, right));
                        if (both[i - 1])
                            arrows.Add((right, left));
                    }
        }
        return arrows;
    }

    /// <param name="From">The names under which the dependent type can appear in the diagram: its class name and each segment of its namespace.</param>
    private sealed record Dependency(string[] From, string To, string Example);
}
