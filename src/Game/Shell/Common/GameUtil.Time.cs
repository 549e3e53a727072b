using System.Diagnostics;

namespace Frameward.Game.Shell.Common;

// Functions for measuring real time. The battle simulation must not use them, because it must be deterministic.
public static partial class GameUtil
{
    private static readonly Stopwatch _stopwatch = Stopwatch.StartNew();

    /// <summary>Time measurements by tag: the start time and the measured duration, both in seconds.</summary>
    public static Dictionary<string, (float Start, float Cost)> AnalysisTagDic { get; set; } = [];

    /// <summary>Returns the current Unix time in ms.</summary>
    public static long GetMsTimestamp() => (long)GetTimeSinceEpoch().TotalMilliseconds;

    public static string CurrentTimeStamp() => Math.Round(GetTimeSinceEpoch().TotalMilliseconds).ToString("0");

    /// <summary>Returns the current Unix time in seconds, rounded to the nearest second.</summary>
    public static int GetCurrentTimeStamp() => (int)(long)Math.Round(GetTimeSinceEpoch().TotalSeconds);

    /// <summary>Returns the current Unix time in seconds. During daylight saving time, the result is usually one hour ahead.</summary>
    public static int GetCurrentTimeUnix() => (int)(long)(DateTime.Now - DateTime.UnixEpoch.ToLocalTime()).TotalSeconds;

    /// <summary>Formats a duration in seconds as hours, minutes and seconds. Whole days are dropped, so 25 hours becomes 01:00:00.</summary>
    public static string TimeParse(int value, string format = "HH:mm:ss") =>
        value < 0 ? "00:00:00" : DateTime.MinValue.AddSeconds(value).ToString(format);

    public static void StartTimeAnalysis(string tag) => AnalysisTagDic[tag] = (StopwatchSeconds, 0);

    /// <summary>Returns a message with the time in seconds since <see cref="StartTimeAnalysis"/> was called for the tag.</summary>
    public static string StopTimeAnalysis(string tag, bool isLog)
    {
        if (!AnalysisTagDic.TryGetValue(tag, out var entry))
            return "";
        float cost = StopwatchSeconds - entry.Start;
        AnalysisTagDic[tag] = (entry.Start, cost);
        string message = $"[Analysis] tag: {tag}, timeCost: {cost}";
        if (isLog)
            GameLog.Log(message);
        return message;
    }

    /// <summary>Logs all measurements, longest first.</summary>
    public static void SortTimeAnalysis()
    {
        foreach (var (tag, entry) in AnalysisTagDic.OrderByDescending(pair => pair.Value.Cost))
            GameLog.Log($"[SortTimeAnalysis], tag: {tag}, timeCost: {entry.Cost}");
    }

    /// <summary>Uses a stopwatch, because the frame clock does not advance during a frame.</summary>
    private static float StopwatchSeconds => (float)_stopwatch.Elapsed.TotalSeconds;

    private static TimeSpan GetTimeSinceEpoch() => DateTime.UtcNow - DateTime.UnixEpoch;
}
