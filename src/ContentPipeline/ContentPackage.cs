using Frameward.Game.Shell.Resources;
using Frameward.Game.SkillFiles;

namespace Frameward.ContentPipeline;

/// <summary>The package beside the program. Where the program runs among its own sources, it keeps the package up to date itself.</summary>
public static class ContentPackage
{
    private const int MostWarnings = 50;

    /// <summary>Where the game looks for its content when nobody names another place.</summary>
    public static string Path { get; } = System.IO.Path.Combine(AppContext.BaseDirectory, "content.zip");

    /// <summary>
    /// Packs the sources when they are not those of the package, and logs what is wrong in them. Comes before anything asks for content.
    /// False when they cannot be packed; without sources there is nothing to do.
    /// </summary>
    public static bool Refresh() => FindSources() is not { } sources || IsRelease() || Tell(ContentPacker.PackIfChanged(sources, Path));

    /// <summary>The same for the place that somebody names: a folder of sources is played as it is, so it is only checked.</summary>
    public static bool Refresh(string? place)
    {
        if (place == null)
            return Refresh();
        return !IsSources(place) || Tell(ContentPacker.Collect(place, SkillActionSerializeType.Json, out _));
    }

    /// <summary>Whether somebody may be making the content: the program runs among its sources, or plays a folder of them.</summary>
    public static bool IsInTheMaking(string? place) => place != null && IsSources(place) || FindSources() != null;

    /// <summary>Whether the content can be played.</summary>
    private static bool Tell(IReadOnlyList<SourceMistake> mistakes)
    {
        foreach (var mistake in mistakes.Where(mistake => !mistake.IsWarning))
            Log.Error(mistake.ToString());
        foreach (var warning in mistakes.Where(mistake => mistake.IsWarning).Take(MostWarnings))
            Log.Warn(warning.ToString());
        int rest = mistakes.Count(mistake => mistake.IsWarning) - MostWarnings;
        if (rest > 0)
            Log.Warn($"There are {rest} more such warnings; the packer shows them all.");
        return mistakes.All(mistake => mistake.IsWarning);
    }

    /// <summary>The content folder of the checkout that the program was built in, or null for an installed program.</summary>
    public static string? FindSources()
    {
        for (var folder = new DirectoryInfo(AppContext.BaseDirectory); folder != null; folder = folder.Parent)
            if (File.Exists(System.IO.Path.Combine(folder.FullName, "Frameward.slnx")))
                return System.IO.Path.Combine(folder.FullName, "content");
        return null;
    }

    private static bool IsSources(string place) => Directory.Exists(place) && !ContentPacker.IsPacked(place);

    /// <summary>A release stays as it is, also when it was published into a folder of the checkout.</summary>
    private static bool IsRelease()
    {
        if (!File.Exists(Path))
            return false;
        using var package = new ArchiveSource(Path); // not kept open: it may be about to be replaced
        return package.Has(ContentPacker.BundleFolder + AssetBundleManager.ManifestFile);
    }
}
