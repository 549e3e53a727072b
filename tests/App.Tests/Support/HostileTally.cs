using System.Diagnostics;
using System.Runtime;

namespace Frameward.App.Tests.Online;

/// <summary>The longest frames of a run and the memory that it took, told at its end.</summary>
public sealed class HostileTally(string who)
{
    private const string ThreadTimes = "/proc/thread-self/schedstat";

    private readonly List<(double Ms, string What)> _longest = [];
    private readonly long _before = GC.GetTotalMemory(forceFullCollection: true);
    private long _most, _last;

    public static double MsOf(Action frame)
    {
        double start = NowMs();
        frame();
        return NowMs() - start;
    }

    public void Add(double ms, Func<string> what)
    {
        if (_longest.Count == 5 && ms <= _longest[^1].Ms)
            return;
        _longest.Add((ms, what()));
        _longest.Sort((a, b) => b.Ms.CompareTo(a.Ms));
        _longest.RemoveRange(Math.Min(5, _longest.Count), Math.Max(0, _longest.Count - 5));
    }

    // The time of this thread on its processor, where the system tells it: so a busy machine changes the figures less.
    // What it spent on compiling does not count, since the programs are published compiled.
    private static double NowMs()
    {
        double spent = File.Exists(ThreadTimes)
            ? long.Parse(File.ReadAllText(ThreadTimes).Split(' ')[0]) / 1e6
            : Stopwatch.GetElapsedTime(0).TotalMilliseconds;
        return spent - JitInfo.GetCompilationTime(currentThread: true).TotalMilliseconds;
    }

    /// <summary>Looks at the memory, best while a battle still stands.</summary>
    public void Weigh()
    {
        _last = GC.GetTotalMemory(forceFullCollection: true) - _before;
        _most = Math.Max(_most, _last);
    }

    public void Print(string asked)
    {
        string text = $"{who}: {asked}; the longest frame took {_longest[0].Ms:F0} ms, and memory grew by up to {_most / 1e6:F0} MB, {_last / 1e6:F0} MB at the end\n"
            + string.Concat(_longest.Select(frame => $"  {frame.Ms:F0} ms: {frame.What[..Math.Min(150, frame.What.Length)]}\n"));
        if (Environment.GetEnvironmentVariable("HOSTILE_TALLY") is { } file)
            File.AppendAllText(file, text);
        else
            Console.Error.Write(text);
    }
}
