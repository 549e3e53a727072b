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
    public Enum Mode { get; } = (Enum)kind;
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
    /// <summary>At the point itself.</summary>
    POINT_SWAP = 0,
    /// <summary>Anywhere in a circle.</summary>
    CIRCLE_SWAP = 1,
    /// <summary>Anywhere in a rectangle.</summary>
    RECT_SWAP = 2,
}

/// <summary>What a region does.</summary>
public enum LevelSceneRegionConfigType
{
    Buff = 1,
    /// <summary>Leads to a neighbouring room.</summary>
    BattlePortal = 2,
    [NoEffect("leads nowhere")] TownPortal = 3,
    Trap = 4,
    Halo = 5,
    [NoEffect("leads nowhere")] NextStagePortal = 6,
    [NoEffect("leads nowhere")] BackToTownPortal = 7,
    [NoEffect("is left out of levels")] GoToDungeonProtal = 8,
    [NoEffect("is left out of levels")] GoToInvadeProtal = 9,
    /// <summary>Only tells the phases and its script of its visitors.</summary>
    RegionTrigger = 10,
    /// <summary>A lure: heroes who fight by themselves head for it, and it does nothing.</summary>
    HangupPortal = 11,
    [NoEffect("is left out of levels")] Shenyuanzhu = 12,
    /// <summary>Ends the run.</summary>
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
    /// <summary>From the start, where a skill or a script makes it. One of a level begins with its first visitor.</summary>
    CreateActive = 0,
    /// <summary>From the first visitor until it is left for the time in regionTypeParams.</summary>
    EnterActive = 1,
    /// <summary>From the first visitor on.</summary>
    EnterActiveOnce = 2,
}

public enum RegionLifeType
{
    /// <summary>From the start.</summary>
    CreateStart = 0,
    /// <summary>From the first visitor on, and a monster is one.</summary>
    ActiveStart = 1,
}

public enum RegionTargetType
{
    /// <summary>Everybody. Without an owner, as in a level, the others are the same.</summary>
    All = 0,
    /// <summary>Enemies of the owner.</summary>
    EnemyAll = 1,
    /// <summary>His friends, and creatures that their skills have called.</summary>
    FriendAll = 2,
    /// <summary>His friends, and creatures that his own skills have called.</summary>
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
