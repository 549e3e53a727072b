using Frameward.App.Tests.Online;
using Frameward.LocalServer;
using Netprotocol;

namespace Frameward.App.Tests.Verification;

/// <summary>
/// Measures the worst frame times of the verification server while it processes tampered recordings. Takes several minutes and needs an idle machine, so only
/// bench/hostile runs it.
/// </summary>
public sealed class TamperedRecordingBenchmark
{
    private const double SlowFrameThresholdMs = 50;
    private const int MaxRetries = 3;

    private static readonly string[] SetupNames = ["Causeway", "Undercroft", "Duel", "Endless"];

    private double _longestFrameMs;
    private uint _stepBeforeLongestFrame;

    [Fact(Explicit = true)]
    public void MeasureFrameTimeWithTamperedRecordings()
    {
        int count = int.Parse(Environment.GetEnvironmentVariable("HOSTILE_COUNT") ?? "200");
        int seed = int.Parse(Environment.GetEnvironmentVariable("HOSTILE_SEED") ?? "1");
        var validJobs = SetupNames.Select(name => new BattleVerifyReqNet
        {
            RecordInfo = new BattleRecordInfo { BattleInfo = BattleInfoBuilder.Build(BattleSetup.Read(name, SampleFiles.Read), 1) },
        }).ToArray();
        var hostile = new MaliciousMessageGenerator(seed);
        using var verifier = new TestVerificationServer(new { logEnable = false }) { RunFrame = RunAndMeasureFrame };
        verifier.Verify(validJobs[0]);
        var tally = new PerformanceReport("verifier");
        var answers = new Dictionary<int, int>();
        for (int number = 0; number < count; number++)
        {
            var job = hostile.CreateVerificationRequest(validJobs[number % validJobs.Length]);
            int code = 0;
            double longestMs = double.MaxValue;
            // Repeat the verification if it was slow, because other processes may have caused the delay.
            for (int play = 0; play <= MaxRetries && longestMs > SlowFrameThresholdMs; play++)
            {
                _longestFrameMs = 0;
                code = verifier.Verify(job).RetCode;
                longestMs = Math.Min(longestMs, _longestFrameMs);
            }
            tally.Add(longestMs, () => $"record {number}, after step {_stepBeforeLongestFrame}");
            answers[code] = answers.GetValueOrDefault(code) + 1;
            if (number % 100 == 0)
                tally.RecordMemoryGrowth();
            verifier.LogLines.Clear();
        }
        tally.RecordMemoryGrowth();
        tally.Print($"{count} records, number of jobs by result code: {string.Join(", ", answers.Select(one => $"{one.Key}: {one.Value}"))}");
    }

    // Runs one server frame. If a battle is running, also measures the CPU time of the frame.
    private bool RunAndMeasureFrame(double seconds)
    {
        var battle = BattleMain.Instance.Battle;
        if (battle?.IsBattleStart() != true)
            return MainLoop.RunFrame(seconds);
        bool isRunning = false;
        uint step = FrameSyncMgr.Instance.GetCurRunFrame;
        double ms = PerformanceReport.MeasureCpuMs(() => isRunning = MainLoop.RunFrame(seconds));
        if (ms > _longestFrameMs && BattleMain.Instance.Battle == battle)
            (_longestFrameMs, _stepBeforeLongestFrame) = (ms, step);
        return isRunning;
    }
}
