using System.Diagnostics;

namespace Frameward.Game.Shell.Common;

// Clocks of the machine and a table of stopwatches. None of this enters a battle.
public static partial class GameUtil
{
    private static readonly Stopwatch _stopwatch = Stopwatch.StartNew();

    /// <summary>Start and cost in seconds of what is measured, by tag.</summary>
    public static Dictionary<string, (float Start, float Cost)> AnalysisTagDic { get; set; } = [];

    /// <summary>Milliseconds since 1970.</summary>
    public static long GetMsTimestamp() => (long)GetTimeSinceEpoch().TotalMilliseconds;

    public static string CurrentTimeStamp() => Math.Round(GetTimeSinceEpoch().TotalMilliseconds).ToString("0");

    /// <summary>Seconds since 1970, rounded.</summary>
    public static int GetCurrentTimeStamp() => (int)(long)Math.Round(GetTimeSinceEpoch().TotalSeconds);

    /// <summary>Whole seconds since 1970, by local time.</summary>
    public static int GetCurrentTimeUnix() => (int)(long)(DateTime.Now - DateTime.UnixEpoch.ToLocalTime()).TotalSeconds;

    /// <summary>Seconds as a time of day; whole days are left out.</summary>
    public static string TimeParse(int value, string format = "HH:mm:ss") =>
        value < 0 ? "00:00:00" : DateTime.MinValue.AddSeconds(value).ToString(format);

    public static void StartTimeAnalysis(string tag) => AnalysisTagDic[tag] = (ElapsedSeconds, 0);

    /// <summary>What has passed since the start of a tag. It may be asked again.</summary>
    public static string StopTimeAnalysis(string tag, bool isLog)
    {
        if (!AnalysisTagDic.TryGetValue(tag, out var entry))
            return "";
        float cost = ElapsedSeconds - entry.Start;
        AnalysisTagDic[tag] = (entry.Start, cost);
        string message = $"[Analysis] tag: {tag}, timeCost: {cost}";
        if (isLog)
            GameLog.Log(message);
        return message;
    }

    /// <summary>Logs all tags, the most expensive first.</summary>
    public static void SortTimeAnalysis()
    {
        foreach (var (tag, entry) in AnalysisTagDic.OrderByDescending(pair => pair.Value.Cost))
            GameLog.Log($"[SortTimeAnalysis], tag: {tag}, timeCost: {entry.Cost}");
    }

    /// <summary>Runs on within a frame, so that the steps of one can be measured.</summary>
    private static float ElapsedSeconds => (float)_stopwatch.Elapsed.TotalSeconds;

    private static TimeSpan GetTimeSinceEpoch() => DateTime.UtcNow - DateTime.UnixEpoch;
}
