using System.Text.RegularExpressions;
using Frameward.Game.Update;
using Newtonsoft.Json;

namespace Frameward.Packer;

// Helper functions for build scripts. They read the channel list and parameter files, and manage folders.
public static partial class AceUtils
{
    /// <summary>Returns the build configuration of a distribution channel, or null if there is none.</summary>
    public static BuildConfig? GetBuildConfig(string buildchannel)
    {
        string path = ProjectDataPath + "/../build/BuildConfig.json";
        if (!File.Exists(path))
        {
            Log.Error("BuildConfig.json is not exist! Please check:  " + path);
            return null;
        }
        Log.Info("GetBuildConfig " + path);
        var channels = JsonConvert.DeserializeObject<List<BuildConfig>>(File.ReadAllText(path)) ?? [];
        Log.Info("text " + PasswordRegex().Replace(JsonConvert.SerializeObject(channels), "Pass\":\"***\""));
        return channels.Find(channel => channel.id == buildchannel);
    }

    public static string GetSDKFullPath(string? path) => string.IsNullOrEmpty(path) ? "" : Path.Combine(BUILD_CONFIG_PATH, path);

    public static string[]? GetBuildParams(string? filePath) => File.Exists(filePath) ? [File.ReadAllText(filePath).Trim()] : null;

    public static string[]? GetBuildParamsArray(string? filePath)
    {
        if (GetBuildParams(filePath) is [var text])
            return text.Split('-');
        Log.Error("Command args error: content is null");
        return null;
    }

    public static void ExtractZipFile(string zipFilePath, string destinationPath, Action<bool> completecallback) =>
        AsyncZipExtractor.Instance.StartAsyncUnzip(zipFilePath, destinationPath, static _ => { }, completecallback);

    public static void CreateDirectory(string path) => Directory.CreateDirectory(path);

    /// <summary>Replaces the destination folder with a copy of the source folder.</summary>
    public static void CopyDirectory(string sourcePath, string destPath)
    {
        if (File.GetAttributes(sourcePath) == FileAttributes.ReadOnly)
            return;
        DeleteFolder(destPath);
        CreateDirectory(destPath);
        foreach (FileSystemInfo entry in new DirectoryInfo(sourcePath).GetFileSystemInfos())
        {
            if (entry is DirectoryInfo)
                CopyDirectory(entry.FullName, Path.Combine(destPath, entry.Name));
            else if (entry.Attributes != FileAttributes.ReadOnly) // skips files whose only attribute is ReadOnly
                File.Copy(entry.FullName, Path.Combine(destPath, entry.Name), overwrite: true);
        }
    }

    /// <summary>Copies the contents of a folder to another folder. Overwrites existing files and keeps all other files.</summary>
    public static void DirectoryCopy(string sourceDirPath, string destDirPath)
    {
        CreateDirectory(destDirPath);
        foreach (string file in Directory.GetFiles(sourceDirPath))
            File.Copy(file, Path.Combine(destDirPath, Path.GetFileName(file)), overwrite: true);
        foreach (string folder in Directory.GetDirectories(sourceDirPath))
            DirectoryCopy(folder, Path.Combine(destDirPath, Path.GetFileName(folder)));
    }

    public static void DeleteFolder(string folderPath)
    {
        if (Directory.Exists(folderPath))
            Directory.Delete(folderPath, recursive: true);
    }

    public static void CopyAbfilesProduct(string abSrcPath) =>
        CopyDirectory(Path.Combine(abSrcPath, ABFILES_PRODUCT), Path.Combine(abSrcPath, ABFILES_PRODUCT + "_silent"));

    [GeneratedRegex(@"Pass"":""(\\.|[^""\\])*""")]
    private static partial Regex PasswordRegex();
}
