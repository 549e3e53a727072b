namespace Frameward.Game.Battle.Statistics;

/// <summary>A player's result for one of the goals that determine the player's grade for a level.</summary>
public sealed class LevelScoreRank
{
    public int rankType;
    public long rankValue;
    public bool isSuccess;
}

public enum BATTLE_SCORE
{
    A = 1,
    S = 2,
    SS = 3,
    SSS = 4,
}
