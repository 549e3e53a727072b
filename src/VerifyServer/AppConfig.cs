using Newtonsoft.Json;

namespace Frameward.VerifyServer;

/// <summary>The settings of the verification server. docs/verification.md tells what each does.</summary>
public sealed class AppConfig
{
    /// <summary>The build of the content, which every answer names.</summary>
    public static string configVersion = "";

    private static AppConfig? instance;

    /// <summary>A secret: it goes to the replay server and into no log.</summary>
    public string? serverKey;

    public string? replayServerIp;
    public int replayServerPort;
    public bool logEnable;
    public int coreSample = 100;
    public bool recordEnable;
    public bool syncLogEnable;
    public bool isLocalMode;
    public bool isLocalLoopRunRecord;
    public string? localFileName = "";
    public bool isStopSendResult;

    // These only appear in the banner.
    public bool isSaveMemCheatLog;
    public bool isSaveVerifyInfo;
    public bool ignoreVersionMatch;
    public bool isSaveSyncLog;

    /// <summary>Null before the settings are read.</summary>
    public static AppConfig? Instance => instance;

    /// <summary>Reads the version and the settings. False when their file is missing or empty.</summary>
    /// <exception cref="InvalidDataException">A file is no JSON of its kind.</exception>
    public static bool InitConfig(string path)
    {
        LoadVersion();
        instance = GameUtil.GetFileString(GetFullPath(path)) is { } json ? Deserialize<AppConfig>(json) : null;
        return instance != null;
    }

    /// <summary>Settings lie beside the content package, where they can be edited.</summary>
    public static string GetFullPath(string path) => Path.GetFullPath($"{Application.DataPath}/../{path}");

    public static void LoadVersion()
    {
        if (Assets.Load<TextAsset>(nameof(ClientConfig)) is not { } file || Deserialize<ClientConfig>(file.Text) is not { } client)
            return;
        Log.Info("resBuildCode: " + client.resBuildCode);
        configVersion = client.resBuildCode ?? "";
    }

    public static T? Deserialize<T>(string json)
    {
        try
        {
            return JsonConvert.DeserializeObject<T>(json);
        }
        catch (JsonException e)
        {
            throw new InvalidDataException($"JSON Deserialize object: {typeof(T).FullName} err: {e.Message}");
        }
    }
}

/// <summary>The packaged file that names the build of the content.</summary>
public sealed class ClientConfig
{
    public string? protoVersion;
    public string? resBuildCode;
}
