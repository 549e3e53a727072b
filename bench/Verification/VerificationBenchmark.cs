/*
 * Prints figures for a published server, most of them next to the limit they should meet. Print
 * runs the measurements one after another, and each starts its own VerifierProcess instances and
 * disposes them, so that no state or load leaks into the next. The jobs come from
 * VerificationJobs, and the times from VerifierProcess.Verify or a stopwatch around it.
 */
using System.Diagnostics;

/// <summary>Measures a published verification server from outside: start time, speed, memory after many jobs, and scaling over processes.</summary>
public static class VerificationBenchmark
{
    /// <summary>
    /// MeasuredRuns is odd, so the median is a single element: 31 / 2 = 15 has 15 times on either
    /// side.
    /// </summary>
    private const int LongBattleSeconds = 180, MixedBattleSeconds = 20, TotalJobs = 200, FirstMemorySample = 20, WarmUpRuns = 20, MeasuredRuns = 31,
        ProcessCount = 4;

    public static void Print(string gameFolder)
    {
        PrintSpeed(gameFolder);
        PrintMemory(gameFolder);
        PrintDeterminism(gameFolder);
        // The limit of 3.4 for four processes is 85 % of perfect scaling.
        double one = MeasureJobsPerSecond(gameFolder, 1), several = MeasureJobsPerSecond(gameFolder, ProcessCount);
        Console.WriteLine($"long jobs per second: {one:F2} with one process, {several:F2} with {ProcessCount}: factor {several / one:F2} (at least 3.4)");
    }

    private static void PrintSpeed(string gameFolder)
    {
        using var server = new VerifierProcess(gameFolder);
        Console.WriteLine($"registered after {server.StartTime.TotalSeconds:F2} s (at most 2)");
        // Has to be the first job on this server, because it shows the cost before warm-up. The
        // job is built before Verify starts its clock.
        Console.WriteLine($"three-minute battle of 4 heroes against 40 monsters, first job: {server.Verify(VerificationJobs.CreateLargeBattle(LongBattleSeconds)).TotalSeconds:F3} s");
        Console.WriteLine($"the same battle after warm-up: {MeasureMedianSeconds(server, LongBattleSeconds):F3} s (at most 1)");
        // Zero seconds give a record without frames, which leaves the fixed cost of a job.
        Console.WriteLine($"the same battle without logic steps: {MeasureMedianSeconds(server, 0):F3} s (at most 0.1)");
    }

    private static double MeasureMedianSeconds(VerifierProcess server, int battleSeconds)
    {
        var job = VerificationJobs.CreateLargeBattle(battleSeconds);
        double[] times = [.. Enumerable.Range(0, WarmUpRuns + MeasuredRuns).Select(_ => server.Verify(job).TotalSeconds)];
        // Drops the warm-up runs before sorting. Sorting first would mix slow early runs into the
        // median.
        return times[WarmUpRuns..].Order().ElementAt(MeasuredRuns / 2);
    }

    private static void PrintMemory(string gameFolder)
    {
        using var server = new VerifierProcess(gameFolder);
        double firstMemory = 0;
        for (int number = 1; number <= TotalJobs; number++)
        {
            server.Verify(VerificationJobs.CreateMixedBattle(number, MixedBattleSeconds));
            // The baseline is taken after 20 jobs and not at the start, so that initial loading
            // doesn't count as growth.
            if (number == FirstMemorySample)
                firstMemory = server.MemoryBytes;
        }
        double finalMemory = server.MemoryBytes;
        Console.WriteLine($"memory: {firstMemory / 1e6:F0} MB after {FirstMemorySample} jobs, {finalMemory / 1e6:F0} MB after {TotalJobs}: factor {finalMemory / firstMemory:F2} (at most 1.1)");
    }

    private static void PrintDeterminism(string gameFolder)
    {
        // Runs the jobs from first to TotalJobs on a new server and returns the log of the last.
        // The log is taken after every job because TakeSyncLog expects a single file and deletes
        // it.
        string[] GetLastSyncLog(int first)
        {
            using var server = new VerifierProcess(gameFolder, writesSyncLog: true);
            string[] steps = [];
            for (int number = first; number <= TotalJobs; number++)
            {
                server.Verify(VerificationJobs.CreateMixedBattle(number, MixedBattleSeconds));
                steps = server.TakeSyncLog();
            }
            return steps;
        }
        // Job 200 runs alone here and after 199 others below. State left behind by earlier jobs
        // would show as a difference. As 200 is divisible by 5, this job is the large battle.
        string[] expectedSteps = GetLastSyncLog(TotalJobs);
        // Counts equal lines up to the first difference, so the number also tells where the runs
        // diverge.
        int same = expectedSteps.AsSpan().CommonPrefixLength(GetLastSyncLog(1));
        Console.WriteLine($"job {TotalJobs} of a series has {same} of {expectedSteps.Length} steps in common with a run on a new server (all required)");
    }

    private static double MeasureJobsPerSecond(string gameFolder, int processes)
    {
        var servers = Enumerable.Range(0, processes).Select(_ => new VerifierProcess(gameFolder)).ToList();
        try
        {
            // Uses every second processor, because adjacent ones are often two threads of one core. Virtual machines hide this from the scheduler.
            for (int i = 0; i < processes && Environment.ProcessorCount >= 2 * processes; i++)
                servers[i].PinToProcessor(2 * i);
            // Takes the best of four rounds. The first one warms up, and other virtual machines on the host can slow down the rest.
            return Enumerable.Range(0, 4).Max(_ => RunJobsInParallel(servers));
        }
        finally
        {
            servers.ForEach(server => server.Dispose());
        }
    }

    private static double RunJobsInParallel(List<VerifierProcess> servers)
    {
        var job = VerificationJobs.CreateLargeBattle(LongBattleSeconds);
        // ConvertAll starts all tasks at once, before Sum waits for the first result. A lazy
        // Select would run the servers one after another.
        return servers.ConvertAll(server => Task.Run(() =>
        {
            var (watch, jobs) = (Stopwatch.StartNew(), 0);
            for (; watch.Elapsed.TotalSeconds < 3; jobs++)
                server.Verify(job);
            // The last job may end after the 3 seconds, so the rate uses the real time: four jobs
            // of 0.8 s give 4 / 3.2 = 1.25. This time includes the wait until the server is ready
            // again, which Verify leaves out of its result.
            return jobs / watch.Elapsed.TotalSeconds;
        })).Sum(rate => rate.Result);
    }
}
