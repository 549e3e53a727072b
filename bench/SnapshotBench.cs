using BenchmarkDotNet.Attributes;
using Frameward.Game.Tests.Battle;

/// <summary>Measures calculating the checksum of a room, which battles do after every logic step if the synchronisation check is on.</summary>
[ShortRunJob, MemoryDiagnoser(false)]
public class SnapshotBench
{
    private TestRoom _room = null!;
    private byte[] _snapshotText = [];

    [Params(6, 44)]
    public int UnitCount { get; set; }

    [GlobalSetup]
    public void Setup()
    {
        _room = new TestRoom();
        for (int i = 0; i < UnitCount; i++)
            _room.CreateMonster(1 + i % 18, 1 + i / 18 * 1.4f);
        _room.RunSteps(1);
        _snapshotText = System.Text.Encoding.UTF8.GetBytes(_room.Scene.TakeSnapshotAsText(1));
    }

    [Benchmark(Baseline = true)]
    public string ComputeMd5Only() => GameUtil.GetMd5(_snapshotText);

    [Benchmark]
    public string ComputeChecksum() => _room.Scene.GenChecksumDetails(1, false);
}
