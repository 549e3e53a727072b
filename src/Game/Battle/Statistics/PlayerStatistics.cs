namespace Frameward.Game.Battle.Statistics;

/// <summary>What is counted of one player in a battle. Amounts are damage; "be" marks what the player has suffered.</summary>
public sealed class PlayerStatistics
{
    public ulong playerUid { get; set; }
    public string? playerName { get; set; }
    public int playerLevel { get; set; }
    public int playerJobId { get; set; }

    public GameStatistics beHitCount { get; } = NewCounter();
    public GameStatistics beHitAmount { get; } = NewCounter();
    public GameStatistics deathCount { get; } = NewCounter();
    public GameStatistics rebornCount { get; } = NewCounter();
    public GameStatistics attackCount { get; } = NewCounter();
    public GameStatistics hurtAmount { get; } = NewCounter();
    public GameStatistics hurtBossAmount { get; } = NewCounter();
    public GameStatistics critCount { get; } = NewCounter();
    public GameStatistics critAmount { get; } = NewCounter();
    public GameStatistics beCritCount { get; } = NewCounter();
    public GameStatistics beCritAmount { get; } = NewCounter();
    public GameStatistics beMissCount { get; } = NewCounter();
    public GameStatistics missCount { get; } = NewCounter();

    // Anger: the seconds until it first broke out, and the sums of its durations and recoveries
    public GameStatistics activateTime { get; set; } = NewCounter();
    public GameStatistics angryTimeIntTotal { get; set; } = NewCounter();
    public GameStatistics angryRecoverIntTotal { get; set; } = NewCounter();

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

    private static GameStatistics NewCounter() => new(0, long.MaxValue);
}

/// <summary>A counter that grows up to its maximum and shrinks down to its minimum.</summary>
public sealed class GameStatistics(long limitMin, long limitMax)
{
    public long value { get; private set; } = limitMin;
    public long min { get; } = limitMin;
    public long max { get; } = limitMax;

    public void Accumulate() => Accumulate(1);
    public void Accumulate(long add) => value = (long)Int128.Min((Int128)value + add, max);
    public void Reduce() => Reduce(1);
    public void Reduce(int v) => value = (long)Int128.Max((Int128)value - v, min);

    /// <summary>Heeds no bound.</summary>
    public void Set(int v) => value = v;

    public void Clear() => value = min;
}
