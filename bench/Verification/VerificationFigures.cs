/*
 * Prints start time, speed, memory growth, repeatability and scaling of a published server, with
 * the limits in brackets. Each measurement launches new VerifierProcess instances and ends them
 * before the next begins, so the figures don't influence one another. Speed is taken from the
 * times that Verify returns, and throughput from jobs finished in a time window.
 */
using System.Diagnostics;

/// <summary>Measures a published verification server from outside: its start, its speed, what many jobs do to it, and how it scales.</summary>
public static class VerificationFigures
{
    /// <summary>
    /// Runs should stay odd, so that Runs / 2 picks the true middle of the sorted times.
    /// </summary>
    private const int ThreeMinutes = 180, MixedSeconds = 20, ManyJobs = 200, FewJobs = 20, WarmUps = 20, Runs = 31, Processes = 4;

    public static void Print(string published)
    {
        PrintSpeed(published);
        PrintMemory(published);
        PrintAgreement(published);
        // The single process is measured to the end and disposed before the group starts, so the
        // two never compete for processors.
        double one = JobsPerSecond(published, 1), several = JobsPerSecond(published, Processes);
        Console.WriteLine($"long jobs a second: {one:F2} by one process, {several:F2} by {Processes}: {several / one:F2} times (at least 3.4)");
    }

    private static void PrintSpeed(string published)
    {
        using var server = new VerifierProcess(published);
        Console.WriteLine($"registered after {server.StartTime.TotalSeconds:F2} s (at most 2)");
        // Must stay ahead of the warm measurements, since only a new server can show the time of a
        // first job.
        Console.WriteLine($"three minutes of 4 against 40, as the first job: {server.Verify(VerificationJobs.Brawl(ThreeMinutes)).TotalSeconds:F3} s");
        Console.WriteLine($"the same, warm: {MedianSeconds(server, ThreeMinutes):F3} s (at most 1)");
        Console.WriteLine($"the same without a step: {MedianSeconds(server, 0):F3} s (at most 0.1)");
    }

    private static double MedianSeconds(VerifierProcess server, int battleSeconds)
    {
        var job = VerificationJobs.Brawl(battleSeconds);
        // One job object serves all 51 runs, so differences between the times come from the server
        // and not from the input.
        double[] times = [.. Enumerable.Range(0, WarmUps + Runs).Select(_ => server.Verify(job).TotalSeconds)];
        // Cuts off the first 20 times while they are still in order of execution, then takes the
        // median, which a few outliers hardly move.
        return times[WarmUps..].Order().ElementAt(Runs / 2);
    }

    private static void PrintMemory(string published)
    {
        using var server = new VerifierProcess(published);
        double early = 0;
        for (int number = 1; number <= ManyJobs; number++)
        {
            server.Verify(VerificationJobs.Mixed(number, MixedSeconds));
            // Samples once the server has done some work, so the printed ratio shows growth
            // between job 20 and job 200 and not the cost of starting.
            if (number == FewJobs)
                early = server.Memory;
        }
        double late = server.Memory;
        Console.WriteLine($"memory: {early / 1e6:F0} MB after {FewJobs} jobs, {late / 1e6:F0} MB after {ManyJobs}: {late / early:F2} times (at most 1.1)");
    }

    private static void PrintAgreement(string published)
    {
        // Starts a server of its own for each call, plays jobs first to 200 and keeps only the
        // last log. Taking the log each time also clears it, which the next TakeSyncLog relies on.
        string[] LastOf(int first)
        {
            using var server = new VerifierProcess(published, writesSyncLog: true);
            string[] steps = [];
            for (int number = first; number <= ManyJobs; number++)
            {
                server.Verify(VerificationJobs.Mixed(number, MixedSeconds));
                steps = server.TakeSyncLog();
            }
            return steps;
        }
        // LastOf(200) plays a single job, LastOf(1) the whole series ending in the same job. If
        // earlier jobs have no influence, both logs agree in full.
        string[] alone = LastOf(ManyJobs);
        // The common prefix ends at the first line that differs, even if later lines match again.
        int same = alone.AsSpan().CommonPrefixLength(LastOf(1));
        Console.WriteLine($"the last of {ManyJobs} mixed jobs has {same} of its {alone.Length} steps as it has them alone (all)");
    }

    private static double JobsPerSecond(string published, int processes)
    {
        var servers = Enumerable.Range(0, processes).Select(_ => new VerifierProcess(published)).ToList();
        try
        {
            // Neighbours are often two threads of one core, which a virtual machine does not tell its scheduler.
            for (int i = 0; i < processes && Environment.ProcessorCount >= 2 * processes; i++)
                servers[i].KeepOn(2 * i);
            // The first round warms up, and other guests of the host disturb some more.
            return Enumerable.Range(0, 4).Max(_ => Work(servers));
        }
        finally
        {
            // Runs even if a round throws, so that no server process or temporary folder stays
            // behind.
            servers.ForEach(server => server.Dispose());
        }
    }

    private static double Work(List<VerifierProcess> servers)
    {
        var job = VerificationJobs.Brawl(ThreeMinutes);
        // The tasks must all be running before the first Result blocks. ConvertAll ensures this
        // because it builds the whole list first.
        return servers.ConvertAll(server => Task.Run(() =>
        {
            var (watch, jobs) = (Stopwatch.StartNew(), 0);
            for (; watch.Elapsed.TotalSeconds < 3; jobs++)
                server.Verify(job);
            // Divides by the time that really passed, because the loop checks the clock only
            // between jobs: two jobs of 2 s give 2 / 4 = 0.5, not 2 / 3.
            return jobs / watch.Elapsed.TotalSeconds;
        })).Sum(rate => rate.Result);
    }
}
