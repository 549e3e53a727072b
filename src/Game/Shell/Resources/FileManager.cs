using Newtonsoft.Json;

namespace Frameward.Game.Shell.Resources;

/// <summary>Provides the paths of the resource folders, and loads and saves the debug settings.</summary>
public static class FileManager
{
    private const string GameDebugFile = "GameDebug.json";

    /// <summary>The folder for downloaded resources.</summary>
    public static string? LocalResRootPath { get; private set; }

    /// <summary>The folder that contains the packaged resources.</summary>
    public static string? StreamResRootPath { get; private set; }

    /// <summary>The folder for downloaded blocks, each of which contains several resource files.</summary>
    public static string? LocalSplitBlockPath { get; private set; }

    public static string? GameDebugPath { get; private set; }

    public static void Init()
    {
        LocalResRootPath = GameUtil.GetRuntimeResPath();
        StreamResRootPath = GameUtil.GetStreamingLoadUrl();
        GameDebugPath = DebugFolder;
        InitBlockSplitFolder();
        InitGameDebugFile();
    }

    public static void InitBlockSplitFolder() => LocalSplitBlockPath = Application.UserDataFolder + "/blocks";

    /// <summary>Loads the debug settings. If the file is corrupted, logs an error and uses the defaults.</summary>
    public static void InitGameDebugFile()
    {
        GameDebug.Init();
        string path = $"{DebugFolder}/{GameDebugFile}";
        if (File.Exists(path))
        {
            try
            {
                GameDebug.Instance = JsonConvert.DeserializeObject<GameDebug>(File.ReadAllText(path)) ?? throw new JsonException("The file is empty.");
            }
            catch (Exception e) when (e is JsonException or IOException or UnauthorizedAccessException)
            {
                Log.Error("DeSerialize GameDebug Folder GameDebug.json error");
                Log.Exception(e);
                return;
            }
        }
        GameLog.IsDebugLogEnable = GameDebug.Instance.IsGameLogEnable;
    }

    public static void SaveGameDebugFile(GameDebug settings) =>
        AtomicFile.Write($"{DebugFolder}/{GameDebugFile}", GameUtil.GetBytes(JsonConvert.SerializeObject(settings)));

    public static string? GetLocalSplitFolder() => LocalSplitBlockPath;

    /// <summary>Returns the path of the unpacked configuration database.</summary>
    public static string GetRuntimeDbPath() => GameUtil.GetRuntimeResPath() + "/ConfigDB.db";

    /// <summary>Unused. The folder does not exist.</summary>
    public static string GetProjectDBFolder() => Application.ContentPath + "/Resources/Config/DB";

    public static string GetProjectDBFileName() => GetProjectDBFolder() + "/ConfigDB.db";

    private static string DebugFolder => Application.UserDataFolder + "/GameDebug";
}
