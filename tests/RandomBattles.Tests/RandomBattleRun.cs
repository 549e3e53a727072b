using System.Diagnostics;

namespace Frameward.RandomBattles.Tests;

/// <summary>A running random battle, with helper methods for the classes that generate its random events.</summary>
public sealed class RandomBattleRun(Arena arena, RandomBattleContent content, int number)
{
    private const int SlowStepThresholdMs = 50;

    private readonly PriorityQueue<Action, (int Step, int Order)> _scheduledActions = new();
    private int _nextSequenceNumber;

    /// <summary>Steps that took long enough for a player to notice.</summary>
    public HashSet<int> SlowSteps { get; } = [];

    public Arena Arena => arena;
    public RandomBattleContent Content => content;

    /// <summary>
    /// Checks the movement of all units after each step. Null in battles with random script calls, because the calls can break the movement rules.
    /// </summary>
    public MovementChecker? MovementChecker { get; init; } = new();

    /// <summary>Finds units that are idle even though they could attack. Null in battles where units can have a valid reason to be idle.</summary>
    public IdleDetector? IdleDetector { get; init; }

    /// <summary>If set, records the battle state.</summary>
    public BattleDigest? Digest { get; init; }

    /// <summary>The heroes of all players, including dead ones.</summary>
    public List<BattleHero> Heroes => [.. BattlePlayerManager.Instance.GetAllPlayers().Select(player => player.Hero!)];

    public List<BattleActor> Fighters => [.. arena.Scene.GetAllHeros(), .. arena.Scene.GetAllMonster()];

    /// <summary>Returns a random living hero or monster, or null if all are dead.</summary>
    public BattleActor? ChooseLivingFighter(RandomSource random) => Fighters.FindAll(fighter => fighter.IsAlive()) is { Count: > 0 } living
        ? living[random.NextBelow(living.Count)] : null;

    /// <summary>Whether any scheduled actions are still pending, such as the release of a button.</summary>
    public bool HasScheduledActions => _scheduledActions.Count > 0;

    /// <summary>Revives a dead hero without a revive coin, unless the level allows no more revivals.</summary>
    public static void TryRevive(BattleHero hero)
    {
        if (!hero.IsDead() || BattleMain.Instance.LevelData is not { } level || !level.CanRebirth())
            return;
        hero.Rebirth();
        level.AddRebirthCount();
        BattleMain.Instance.Statistics?.AccumulateRebornCount(hero.GetUid(), 1);
    }

    /// <summary>Schedules an action to run after the given number of steps.</summary>
    public void Schedule(int steps, Action action) => _scheduledActions.Enqueue(action, (arena.StepCount + steps, _nextSequenceNumber++));

    public void RunStep()
    {
        while (_scheduledActions.TryPeek(out var action, out var due) && due.Step <= arena.StepCount)
        {
            _scheduledActions.Dequeue();
            action();
        }
        long start = Stopwatch.GetTimestamp();
        arena.RunSteps();
        if (Stopwatch.GetElapsedTime(start).TotalMilliseconds > SlowStepThresholdMs)
            SlowSteps.Add(arena.StepCount);
        Digest?.Add(arena.Scene);
        if (MovementChecker?.UpdateAndFindErrors(arena.Scene) is [var error, ..])
            Assert.Fail($"Battle {number}, step {arena.StepCount}: {error}");
        if (IdleDetector?.UpdateAndDescribeIdleUnit(arena.Scene) is { } idleError)
            Assert.Fail($"Battle {number}, step {arena.StepCount}: {idleError}");
    }
}
