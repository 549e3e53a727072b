using Newtonsoft.Json;

namespace Frameward.Game.Shell.Resources;

/// <summary>The folders that the application reads and writes, and the debug settings file.</summary>
public static class FileManager
{
    private const string GameDebugFile = "GameDebug.json";

    /// <summary>Where downloaded resources live.</summary>
    public static string? LocalResRootPath { get; private set; }

    /// <summary>The resources packaged with the application.</summary>
    public static string? StreamResRootPath { get; private set; }

    /// <summary>Where downloaded blocks of files live.</summary>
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

    public static void InitBlockSplitFolder() => LocalSplitBlockPath = Application.HomeFolder + "/blocks";

    /// <summary>Takes the stored debug settings. A file that cannot be read is logged, and the defaults hold.</summary>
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

    /// <summary>The unpacked configuration database.</summary>
    public static string GetRuntimeDbPath() => GameUtil.GetRuntimeResPath() + "/ConfigDB.db";

    /// <summary>Where the packaged database is made.</summary>
    public static string GetProjectDBFolder() => Application.DataPath + "/Resources/Config/DB";

    public static string GetProjectDBFileName() => GetProjectDBFolder() + "/ConfigDB.db";

    private static string DebugFolder => Application.HomeFolder + "/GameDebug";
}
