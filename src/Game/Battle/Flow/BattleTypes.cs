namespace Frameward.Game.Battle.Flow;

public enum BATTLE_FLOW_TYPE
{
    None = 0,
    /// <summary>The fight is not running, because the battle or a round is about to start, or because the party is changing rooms.</summary>
    Transition = 1,
    Battle = 2,
    Pause = 3,
    Talking = 4,
    Finish = 5,
}

public enum BATTLE_FINISHTYPE
{
    Win = 1,
    Failure = 2,
    GiveUp = 3,
    Tie = 4,
}
