using System.Text;
using Frameward.Game.Battle.Records;
using Frameward.Game.Net;
using Frameward.Game.Shell.LuaHost;
using Frameward.Game.Shell.Resources;
using Frameward.Game.Update;

namespace Frameward.Game.Shell.Common;

// Folders and files, stored settings, switches of the build, and control of the application.
public static partial class GameUtil
{
    internal const string SilentStateKey = "SilentState";

    // What kind of build this is. A start-up or a test may set them.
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

    /// <summary>The game server as "host:port": the local one, unless the command line names another.</summary>
    public static string ServerAddress = "";

    /// <summary>No late resources are being downloaded.</summary>
    public static bool isDownloadFinish { get; private set; } = true;

    /// <summary>Where downloaded resources live.</summary>
    public static string GetRuntimeResPath() => Application.HomeFolder + "/abfiles";

    /// <summary>The resources packaged with the application.</summary>
    public static string GetAppContentResPath() => Application.PackagedRoot + "/abfiles";

    /// <summary>The same, as a location inside the application package. The flag changes nothing.</summary>
    public static string GetStreamingLoadUrl(bool filePrefix = true) => GetAppContentResPath();

    public static string GetRecordPath() => Application.HomeFolder + "/gameres/record";

    public static string GetBattleLogPath() => Application.HomeFolder + "/gameres/battleLog";

    public static string GetRecordLogPath() => Application.HomeFolder + "/gameres/syncLog";

    /// <summary>Has no effect: the log of a record lies in its usual place.</summary>
    public static void SetRecordLogFullPath(string? path) => RecordData.SetRecordLogFullPath(path);

    /// <summary>A whole file as text; null when there is none.</summary>
    public static string? GetFileString(string path) => File.Exists(path) ? File.ReadAllText(path) : null;

    /// <summary>Writes a text with a byte-order mark.</summary>
    public static void SaveFile(string data, string path) => File.WriteAllText(path, data, Encoding.UTF8);

    /// <summary>A whole file as text without leading white space.</summary>
    public static string ReadFile(string filePath) => File.ReadAllText(filePath).TrimStart();

    /// <summary>Copies a packaged file to the same place below the writable folder.</summary>
    public static bool CopyFromPackagedAssets(string relativePath)
    {
        string source = $"{Application.PackagedRoot}/{relativePath}";
        try
        {
            string target = FileLocations.ResolveBelow(Application.HomeFolder, relativePath) ?? throw new IOException("The path is refused.");
            byte[] data = FileLocations.Read(source) ?? throw new FileNotFoundException("There is no such file.");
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

    /// <summary>How far the silent patch has got.</summary>
    public static ResourcesUpdater.SilentState GetSilentState() => (ResourcesUpdater.SilentState)Preferences.GetInt(SilentStateKey);

    public static bool HasDownloadFinish() => GetSilentState() > ResourcesUpdater.SilentState.UpLoaclRVLFinish;

    public static void SetDownloadState(bool isDownloading) => isDownloadFinish = isDownloading;

    public static bool IsGameLogEnable() => GameLog.IsDebugLogEnable;

    /// <summary>Switches the game log, and remembers it for the next start.</summary>
    public static void SetGameLogEnable(bool isLogEnable)
    {
        Engine.Log.Info($"GameUitl.SetGameLogEnable: {isLogEnable}");
        GameDebug.Instance.IsGameLogEnable = isLogEnable;
        GameLog.IsDebugLogEnable = GameDebug.Instance.IsGameLogEnable;
        FileManager.SaveGameDebugFile(GameDebug.Instance);
    }

    /// <summary>Switches the engine's own log.</summary>
    public static void SetDebugLogEnable(bool enable) => Engine.Log.Enabled = enable;

    public static void Log(string str) => GameLog.Log(str);

    public static void LogWarning(string str) => GameLog.LogWarning(str);

    public static void LogError(string str) => GameLog.LogError(str);

    public static string GetConfigVersion() => GameLuaBridge.GetConfigVersion();

    /// <summary>Lua on the verification server has loaded its configuration.</summary>
    public static void VerifyServerConfigLoadFinish() => ApplicationHost.Instance?.FinishLoadConfig();

    /// <summary>Frees assets that nobody uses, then memory.</summary>
    public static void GCCollect() => Assets.UnloadUnusedAssets();

    public static void QuitApplication() => Application.Quit();

    /// <summary>Measures the way to a battle server "host:port" in milliseconds. -1: no address, -2: no host with a port.</summary>
    public static void DetectBattleNetwork(string? addr, Action<int> callBack)
    {
        if (NetAddress.Parse(addr) is { } address)
            new DetectTcpNetwork().StartDelayDetect(address.ip!, address.port, callBack);
        else
            callBack(string.IsNullOrEmpty(addr) ? -1 : -2);
    }
}
