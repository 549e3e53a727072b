namespace Frameward.LocalServer;

/// <summary>Compares the checksums that the clients send for each logic step. The first checksum of a step is the reference for the others.</summary>
public sealed class ChecksumComparer(long battleUid)
{
    /// <summary>The maximum number of steps between the fastest and the slowest client (about two minutes).</summary>
    private const int MaxStepDifference = 4096;

    private const int MaxChecksumLength = 64;

    private readonly (uint Step, int Seat, string? Checksum)[] _firstReports = new (uint, int, string?)[MaxStepDifference];

    public int ComparisonCount { get; private set; }

    /// <summary>The first logic step for which two clients had different checksums.</summary>
    public uint? FirstMismatchedStep { get; private set; }

    internal void Add(int seat, uint step, string checksum)
    {
        ref var firstReport = ref _firstReports[step % MaxStepDifference];
        if (firstReport.Step < step && checksum.Length <= MaxChecksumLength)
            firstReport = (step, seat, checksum);
        if (firstReport.Step != step || firstReport.Seat == seat || firstReport.Checksum == null)
            return;
        ComparisonCount++;
        if (firstReport.Checksum == checksum || FirstMismatchedStep <= step)
            return;
        FirstMismatchedStep = step;
        Log.Error($"Server: in battle {battleUid}, seats {firstReport.Seat} and {seat} have different checksums after step {step}");
    }
}
