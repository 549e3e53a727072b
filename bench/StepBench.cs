/*
 * Times one room step together with the commands that keep its units busy. Setup places the units
 * in rows of 18 and runs 1000 steps, which is ten full command cycles, before measuring. Step then
 * continues from the same counter, so the movement pattern goes on without a break.
 */
using BenchmarkDotNet.Attributes;
using Frameward.Game.Tests.Battle;

/// <summary>Measures the logic step of a room full of simple units that walk, run, turn, jump and slide along walls.</summary>
[ShortRunJob, MemoryDiagnoser(false)]
public class StepBench
{
    private TestRoom _room = null!;
    private BattleActor[] _units = null!;
    private int _step;

    [Params(10, 40, 100)]
    public int UnitCount { get; set; }

    [GlobalSetup]
    public void Setup()
    {
        _room = new TestRoom();
        _units = new BattleActor[UnitCount];
        for (int i = 0; i < UnitCount; i++)
            _units[i] = _room.CreateMonster(1 + i % 18, 1 + i / 18 * 1.4f);
        for (int i = 0; i < 1000; i++)
            Step();
    }

    [Benchmark]
    public void Step()
    {
        // Offsets each unit's phase by its index, so commands spread over the steps. With 100
        // units, each step has exactly one unit in each phase.
        for (int i = 0; i < _units.Length; i++)
            SendCommands(_units[i], (_step + i) % 100, _step * 37 + i * 61);
        _step++;
        _room.RunSteps(1);
    }

    /// <summary>
    /// Example: unit 3 at step 2 has phase 5 and heading 2 * 37 + 3 * 61 = 257, so it moves towards
    /// 257. A unit stands still from phase 70 to 80, and in phase 0 it also leaves the ground.
    /// </summary>
    private static void SendCommands(BattleActor unit, int phase, int heading)
    {
        if (phase == 70)
            unit.StopMove();
        if (phase is 0 or 5 or 50 or 80)
            unit.Move(new FFactor(heading % 360 * 1000, 1000), phase != 80, false);
        if (phase != 0)
            return;
        unit.SetSpeedY(new FFactor(5000));
        unit.ActionStateController.EnterState(ACTION_STATE.Air, [], true);
    }
}
