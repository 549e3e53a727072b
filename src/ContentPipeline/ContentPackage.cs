using Frameward.Game.SkillFiles;

namespace Frameward.ContentPipeline;

/// <summary>Keeps the content package in the application folder up to date with the content sources.</summary>
public static class ContentPackage
{
    private const int MaxLoggedWarnings = 50;

    /// <summary>The default path of the content package.</summary>
    public static string Path { get; } = System.IO.Path.Combine(AppContext.BaseDirectory, "content.zip");

    /// <summary>
    /// The last write time of the content package when this process last called <see cref="EnsureUpToDate"/> without errors. Another process may have replaced the
    /// package since.
    /// </summary>
    public static DateTime PreparedPackageTime { get; private set; }

    /// <summary>Packs changed content sources, and returns false if they contain errors. Call this before loading any content.</summary>
    public static bool EnsureUpToDate()
    {
        if (FindContentSourceFolder() is { } sources && !LogIssuesAndCheckIfPlayable(ContentPacker.PackIfChanged(sources, Path)))
            return false;
        PreparedPackageTime = File.GetLastWriteTimeUtc(Path);
        return true;
    }

    /// <summary>
    /// If the path is a source folder, checks it for errors. If the path is null, updates the default content package. Returns false if the content has errors.
    /// </summary>
    public static bool Prepare(string? path)
    {
        if (path == null)
            return EnsureUpToDate();
        return !IsContentSourceFolder(path) || LogIssuesAndCheckIfPlayable(ContentPacker.CheckAndCollectEntries(path, SkillActionSerializeType.Json, out _));
    }

    /// <summary>Returns whether the given path is a content source folder or the application is running from a source checkout.</summary>
    public static bool AreContentSourcesAvailable(string? path) => path != null && IsContentSourceFolder(path) || FindContentSourceFolder() != null;

    /// <summary>Logs errors and warnings, and returns whether the content can be played.</summary>
    private static bool LogIssuesAndCheckIfPlayable(IReadOnlyList<ContentIssue> errors)
    {
        foreach (var error in errors.Where(error => !error.IsWarning))
            Log.Error(error.ToString());
        foreach (var warning in errors.Where(error => error.IsWarning).Take(MaxLoggedWarnings))
            Log.Warn(warning.ToString());
        int omittedCount = errors.Count(error => error.IsWarning) - MaxLoggedWarnings;
        if (omittedCount > 0)
            Log.Warn($"{omittedCount} more warnings are not shown. Run the packer to see all of them.");
        return errors.All(error => error.IsWarning);
    }

    /// <summary>Returns the content folder of the source checkout, or null if there is no source checkout.</summary>
    public static string? FindContentSourceFolder()
    {
        for (var folder = new DirectoryInfo(AppContext.BaseDirectory); folder != null; folder = folder.Parent)
            if (File.Exists(System.IO.Path.Combine(folder.FullName, "Frameward.slnx")))
                return System.IO.Path.Combine(folder.FullName, "content");
        return null;
    }

    private static bool IsContentSourceFolder(string path) => Directory.Exists(path) && !ContentPacker.IsUnpackedPackage(path);
}
