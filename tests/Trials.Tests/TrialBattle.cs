using System.Diagnostics;

namespace Frameward.Trials.Tests;

/// <summary>A battle while it is played, as the themes see it.</summary>
public sealed class TrialBattle(Arena arena, TrialContent content, int number)
{
    private const int SlowStepMs = 50;

    private readonly PriorityQueue<Action, (int Step, int Order)> _later = new();
    private int _order;

    /// <summary>A player would see these.</summary>
    public HashSet<int> SlowSteps { get; } = [];

    public Arena Arena => arena;
    public TrialContent Content => content;

    /// <summary>Looks at everybody's way; null where scripts call anything, and keep heroes from turning for good.</summary>
    public Strides? Strides { get; init; } = new();

    /// <summary>Looks for those who give up; null where the ground, the rules or their own mind may keep them from the enemy.</summary>
    public Idlers? Idlers { get; init; }

    /// <summary>Takes down every step, where this is asked for.</summary>
    public Digest? Digest { get; init; }

    /// <summary>All players' heroes, also those who have fallen.</summary>
    public List<BattleHero> Heroes => [.. BattlePlayerManager.Instance.GetAllPlayers().Select(player => player.Hero!)];

    public List<BattleActor> Fighters => [.. arena.Scene.GetAllHeros(), .. arena.Scene.GetAllMonster()];

    /// <summary>One of the living, or null.</summary>
    public BattleActor? AnyFighter(RandomSource dice) => Fighters.FindAll(fighter => fighter.IsAlive()) is { Count: > 0 } living
        ? living[dice.Below(living.Count)] : null;

    /// <summary>Something is still to come, such as the release of a button that is held.</summary>
    public bool HasPlans => _later.Count > 0;

    /// <summary>Does something before the step that comes so many later.</summary>
    public void Later(int steps, Action what) => _later.Enqueue(what, (arena.StepsRun + steps, _order++));

    public void Step()
    {
        while (_later.TryPeek(out var what, out var due) && due.Step <= arena.StepsRun)
        {
            _later.Dequeue();
            what();
        }
        long start = Stopwatch.GetTimestamp();
        arena.Steps();
        if (Stopwatch.GetElapsedTime(start).TotalMilliseconds > SlowStepMs)
            SlowSteps.Add(arena.StepsRun);
        Digest?.Add(arena.Scene);
        if (Strides?.Look(arena.Scene) is [var fault, ..])
            Assert.Fail($"Strides: battle {number}, step {arena.StepsRun}: {fault}");
        if (Idlers?.Find(arena.Scene) is { } idler)
            Assert.Fail($"Idlers: battle {number}, step {arena.StepsRun}: {idler}");
    }

    public void Steps(int count)
    {
        for (int i = 0; i < count; i++)
            Step();
    }
}
