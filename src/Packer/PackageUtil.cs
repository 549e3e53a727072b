using Newtonsoft.Json;

namespace Frameward.Packer;

/// <summary>
/// Reads the asset list "PackageAssetsConfig.txt". To read the list of files that the game has loaded, use <see cref="AceUtils.ReadResRecord"/>.
/// </summary>
public static class PackageUtil
{
    public const string PACKAGEASSETSCONFIG = "PackageAssetsConfig.txt";

    public static List<ResRecordItem>? resRecordItem { get; private set; }

    public static string BUILD_CONFIG_PATH => AceUtils.BUILD_CONFIG_PATH + "/";

    public static List<ResRecordItem> ReadResRecord()
    {
        Directory.CreateDirectory(BUILD_CONFIG_PATH);
        return resRecordItem = ReadJsonLines<ResRecordItem>(BUILD_CONFIG_PATH + PACKAGEASSETSCONFIG);
    }

    /// <summary>Reads a file with one JSON object per line. Invalid lines are logged and skipped.</summary>
    internal static List<T> ReadJsonLines<T>(string path)
    {
        var items = new List<T>();
        foreach (string line in File.Exists(path) ? File.ReadLines(path) : [])
        {
            try
            {
                if (line != "" && JsonConvert.DeserializeObject<T>(line) is { } item)
                    items.Add(item);
            }
            catch (JsonException e)
            {
                GameLog.Log("error " + e.Message);
            }
        }
        return items;
    }
}
