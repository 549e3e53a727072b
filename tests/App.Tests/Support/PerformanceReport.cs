using System.Diagnostics;
using System.Runtime;

namespace Frameward.App.Tests.Online;

/// <summary>Measures frame times and memory usage, and prints the longest frames.</summary>
public sealed class PerformanceReport(string programName)
{
    private const string ThreadCpuTimeFile = "/proc/thread-self/schedstat";

    private readonly List<(double Ms, string What)> _longestFrames = [];
    private readonly long _initialMemoryBytes = GC.GetTotalMemory(forceFullCollection: true);
    private long _maxMemoryGrowthBytes, _lastMemoryGrowthBytes;

    public static double MeasureCpuMs(Action frame)
    {
        double start = NowMs();
        frame();
        return NowMs() - start;
    }

    public void Add(double ms, Func<string> describe)
    {
        if (_longestFrames.Count == 5 && ms <= _longestFrames[^1].Ms)
            return;
        _longestFrames.Add((ms, describe()));
        _longestFrames.Sort((a, b) => b.Ms.CompareTo(a.Ms));
        _longestFrames.RemoveRange(Math.Min(5, _longestFrames.Count), Math.Max(0, _longestFrames.Count - 5));
    }

    // Returns the CPU time of the current thread in ms, excluding JIT compilation. Uses the wall-clock time if the CPU time is unavailable.
    private static double NowMs()
    {
        double threadMs = File.Exists(ThreadCpuTimeFile)
            ? long.Parse(File.ReadAllText(ThreadCpuTimeFile).Split(' ')[0]) / 1e6
            : Stopwatch.GetElapsedTime(0).TotalMilliseconds;
        return threadMs - JitInfo.GetCompilationTime(currentThread: true).TotalMilliseconds;
    }

    /// <summary>
    /// Records the growth in memory usage since this report was created. Only meaningful if the number of loaded battles is the same as it was then.
    /// </summary>
    public void RecordMemoryGrowth()
    {
        _lastMemoryGrowthBytes = GC.GetTotalMemory(forceFullCollection: true) - _initialMemoryBytes;
        _maxMemoryGrowthBytes = Math.Max(_maxMemoryGrowthBytes, _lastMemoryGrowthBytes);
    }

    public void Print(string workload)
    {
        string text = $"{programName}: {workload}; the longest frame took {_longestFrames[0].Ms:F0} ms, "
            + $"and memory grew by up to {_maxMemoryGrowthBytes / 1e6:F0} MB, {_lastMemoryGrowthBytes / 1e6:F0} MB at the end\n"
            + string.Concat(_longestFrames.Select(frame => $"  {frame.Ms:F0} ms: {frame.What[..Math.Min(150, frame.What.Length)]}\n"));
        if (Environment.GetEnvironmentVariable("HOSTILE_TALLY") is { } file)
            File.AppendAllText(file, text);
        else
            Console.Error.Write(text);
    }
}
