namespace Frameward.LocalServer;

/// <summary>Compares each client's checksum of a step with the first one that came for that step.</summary>
public sealed class ChecksumComparer(long battleUid)
{
    /// <summary>How many steps one client may be behind another: about two minutes.</summary>
    private const int MaxStepDistance = 4096;

    private const int MaxChecksumLength = 64;

    private readonly (uint Step, int Seat, string? Checksum)[] _references = new (uint, int, string?)[MaxStepDistance];

    public int ComparedCount { get; private set; }

    /// <summary>The earliest step after which two clients disagreed.</summary>
    public uint? FirstMismatch { get; private set; }

    internal void Add(int seat, uint step, string checksum)
    {
        ref var reference = ref _references[step % MaxStepDistance];
        if (reference.Step < step && checksum.Length <= MaxChecksumLength)
            reference = (step, seat, checksum);
        if (reference.Step != step || reference.Seat == seat || reference.Checksum == null)
            return;
        ComparedCount++;
        if (reference.Checksum == checksum || FirstMismatch <= step)
            return;
        FirstMismatch = step;
        Log.Error($"Server: in battle {battleUid}, seats {reference.Seat} and {seat} differ after step {step}");
    }
}
