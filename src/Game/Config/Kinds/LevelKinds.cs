namespace Frameward.Game.Config.Kinds;

public enum BATTLE_TYPE
{
    None = 0,
    PVE = 1,
    PVP = 2,
    Train = 3,
    Endless = 4,
    Editor = 100,
}

/// <summary>The kind of battle, or of level, in which alone this one means anything.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class BelongsToAttribute(object kind) : Attribute
{
    public Enum Kind { get; } = (Enum)kind;
}

public enum BATTLE_LEVEL_TYPE
{
    Mainline = 1,
    Guide = 4,
    SpaceTimeVortex = 12,
    GuildDayFB = 13,
    Sumeru = 19,
    [BelongsTo(BATTLE_TYPE.PVP)] RankMatch = 21,
    [BelongsTo(BATTLE_TYPE.Train)] SelfTrain = 23,
    [BelongsTo(BATTLE_TYPE.PVP)] Qualifying3V3 = 25,
    Steam = 27,
    [BelongsTo(BATTLE_TYPE.PVE)] DragonConference = 29,
    [BelongsTo(BATTLE_TYPE.PVP)] TavrenPvp = 30,
    [BelongsTo(BATTLE_TYPE.PVE)] Cindral = 33,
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
    [BelongsTo(BATTLE_TYPE.Endless)] INSTANCE_76 = 76,
    INSTANCE_78 = 78,
    INSTANCE_85 = 85,
    INSTANCE_88 = 88,
    INSTANCE_89 = 89,
    INSTANCE_95 = 95,
}

public enum ServerBuffAttachType
{
    None = 0,
    AllHero = 1,
    Boss = 2,
    EliteMonster = 3,
    AllMonster = 4,
}

/// <summary>How the members of a wave spread around their spawn point.</summary>
public enum LevelSceneMonsterSwapType
{
    POINT_SWAP = 0,
    CIRCLE_SWAP = 1,
    RECT_SWAP = 2,
}

/// <summary>What a region does.</summary>
public enum LevelSceneRegionConfigType
{
    Buff = 1,
    BattlePortal = 2,
    TownPortal = 3,
    Trap = 4,
    Halo = 5,
    NextStagePortal = 6,
    BackToTownPortal = 7,
    GoToDungeonProtal = 8,
    GoToInvadeProtal = 9,
    RegionTrigger = 10,
    HangupPortal = 11,
    Shenyuanzhu = 12,
    ShenYuanFastPortal = 13,
}

/// <summary>The shape of a region.</summary>
public enum LevelSceneRegionType
{
    Circle = 0,
    Rectangle = 1,
}

public enum RegionActiveType
{
    CreateActive = 0,
    EnterActive = 1,
    EnterActiveOnce = 2,
}

public enum RegionLifeType
{
    CreateStart = 0,
    ActiveStart = 1,
}

public enum RegionTargetType
{
    All = 0,
    EnemyAll = 1,
    FriendAll = 2,
    FriendWithSelfSummon = 3,
}

/// <summary>What a level can ask of its players for a better grade.</summary>
public enum RANK_CONDITION
{
    BeHitNum = 1,
    Time = 2,
    Revive = 3,
    SelfTotalHurtAmount = 4,
    SelfLeftHp = 5,
    [BelongsTo(BATTLE_LEVEL_TYPE.Qualifying3V3)] KillNum = 6,
    [BelongsTo(BATTLE_LEVEL_TYPE.Qualifying3V3)] GetBuffNum = 7,
    [BelongsTo(BATTLE_LEVEL_TYPE.Qualifying3V3)] OwnSideHurtMax = 8,
    [BelongsTo(BATTLE_LEVEL_TYPE.TavrenPvp)] BeatNumber = 9,
    [BelongsTo(BATTLE_LEVEL_TYPE.DragonConference)] TodaySChampion = 10,
    PassPhase = 11,
}
