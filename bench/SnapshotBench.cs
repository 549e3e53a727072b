using BenchmarkDotNet.Attributes;
using Frameward.Game.Tests.Battle;

/// <summary>The checksum of a room, which sync checking takes after every logic step.</summary>
[ShortRunJob, MemoryDiagnoser(false)]
public class SnapshotBench
{
    private TestRoom _room = null!;

    [Params(6, 44)]
    public int Units { get; set; }

    [GlobalSetup]
    public void Setup()
    {
        _room = new TestRoom();
        for (int i = 0; i < Units; i++)
            _room.Monster(1 + i % 18, 1 + i / 18 * 1.4f);
        _room.Steps(1);
    }

    [Benchmark]
    public string Checksum() => _room.Scene.GenChecksumDetails(1, false);
}
