using System.Text;
using Frameward.Game.Battle.Records;
using Frameward.Game.Net;
using Frameward.Game.Shell.LuaHost;
using Frameward.Game.Shell.Resources;
using Frameward.Game.Update;

namespace Frameward.Game.Shell.Common;

// Helpers for files, assets, logging and build flags.
public static partial class GameUtil
{
    internal const string SilentPatchStateKey = "SilentState";

    // Build configuration flags. They are not constants, because startup code and tests change them.
    public static bool IsEditorAuditMode;
    public static bool NIMBRA_ANDROID = true;
    public static bool NIMBRA_IOS;
    public static bool NIMBRA_WEBGL;
    public static bool NIMBRA_EDITOR;
    public static bool NIMBRA_STANDALONE;
    public static bool DIRECT_BATTLE;
    public static bool IsUnitEditor;
    public static bool UNIT_EXTENSION_LOG;
    public static bool BATTLE_EDITOR;
    public static bool GMRECORD_NOLOGIN;
    public static bool PLATFORM_NOSDK;
    public static bool ASSETBUNDLE_LOAD = true;
    public static bool IsGmBubbleEnable;
    public static bool IsSubPackage = true;
    public static bool IsQuilletPackage;

    /// <summary>The game server address as "host:port". Set at startup.</summary>
    public static string ServerAddress = "";

    /// <summary>False from the start of the background download until it succeeds.</summary>
    public static bool isDownloadFinish { get; private set; } = true;

    /// <summary>Returns the folder for downloaded resources.</summary>
    public static string GetRuntimeResPath() => Application.UserDataFolder + "/abfiles";

    /// <summary>Returns the resource folder in the application package.</summary>
    public static string GetAppContentResPath() => Application.PackagedAssetRoot + "/abfiles";

    /// <summary>Returns the resource folder in the application package. `filePrefix` is ignored.</summary>
    public static string GetStreamingLoadUrl(bool filePrefix = true) => GetAppContentResPath();

    public static string GetRecordPath() => Application.UserDataFolder + "/gameres/record";

    public static string GetBattleLogPath() => Application.UserDataFolder + "/gameres/battleLog";

    public static string GetRecordLogPath() => Application.UserDataFolder + "/gameres/syncLog";

    /// <summary>Has no effect: battle recordings are always written to the default folder.</summary>
    public static void SetRecordLogFullPath(string? path) => RecordData.SetRecordLogFullPath(path);

    /// <summary>Returns the content of a text file, or null if the file does not exist.</summary>
    public static string? GetFileString(string path) => File.Exists(path) ? File.ReadAllText(path) : null;

    /// <summary>Writes a UTF-8 text file with a byte-order mark.</summary>
    public static void SaveFile(string data, string path) => File.WriteAllText(path, data, Encoding.UTF8);

    /// <summary>Reads a text file and trims leading whitespace.</summary>
    public static string ReadFile(string filePath) => File.ReadAllText(filePath).TrimStart();

    /// <summary>Copies a file from the package to the same relative path in the user data folder. Logs an error and returns false if this fails.</summary>
    public static bool CopyFromPackagedAssets(string relativePath)
    {
        string source = $"{Application.PackagedAssetRoot}/{relativePath}";
        try
        {
            string target = VirtualFileSystem.ResolvePathInFolder(Application.UserDataFolder, relativePath)
                ?? throw new IOException("The path is outside the home folder.");
            byte[] data = VirtualFileSystem.Read(source) ?? throw new FileNotFoundException("The file does not exist.");
            AtomicFile.Write(target, data);
            Engine.Log.Info("拷贝成功: " + target);
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Engine.Log.Error($"拷贝异常: {source} - {e.Message}");
            return false;
        }
    }

    public static Asset? LoadInternalAsset(string loadPath, Type type) => Assets.Load(loadPath, type);

    public static T? LoadInternalAsset<T>(string loadPath) where T : Asset
    {
        Engine.Log.Info("LoadInternalAsset " + loadPath);
        return Assets.Load<T>(loadPath);
    }

    public static AssetPack? LoadABFromFile(string fullName) => ResourcesManager.Instance.LuaLoadABFrom(fullName);

    public static AssetPack? GetLoadedAB(string name) => AssetBundleManager.Instance.GetLoadedAssetBundle(name);

    /// <summary>Returns the last completed step of the silent patch, a background download of missing files.</summary>
    public static ResourcesUpdater.SilentState GetSilentState() => (ResourcesUpdater.SilentState)Preferences.GetInt(SilentPatchStateKey);

    public static bool HasDownloadFinish() => GetSilentState() > ResourcesUpdater.SilentState.UpLoaclRVLFinish;

    /// <param name="isDownloading">Despite its name, true means that the download has finished.</param>
    public static void SetDownloadState(bool isDownloading) => isDownloadFinish = isDownloading;

    public static bool IsGameLogEnable() => GameLog.IsDebugLogEnable;

    /// <summary>Enables or disables the game log and saves the setting.</summary>
    public static void SetGameLogEnable(bool isLogEnable)
    {
        Engine.Log.Info($"GameUitl.SetGameLogEnable: {isLogEnable}");
        GameDebug.Instance.IsGameLogEnable = isLogEnable;
        GameLog.IsDebugLogEnable = GameDebug.Instance.IsGameLogEnable;
        FileManager.SaveGameDebugFile(GameDebug.Instance);
    }

    /// <summary>Enables or disables the engine log.</summary>
    public static void SetDebugLogEnable(bool enable) => Engine.Log.Enabled = enable;

    public static void Log(string str) => GameLog.Log(str);

    public static void LogWarning(string str) => GameLog.LogWarning(str);

    public static void LogError(string str) => GameLog.LogError(str);

    public static string GetConfigVersion() => GameLuaBridge.GetConfigVersion();

    /// <summary>Called by Lua on the verification server when the configuration tables are loaded.</summary>
    public static void VerifyServerConfigLoadFinish() => ApplicationHost.Instance?.FinishLoadConfig();

    /// <summary>Unloads unused assets and frees memory.</summary>
    public static void GCCollect() => Assets.UnloadUnusedAssets();

    public static void QuitApplication() => Application.Quit();

    /// <summary>Measures the round-trip time to a battle server in ms. The callback receives a negative value if this fails.</summary>
    public static void DetectBattleNetwork(string? addr, Action<int> callBack)
    {
        if (NetAddress.Parse(addr) is { } address)
            new DetectTcpNetwork().StartDelayDetect(address.ip!, address.port, callBack);
        else
            callBack(string.IsNullOrEmpty(addr) ? -1 : -2);
    }
}
