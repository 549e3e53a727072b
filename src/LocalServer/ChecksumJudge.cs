namespace Frameward.LocalServer;

/// <summary>Compares each client's checksum of a step with the first one that came for that step.</summary>
public sealed class ChecksumJudge(long battleUid)
{
    /// <summary>How many steps one client may be behind another: about two minutes.</summary>
    private const int Steps = 4096;

    private const int LongestChecksum = 64;

    private readonly (uint Step, int Seat, string? Checksum)[] _first = new (uint, int, string?)[Steps];

    public int Compared { get; private set; }

    /// <summary>The earliest step after which two clients disagreed.</summary>
    public uint? FirstDifference { get; private set; }

    internal void Take(int seat, uint step, string checksum)
    {
        ref var first = ref _first[step % Steps];
        if (first.Step < step && checksum.Length <= LongestChecksum)
            first = (step, seat, checksum);
        if (first.Step != step || first.Seat == seat || first.Checksum == null)
            return;
        Compared++;
        if (first.Checksum == checksum || FirstDifference <= step)
            return;
        FirstDifference = step;
        Log.Error($"Server: in battle {battleUid}, seats {first.Seat} and {seat} differ after step {step}");
    }
}
