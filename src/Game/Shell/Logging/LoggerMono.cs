using System.Text;
using Frameward.Game.Shell.Sdk;
using Newtonsoft.Json;

namespace Frameward.Game.Shell.Logging;

/// <summary>Sends the first exception that is logged after startup to the log server. Scripts set the address of the server.</summary>
public class LoggerMono : MonoSingleton<LoggerMono>
{
    private const string DebugLogUrlPath = "/stats/game/debug";

    private readonly LogSetting _logEntry = new();
    private bool isFirst = true;
    private string _url = "";

    public void SetLogConfig(string url, string channel, string app_ver, string res_ver, int server_id, string user_id, string role_id, string role_name)
    {
        _url = url;
        _logEntry.channel = channel;
        _logEntry.app_ver = app_ver;
        _logEntry.res_ver = res_ver;
        _logEntry.server_id = server_id;
        _logEntry.user_id = user_id;
        _logEntry.role_id = role_id;
        _logEntry.role_name = role_name;
    }

    /// <summary>Sends a record to the log server without waiting for a response.</summary>
    public void SetDebug(string? sendUrl, string log, string ext)
    {
        if (string.IsNullOrEmpty(sendUrl))
            return;
        _logEntry.time = GameUtil.GetCurrentTimeStamp();
        _logEntry.log = log;
        _logEntry.ext = ext;
        Http.Post(sendUrl + DebugLogUrlPath, Encoding.UTF8.GetBytes(JsonConvert.SerializeObject(_logEntry)), "application/json").Send();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        Log.Received += OnLogCallBack;
    }

    protected override void OnDestroy()
    {
        Log.Received -= OnLogCallBack;
        base.OnDestroy();
    }

    private void OnLogCallBack(LogLine line)
    {
        if (line.Severity != LogSeverity.Exception || !isFirst)
            return;
        isFirst = false;
        string stack = line.StackTrace == "" ? Environment.StackTrace : line.StackTrace;
        SetDebug(_url, $"{line.Severity}：{line.Text}\n{stack}", GameSdkManager.GetDevInfo());
    }
}

/// <summary>The JSON record for the log server. The fields are written in declaration order.</summary>
public class LogSetting
{
    public string channel = "";
    public string app_ver = "";
    public string res_ver = "";
    public int server_id;
    public string user_id = "";
    public string role_id = "";
    public string role_name = "";
    public string log = "";
    public int time;
    public string ext = "";
}
