/*
 * Reads the arrows drawn in the architecture page and compares them with the dependencies found by
 * reflection, first between projects, then between the top namespace folders of the game assembly.
 * Each test turns its dependencies into Use records and hands them to Compare with the heading of
 * its drawing. Compare fails in both directions: for a use that no path of arrows allows, and for
 * an arrow that no use needs.
 */
using System.Reflection;

namespace Frameward.App.Tests.Map;

/// <summary>The drawings in docs/architecture.md and the code say the same.</summary>
public class ArrowTests
{
    private static readonly string _root = ContentPackage.FindSources() + "/..";

    [Fact]
    public void ProjectsUseEachOtherAsThePageDraws()
    {
        var projects = Directory.GetDirectories(_root + "/src").Select(folder => Path.GetFileName(folder)!).ToList();
        Compare("Projects",
            from project in projects
            from used in Assembly.Load("Frameward." + project).GetReferencedAssemblies()
            let name = used.Name!.Split('.')[^1]
            where projects.Contains(name)
            select new Use([project], name, ""));
    }

    [Fact]
    public void RoomsOfTheGameUseEachOtherAsThePageDraws()
    {
        var game = typeof(GameUtil).Assembly;
        // Nested types count as their outermost type, and uses within one top folder are ignored.
        // The user is known by each of its folders and by its own name, so a drawing may give a
        // subfolder or a single type its own arrows, while the target is only ever a top folder.
        Compare("The rooms of `Game`",
            from type in CompiledCode.Types(game)
            let user = CompiledCode.Outermost(type)
            from used in CompiledCode.TypesUsedBy(type).Select(CompiledCode.Outermost)
            where used.Assembly == game && used.Namespace?.StartsWith("Frameward") == true && Folders(used)[0] != Folders(user)[0]
            select new Use([.. Folders(user), user.Name], Folders(used)[0], $" ({user.Name} uses {used.Name})"));
    }

    /// <summary>
    /// Drops the first two parts: Frameward.Game.Battle.Skills gives Battle and Skills. Callers
    /// read element 0, so a namespace needs at least three parts.
    /// </summary>
    private static string[] Folders(Type type) => type.Namespace!.Split('.')[2..];

    /// <summary>Every use follows the arrows, over others where need be, and no arrow is drawn for nothing.</summary>
    private static void Compare(string section, IEnumerable<Use> uses)
    {
        var arrows = ReadArrows(section);
        // Enumerated once here because the list is searched again for each arrow, and the query
        // behind it walks through compiled code.
        var all = uses.ToList();
        var astray = all.Where(use => !use.From.Any(user => Reaches(arrows, user, use.To))).Select(use => $"{use.From[0]} -> {use.To}{use.Example}").Distinct();
        // Only a direct use justifies an arrow. With A -> B -> C drawn, A using C is allowed, but
        // it does not count as a use of A -> B.
        var unused = arrows.Where(arrow => !all.Exists(use => use.From.Contains(arrow.From) && use.To == arrow.To))
            .Select(arrow => $"{arrow.From} -> {arrow.To}");
        Lists.AssertEmpty("The page draws no way for these uses", astray);
        Lists.AssertEmpty("The page draws these arrows, and nothing uses them", unused);
    }

    private static bool Reaches(HashSet<(string From, string To)> arrows, string from, string to)
    {
        var seen = new HashSet<string> { from };
        // Repeats until a round adds nothing. For A -> B -> C starting at A, the set grows from 1
        // to 2 to 3 names, and a last round leaves it at 3.
        for (int count = 0; count != seen.Count;)
        {
            count = seen.Count;
            seen.UnionWith(arrows.Where(arrow => seen.Contains(arrow.From)).Select(arrow => arrow.To).ToList());
        }
        return seen.Contains(to);
    }

    /// <summary>The first drawing of a section: lines such as "A, B -> C &lt;-> D".</summary>
    private static HashSet<(string From, string To)> ReadArrows(string section)
    {
        string page = File.ReadAllText(_root + "/docs/architecture.md");
        // The heading must match exactly, and the drawing is what stands between the first two
        // code fences after it. A line without an arrow has one place and adds nothing.
        string drawing = page.Split($"\n## {section}\n")[1].Split("```")[1];
        var arrows = new HashSet<(string, string)>();
        foreach (string line in drawing.Split('\n', StringSplitOptions.RemoveEmptyEntries))
        {
            // Splitting "A, B -> C <-> D" at "->" leaves the '<' of a double arrow at the end of
            // the place before it. The places become A and B, then C, then D, and only C is marked
            // as both, which yields A -> C, B -> C, C -> D and D -> C.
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

    /// <param name="From">The names by which the drawing may know the user, the largest first.</param>
    private sealed record Use(string[] From, string To, string Example);
}
