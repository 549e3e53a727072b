using System.Diagnostics;

namespace Frameward.RandomBattles.Tests;

/// <summary>A battle while it is played, as the themes see it.</summary>
public sealed class TrialBattle(Arena arena, TrialContent content, int number)
{
    private const int SlowStepMs = 50;

    private readonly PriorityQueue<Action, (int Step, int Order)> _scheduledActions = new();
    private int _nextOrder;

    /// <summary>A player would see these.</summary>
    public HashSet<int> SlowSteps { get; } = [];

    public Arena Arena => arena;
    public TrialContent Content => content;

    /// <summary>Looks at everybody's way; null where scripts call anything, and keep heroes from turning for good.</summary>
    public MovementChecker? MovementChecker { get; init; } = new();

    /// <summary>Looks for those who give up; null where the ground, the rules or their own mind may keep them from the enemy.</summary>
    public IdleDetector? IdleDetector { get; init; }

    /// <summary>Takes down every step, where this is asked for.</summary>
    public Digest? Digest { get; init; }

    /// <summary>All players' heroes, also those who have fallen.</summary>
    public List<BattleHero> Heroes => [.. BattlePlayerManager.Instance.GetAllPlayers().Select(player => player.Hero!)];

    public List<BattleActor> Fighters => [.. arena.Scene.GetAllHeros(), .. arena.Scene.GetAllMonster()];

    /// <summary>One of the living, or null.</summary>
    public BattleActor? ChooseLivingFighter(RandomSource random) => Fighters.FindAll(fighter => fighter.IsAlive()) is { Count: > 0 } living
        ? living[random.NextBelow(living.Count)] : null;

    /// <summary>Something is still to come, such as the release of a button that is held.</summary>
    public bool HasScheduledActions => _scheduledActions.Count > 0;

    /// <summary>Does something before the step that comes so many later.</summary>
    public void Schedule(int steps, Action action) => _scheduledActions.Enqueue(action, (arena.StepCount + steps, _nextOrder++));

    public void RunStep()
    {
        while (_scheduledActions.TryPeek(out var action, out var due) && due.Step <= arena.StepCount)
        {
            _scheduledActions.Dequeue();
            action();
        }
        long start = Stopwatch.GetTimestamp();
        arena.RunSteps();
        if (Stopwatch.GetElapsedTime(start).TotalMilliseconds > SlowStepMs)
            SlowSteps.Add(arena.StepCount);
        Digest?.Add(arena.Scene);
        if (MovementChecker?.FindErrors(arena.Scene) is [var error, ..])
            Assert.Fail($"Strides: battle {number}, step {arena.StepCount}: {error}");
        if (IdleDetector?.FindIdleActor(arena.Scene) is { } idleError)
            Assert.Fail($"Idlers: battle {number}, step {arena.StepCount}: {idleError}");
    }

    public void RunSteps(int count)
    {
        for (int i = 0; i < count; i++)
            RunStep();
    }
}
