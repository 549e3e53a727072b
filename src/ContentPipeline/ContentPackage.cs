using Frameward.Game.Shell.Resources;
using Frameward.Game.SkillFiles;

namespace Frameward.ContentPipeline;

/// <summary>The content package beside the program. A program that runs in its source checkout keeps the package up to date.</summary>
public static class ContentPackage
{
    private const int MostWarnings = 50;

    /// <summary>The default path of the content.</summary>
    public static string Path { get; } = System.IO.Path.Combine(AppContext.BaseDirectory, "content.zip");

    /// <summary>
    /// Packs the sources if they have changed, and logs their errors and warnings. Must run before any content is loaded.
    /// Returns false if there are errors, and does nothing without sources.
    /// </summary>
    public static bool Refresh() => FindSources() is not { } sources || IsRelease() || Report(ContentPacker.PackIfChanged(sources, Path));

    /// <summary>The same for a given path. A folder of sources is played without packing, so it is only checked.</summary>
    public static bool Refresh(string? place)
    {
        if (place == null)
            return Refresh();
        return !IsSources(place) || Report(ContentPacker.Collect(place, SkillActionSerializeType.Json, out _));
    }

    /// <summary>Returns whether the content may be under development: the program runs in its source checkout, or plays a folder of sources.</summary>
    public static bool IsInTheMaking(string? place) => place != null && IsSources(place) || FindSources() != null;

    /// <summary>Logs errors and warnings, and returns whether the content can be played.</summary>
    private static bool Report(IReadOnlyList<SourceMistake> mistakes)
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

    /// <summary>Returns the content folder of the source checkout, or null for an installed program.</summary>
    public static string? FindSources()
    {
        for (var folder = new DirectoryInfo(AppContext.BaseDirectory); folder != null; folder = folder.Parent)
            if (File.Exists(System.IO.Path.Combine(folder.FullName, "Frameward.slnx")))
                return System.IO.Path.Combine(folder.FullName, "content");
        return null;
    }

    private static bool IsSources(string place) => Directory.Exists(place) && !ContentPacker.IsPacked(place);

    /// <summary>Returns whether the package belongs to a release, which is never repacked, even in a folder of the checkout.</summary>
    private static bool IsRelease()
    {
        if (!File.Exists(Path))
            return false;
        using var package = new ArchiveSource(Path); // closed at once, because it may be replaced next
        return package.Has(ContentPacker.BundleFolder + AssetBundleManager.ManifestFileName);
    }
}
