using BenchmarkDotNet.Attributes;

/// <summary>Measures the logic step of a real fight: four heroes with pets against monsters that use AI, skills, buffs and scripts.</summary>
[ShortRunJob, MemoryDiagnoser(false)]
public class FightBench
{
    // Limits the fight to a few minutes. Monsters record every push, so much longer fights would mainly measure those records.
    private const int Steps = 5000;

    private Arena? _arena;
    private EndlessFight _fight = null!;

    [Params(10, 40, 100)]
    public int Monsters { get; set; }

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
        _arena = new Arena(EndlessFight.PartySetup);
        GameLog.IsDebugLogEnable = false;
        _fight = new EndlessFight(_arena, Monsters);
        for (int i = 0; i < 1000; i++)
            _fight.RunStep();
    }

    [Benchmark(OperationsPerInvoke = Steps)]
    public void RunSteps()
    {
        for (int i = 0; i < Steps; i++)
            _fight.RunStep();
    }
}
