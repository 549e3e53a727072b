namespace Frameward.Game.Battle.Flow;

public enum BATTLE_TYPE
{
    None = 0,
    PVE = 1,
    PVP = 2,
    Train = 3,
    Endless = 4,
    Editor = 100,
}

public enum BATTLE_FLOW_TYPE
{
    None = 0,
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

public enum BATTLE_LEVEL_TYPE
{
    Mainline = 1,
    Guide = 4,
    SpaceTimeVortex = 12,
    GuildDayFB = 13,
    Sumeru = 19,
    RankMatch = 21,
    SelfTrain = 23,
    Qualifying3V3 = 25,
    Steam = 27,
    DragonConference = 29,
    TavrenPvp = 30,
    Cindral = 33,
    TowerClimbing = 43,
    TowerClimbing_70 = 44,
    DarkFieldMaze = 48,
    KingTowerClimbing = 55,
    LzYiJie = 63,
    LzUpdate = 64,
    INSTANCE_71 = 71,
    INSTANCE_72 = 72,
    INSTANCE_74 = 74,
    INSTANCE_75 = 75,
    INSTANCE_76 = 76,
    INSTANCE_78 = 78,
    INSTANCE_85 = 85,
    INSTANCE_88 = 88,
    INSTANCE_89 = 89,
    INSTANCE_95 = 95,
}
