using BenchmarkDotNet.Attributes;
using Frameward.Game.Tests.Battle;

/// <summary>The checksum of a room, which sync checking takes after every logic step.</summary>
[ShortRunJob, MemoryDiagnoser(false)]
public class SnapshotBench
{
    TestRoom room = null!;

    [Params(6, 44)]
    public int Units { get; set; }

    [GlobalSetup]
    public void Setup()
    {
        room = new TestRoom();
        for (int i = 0; i < Units; i++) room.Monster(1 + i % 18, 1 + i / 18 * 1.4f);
        room.Steps(1);
    }

    [Benchmark]
    public string Checksum() => room.Scene.GenChecksumDetails(1, false);
}
