namespace Frameward.LocalServer;

/// <summary>Compares the checksums that the clients send for each logic step.</summary>
public sealed class ChecksumComparer(long battleUid)
{
    /// <summary>The maximum number of steps between the fastest and the slowest client (about two minutes).</summary>
    private const int MaxStepDifference = 4096;

    private const int MaxChecksumLength = 64;

    private readonly (uint Step, int Seat, string? Checksum)[] _references = new (uint, int, string?)[MaxStepDifference];

    public int ComparisonCount { get; private set; }

    /// <summary>The first logic step for which two clients had different checksums.</summary>
    public uint? FirstMismatchedStep { get; private set; }

    internal void Add(int seat, uint step, string checksum)
    {
        ref var reference = ref _references[step % MaxStepDifference];
        if (reference.Step < step && checksum.Length <= MaxChecksumLength)
            reference = (step, seat, checksum);
        if (reference.Step != step || reference.Seat == seat || reference.Checksum == null)
            return;
        ComparisonCount++;
        if (reference.Checksum == checksum || FirstMismatchedStep <= step)
            return;
        FirstMismatchedStep = step;
        Log.Error($"Server: in battle {battleUid}, seats {reference.Seat} and {seat} have different checksums after step {step}");
    }
}
