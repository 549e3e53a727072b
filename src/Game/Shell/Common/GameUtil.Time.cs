using System.Diagnostics;

namespace Frameward.Game.Shell.Common;

// System clocks and time measurements. Battles do not depend on them.
public static partial class GameUtil
{
    private static readonly Stopwatch _stopwatch = Stopwatch.StartNew();

    /// <summary>The start time and the measured duration in seconds, by tag.</summary>
    public static Dictionary<string, (float Start, float Cost)> AnalysisTagDic { get; set; } = [];

    /// <summary>Returns the milliseconds since 1970 (UTC).</summary>
    public static long GetMsTimestamp() => (long)GetTimeSinceEpoch().TotalMilliseconds;

    public static string CurrentTimeStamp() => Math.Round(GetTimeSinceEpoch().TotalMilliseconds).ToString("0");

    /// <summary>Returns the seconds since 1970 (UTC), rounded.</summary>
    public static int GetCurrentTimeStamp() => (int)(long)Math.Round(GetTimeSinceEpoch().TotalSeconds);

    /// <summary>Returns the seconds since 1970, rounded down and computed from the local time.</summary>
    public static int GetCurrentTimeUnix() => (int)(long)(DateTime.Now - DateTime.UnixEpoch.ToLocalTime()).TotalSeconds;

    /// <summary>Formats a number of seconds as a time of day. Full days are ignored.</summary>
    public static string TimeParse(int value, string format = "HH:mm:ss") =>
        value < 0 ? "00:00:00" : DateTime.MinValue.AddSeconds(value).ToString(format);

    public static void StartTimeAnalysis(string tag) => AnalysisTagDic[tag] = (ElapsedSeconds, 0);

    /// <summary>Returns the time since the measurement with this tag was started, as a message. Can be called several times.</summary>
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

    /// <summary>Logs all measurements, the longest first.</summary>
    public static void SortTimeAnalysis()
    {
        foreach (var (tag, entry) in AnalysisTagDic.OrderByDescending(pair => pair.Value.Cost))
            GameLog.Log($"[SortTimeAnalysis], tag: {tag}, timeCost: {entry.Cost}");
    }

    /// <summary>Unlike the frame clock, it advances during a frame, so that single steps can be measured.</summary>
    private static float ElapsedSeconds => (float)_stopwatch.Elapsed.TotalSeconds;

    private static TimeSpan GetTimeSinceEpoch() => DateTime.UtcNow - DateTime.UnixEpoch;
}
