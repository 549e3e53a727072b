using System.IO.Compression;

namespace Frameward.Game.Update;

/// <summary>Unpacks a whole zip archive.</summary>
public static class ZipExtractor
{
    /// <summary>Replaces files that are there. An entry that would land outside the folder fails the extraction.</summary>
    public static void ExtractZipFile(string zipFilePath, string destinationPath) =>
        ZipFile.ExtractToDirectory(zipFilePath, destinationPath, overwriteFiles: true);
}
