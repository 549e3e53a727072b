using System.Globalization;
using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.FrameSync;
using Frameward.Game.Config;

namespace Frameward.VerifyServer;

/// <summary>The main component of the verification server.</summary>
/// <remarks>It replays recorded battles and reports the results.</remarks>
public sealed partial class VerifyMain : Component
{
    /// <summary>The exit code if the server cannot start or shuts down because of an error.</summary>
    public const int FailureExitCode = 1;

    private const string configPath = "config/appConfig.json";
    private const string m_ErrLogPreFix = "Error";
    private const int MinTimeScale = 10;
    private const float EnvCheckIntervalSeconds = 3;

    /// <summary>The time scale for battles.</summary>
    private int coreSample = 100;

    private string verifyVersion = "";
    private bool m_IsFirstError;
    private bool _isPrepared;

    public static VerifyMain? Instance { get; private set; }

    /// <summary>The frame timing used while the server waits for a job. With this timing, the server sleeps between frames to save CPU time.</summary>
    internal static FrameTiming IdleTiming => FrameTiming.RealTime(60);

    private static FrameTiming JobTiming => FrameTiming.FixedStep(60);
    private static AppConfig Config => AppConfig.Instance!;

    /// <summary>Creates the server. It starts in the next frame.</summary>
    public static VerifyMain Create() => new SceneObject("Application") { KeepOnSceneChange = true }.Add<VerifyMain>();

    /// <summary>Called when Lua has loaded the configuration tables.</summary>
    public void LuaLoadFinish() => StartCoroutine(CheckEnv());

    /// <summary>Compares all tables in the database with their JSON sources, spread over several frames.</summary>
    public void CheckDB()
    {
        GameLog.Log("CheckDB...");
        StartCoroutine(CompareTablesWithJson());
    }

    /// <summary>Prints the reason, even if the log is disabled, and shuts down the server.</summary>
    internal static void QuitWithError(string reason)
    {
        Log.WriteToConsole(reason, isError: true);
        Application.Quit(FailureExitCode);
    }

    protected override void OnCreate() => Instance = this;

    protected override void OnStart()
    {
        try
        {
            ResetLocalSampleFolder();
            Log.Info(DateTime.Now.ToString("yyyy-MM-dd HH:mm:ss", CultureInfo.InvariantCulture) + " init appConfig.json...");
            if (AppConfig.InitConfig(configPath))
                ApplyConfig();
            else
                QuitWithError($"init appConfig.json err! {AppConfig.ResolveSettingsPath(configPath)} is missing or empty.");
        }
        catch (Exception e)
        {
            QuitWithError(e.Message);
        }
    }

    protected override void OnUpdate()
    {
        UpdateConnectionTimers(Clock.RealDeltaTime);
        FailJobIfStalled();
    }

    // Restores the time scale after all other updates, because battles may change it, for example for slow motion.
    protected override void OnLateUpdate() => Clock.TimeScale = coreSample;

    protected override void OnDestroy()
    {
        Log.Received -= OnLogCallBack;
        VerifyTcpNetwork.Instance.Dispose();
        if (Instance == this)
            Instance = null;
    }

    private static IEnumerator<Wait> CompareTablesWithJson()
    {
        GameUtil.CheckBattleConfig();
        yield return Wait.For(DataManager.CompareDatabaseWithJson(static table => GameLog.Log("start check " + table.ConfigName)));
        GameLog.Log("Total number of files checked " + DataManager.InitList.Count);
    }

    private static void ApplyFrameSyncSettings()
    {
        FrameSyncMgr.IsWriteLog = Config.syncLogEnable;
        FrameSyncMgr.IsWriteRecord = Config.recordEnable;
    }

    private void ApplyConfig()
    {
        verifyVersion = AppConfig.configVersion;
        coreSample = Math.Max(Config.coreSample, MinTimeScale);
        Log.Enabled = GameLog.IsDebugLogEnable = Config.logEnable;
        Log.ReportErrorsWhenDisabled = true;
        Log.Received += OnLogCallBack;
        GameLog.Log(CreateStartupBanner());
        ApplyFrameSyncSettings();
        Preferences.Set("SyncWriteRecord", Config.recordEnable ? 1 : 0); // otherwise each battle would disable recording again
        (IsLocalMode, IsLocalLoopRunRecord, LocalFileName) = (Config.isLocalMode, Config.isLocalLoopRunRecord, Config.localFileName ?? "");
        GameUtil.ASSETBUNDLE_LOAD = false;
        SceneObject.GetOrAdd<VerifyServerEnv>();
    }

    private string CreateStartupBanner() =>
        "<color=#00ff00>------VERIFY SERVER LAUNCH-------</color>\n"
        + $"------VERSION-{Application.Version}_{verifyVersion}-------\n"
        + $"verifyVersion: {verifyVersion}, coreSample: {coreSample}, logEnable: {Config.logEnable}, recordEnable: {Config.recordEnable}"
        + $", isSaveMemoryCheatLog: {Config.isSaveMemCheatLog}, syncLogEnable: {Config.syncLogEnable}, isSaveVerifyInfo: {Config.isSaveVerifyInfo}\n"
        + $"isLocalMode: {Config.isLocalMode}, ignoreVersionMatch: {Config.ignoreVersionMatch}, isSaveSyncLog: {Config.isSaveSyncLog}"
        + $", isStopSendResult: {Config.isStopSendResult}\n";

    private IEnumerator<Wait> CheckEnv()
    {
        do
        {
            Log.Info("VerifyMain CheckEnv");
            yield return Wait.Seconds(EnvCheckIntervalSeconds);
        }
        while (VerifyServerEnv.Instance is not { IsInit: true });
        if (!_isPrepared)
            PrepareVerifyServer();
    }

    private void PrepareVerifyServer()
    {
        try
        {
            GameUtil.CheckBattleConfig();
            Log.Info("prepare verify server...");
            Log.Info("configuration version: " + DataManager.Instance.ConfigChecksum);
            Directory.CreateDirectory(GameUtil.GetRecordLogPath());
            if (IsLocalMode)
                QueueLocalJobFiles();
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            QuitWithError(e.Message);
            return;
        }
        _isPrepared = true;
        if (IsLocalMode)
            VerifyLocalFile(GetRunRecordName());
        else
            StartVerifyServer();
    }

    /// <summary>Writes the first exception of each job to a file. During startup, also prints errors to the console if the log is disabled.</summary>
    private void OnLogCallBack(LogLine line)
    {
        if (!_isPrepared && !Log.Enabled)
            Log.WriteToConsole(line.Text, isError: true);
        if (line.Severity != LogSeverity.Exception || !m_IsFirstError)
            return;
        m_IsFirstError = false;
        string folder = Directory.CreateDirectory(GameUtil.GetRecordLogPath()).FullName;
        string stack = line.StackTrace == "" ? Environment.StackTrace : line.StackTrace;
        File.AppendAllLines($"{folder}/{m_ErrLogPreFix}_{ClientPlayer.PlayerId}_{BattleUid}.err", [$"{line.Severity}：{line.Text}\n{stack}"]);
    }
}
