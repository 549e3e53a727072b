namespace Frameward.Game.Battle.Statistics;

/// <summary>The battle statistics of a player. In member names, "Amount" means damage and "be" means received.</summary>
public sealed class PlayerStatistics
{
    public ulong playerUid { get; set; }
    public string? playerName { get; set; }
    public int playerLevel { get; set; }
    public int playerJobId { get; set; }

    public GameStatistics beHitCount { get; } = CreateCounter();
    public GameStatistics beHitAmount { get; } = CreateCounter();
    public GameStatistics deathCount { get; } = CreateCounter();
    /// <summary>The number of times that the hero was revived with a revive coin. Revivals by scripts are not counted.</summary>
    public GameStatistics rebornCount { get; } = CreateCounter();
    public GameStatistics attackCount { get; } = CreateCounter(); // hits that were dealt, without misses
    public GameStatistics hurtAmount { get; } = CreateCounter();
    /// <summary>The damage that the player has dealt to bosses, excluding damage over time.</summary>
    public GameStatistics hurtBossAmount { get; } = CreateCounter();
    public GameStatistics critCount { get; } = CreateCounter();
    public GameStatistics critAmount { get; } = CreateCounter();
    public GameStatistics beCritCount { get; } = CreateCounter();
    public GameStatistics beCritAmount { get; } = CreateCounter();
    public GameStatistics beMissCount { get; } = CreateCounter();
    public GameStatistics missCount { get; } = CreateCounter();

    // Rage statistics
    public GameStatistics activateTime { get; set; } = CreateCounter(); // time from the hero's spawn until its first activation in ms
    public GameStatistics angryTimeIntTotal { get; set; } = CreateCounter(); // total duration of all activations in ms
    public GameStatistics angryRecoverIntTotal { get; set; } = CreateCounter(); // sum of the recovery rates at each activation

    /// <summary>The hero's remaining HP at the end of the battle, in thousandths of the maximum.</summary>
    internal int leftHpThousandths { get; set; }

    public void Dispose()
    {
        ReadOnlySpan<GameStatistics> counters =
        [
            beHitCount, beHitAmount, deathCount, rebornCount, attackCount, hurtAmount, hurtBossAmount, critCount, critAmount,
            beCritCount, beCritAmount, beMissCount, missCount, activateTime, angryTimeIntTotal, angryRecoverIntTotal,
        ];
        foreach (var counter in counters)
            counter.Clear();
    }

    private static GameStatistics CreateCounter() => new(0, long.MaxValue);
}

/// <summary>A counter with a minimum and a maximum value.</summary>
public sealed class GameStatistics(long limitMin, long limitMax)
{
    public long value { get; private set; } = limitMin;
    public long min { get; } = limitMin;
    public long max { get; } = limitMax;

    public void Accumulate() => Accumulate(1);
    public void Accumulate(long add) => value = (long)Int128.Min((Int128)value + add, max);
    public void Reduce() => Reduce(1);
    public void Reduce(int v) => value = (long)Int128.Max((Int128)value - v, min);

    /// <summary>Sets the value without checking the limits.</summary>
    public void Set(int v) => value = v;

    public void Clear() => value = min;
}
