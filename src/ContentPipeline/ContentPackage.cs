using Frameward.Game.Shell.Resources;
using Frameward.Game.SkillFiles;

namespace Frameward.ContentPipeline;

/// <summary>The content package beside the program. A program that runs in its source checkout keeps the package up to date.</summary>
public static class ContentPackage
{
    private const int MaxLoggedWarnings = 50;

    /// <summary>The default path of the content.</summary>
    public static string Path { get; } = System.IO.Path.Combine(AppContext.BaseDirectory, "content.zip");

    /// <summary>
    /// Packs the sources if they have changed, and logs their errors and warnings. Must run before any content is loaded.
    /// Returns false if there are errors, and does nothing without sources.
    /// </summary>
    public static bool PackChangedSources() => FindSourceFolder() is not { } sources || HasReleasePackage()
        || LogErrors(ContentPacker.PackIfChanged(sources, Path));

    /// <summary>The same for a given path. A folder of sources is played without packing, so it is only checked.</summary>
    public static bool PackChangedSources(string? path)
    {
        if (path == null)
            return PackChangedSources();
        return !IsSourceFolder(path) || LogErrors(ContentPacker.CollectEntries(path, SkillActionSerializeType.Json, out _));
    }

    /// <summary>Returns whether the content may be under development: the program runs in its source checkout, or plays a folder of sources.</summary>
    public static bool UsesSources(string? path) => path != null && IsSourceFolder(path) || FindSourceFolder() != null;

    /// <summary>Logs errors and warnings, and returns whether the content can be played.</summary>
    private static bool LogErrors(IReadOnlyList<ContentError> errors)
    {
        foreach (var error in errors.Where(error => !error.IsWarning))
            Log.Error(error.ToString());
        foreach (var warning in errors.Where(error => error.IsWarning).Take(MaxLoggedWarnings))
            Log.Warn(warning.ToString());
        int omittedCount = errors.Count(error => error.IsWarning) - MaxLoggedWarnings;
        if (omittedCount > 0)
            Log.Warn($"There are {omittedCount} more such warnings; the packer shows them all.");
        return errors.All(error => error.IsWarning);
    }

    /// <summary>Returns the content folder of the source checkout, or null for an installed program.</summary>
    public static string? FindSourceFolder()
    {
        for (var folder = new DirectoryInfo(AppContext.BaseDirectory); folder != null; folder = folder.Parent)
            if (File.Exists(System.IO.Path.Combine(folder.FullName, "Frameward.slnx")))
                return System.IO.Path.Combine(folder.FullName, "content");
        return null;
    }

    private static bool IsSourceFolder(string path) => Directory.Exists(path) && !ContentPacker.IsPacked(path);

    /// <summary>Returns whether the package belongs to a release, which is never repacked, even in a folder of the checkout.</summary>
    private static bool HasReleasePackage()
    {
        if (!File.Exists(Path))
            return false;
        using var package = new ArchiveSource(Path); // closed at once, because it may be replaced next
        return package.Has(ContentPacker.BundleFolder + AssetBundleManager.ManifestFileName);
    }
}
