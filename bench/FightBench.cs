using BenchmarkDotNet.Attributes;

/// <summary>Measures the logic step of a realistic fight: four heroes with pets against monsters that use AI, skills, buffs and scripts.</summary>
[ShortRunJob, MemoryDiagnoser(false)]
public class FightBench
{
    // Keeps the fight short. Monsters store a record of every push, and in a long fight these records would dominate the result.
    private const int TickCount = 5000;

    private Arena? _arena;
    private NonLethalFight _fight = null!;

    [Params(10, 40, 100)]
    public int MonsterCount { get; set; }

    [GlobalSetup]
    public void WarmUp()
    {
        for (int i = 0; i < 4; i++)
        {
            StartFight();
            RunSteps();
        }
    }

    [IterationSetup]
    public void StartFight()
    {
        _arena?.LeaveBattle();
        _arena = new Arena(NonLethalFight.PartySetup);
        GameLog.IsDebugLogEnable = false;
        _fight = new NonLethalFight(_arena, MonsterCount);
        for (int i = 0; i < 1000; i++)
            _fight.RunStep();
    }

    [Benchmark(OperationsPerInvoke = TickCount)]
    public void RunSteps()
    {
        for (int i = 0; i < TickCount; i++)
            _fight.RunStep();
    }
}
