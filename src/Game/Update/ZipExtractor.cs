using System.IO.Compression;

namespace Frameward.Game.Update;

/// <summary>Extracts zip archives.</summary>
public static class ZipExtractor
{
    /// <summary>Extracts an archive and overwrites existing files. Throws an exception if an entry is outside the destination folder.</summary>
    public static void ExtractZipFile(string zipFilePath, string destinationPath) =>
        ZipFile.ExtractToDirectory(zipFilePath, destinationPath, overwriteFiles: true);
}
