using BenchmarkDotNet.Attributes;
using Frameward.Game.Battle.Units;
using Frameward.Game.Tests.Battle;
using Frameward.Numbers;

/// <summary>A logic step of a room full of plain units that walk, turn, jump and slide along walls.</summary>
[ShortRunJob, MemoryDiagnoser(false)]
public class StepBench
{
    TestRoom room = null!;
    BattleActor[] units = null!;
    int step;

    [Params(10, 40, 100)]
    public int Units { get; set; }

    [GlobalSetup]
    public void Setup()
    {
        room = new TestRoom();
        units = new BattleActor[Units];
        for (int i = 0; i < Units; i++) units[i] = room.Monster(1 + i % 18, 1 + i / 18 * 1.4f);
        for (int i = 0; i < 1000; i++) Step();
    }

    [Benchmark]
    public void Step()
    {
        // Each unit turns every 50 steps and jumps every 100.
        for (int i = step % 50; i < units.Length; i += 50)
        {
            units[i].Move(new FFactor((step * 37 + i * 61) % 360 * 1000, 1000), true, false);
            if (step / 50 % 2 == 0) units[i].SetSpeedY(new FFactor(5000));
        }
        step++;
        room.Steps(1);
    }
}
