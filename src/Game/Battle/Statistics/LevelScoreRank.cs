namespace Frameward.Game.Battle.Statistics;

/// <summary>How a player has done by one rank condition of the level.</summary>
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

public enum RANK_CONDITION
{
    BeHitNum = 1,
    Time = 2,
    Revive = 3,
    SelfTotalHurtAmount = 4,
    SelfLeftHp = 5,
    KillNum = 6,
    GetBuffNum = 7,
    OwnSideHurtMax = 8,
    BeatNumber = 9,
    TodaySChampion = 10,
    PassPhase = 11,
}
