using Newtonsoft.Json;

namespace Frameward.VerifyServer;

/// <summary>The settings of the verification server, which are described in docs/verification.md.</summary>
public sealed class AppConfig
{
    /// <summary>The content build number, which is sent with each result.</summary>
    public static string configVersion = "";

    private static AppConfig? instance;

    /// <summary>The secret for the replay server. It must not be logged.</summary>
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

    // The following settings have no effect. They are only printed at startup.
    public bool isSaveMemCheatLog;
    public bool isSaveVerifyInfo;
    public bool ignoreVersionMatch;
    public bool isSaveSyncLog;

    /// <summary>The settings, or null before they are loaded.</summary>
    public static AppConfig? Instance => instance;

    /// <summary>Loads the content version and the settings. Returns false if the settings file does not exist or is empty.</summary>
    /// <exception cref="InvalidDataException">A file is not valid JSON.</exception>
    public static bool InitConfig(string path)
    {
        LoadVersion();
        instance = GameUtil.GetFileString(ResolveSettingsPath(path)) is { } json ? Deserialize<AppConfig>(json) : null;
        return instance != null;
    }

    /// <summary>Returns the full path of a settings file. The given path is relative to the folder that contains the content package.</summary>
    public static string ResolveSettingsPath(string path) => Path.GetFullPath($"{Application.ContentPath}/../{path}");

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

/// <summary>The client config file that ships with the content package. Contains the content build number.</summary>
public sealed class ClientConfig
{
    public string? protoVersion;
    public string? resBuildCode;
}
