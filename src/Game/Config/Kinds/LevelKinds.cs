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

/// <summary>Restricts a value to one battle type or level type. It has no effect in others.</summary>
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

/// <summary>How the monsters of a wave are distributed around their spawn point.</summary>
public enum LevelSceneMonsterSwapType
{
    /// <summary>Exactly at the spawn point.</summary>
    POINT_SWAP = 0,
    /// <summary>At random positions in a circle.</summary>
    CIRCLE_SWAP = 1,
    /// <summary>At random positions in a rectangle.</summary>
    RECT_SWAP = 2,
}

/// <summary>The function of a region.</summary>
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
    /// <summary>Has no effect itself, but notifies phases and its script about visitors.</summary>
    RegionTrigger = 10,
    /// <summary>Attracts heroes that are controlled by the AI, and has no other effect.</summary>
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
    /// <summary>Active from the beginning if a skill or a script creates the region. Regions of a level become active with their first visitor.</summary>
    CreateActive = 0,
    /// <summary>Active from the first visitor until the region has been empty for the time in regionTypeParams.</summary>
    EnterActive = 1,
    /// <summary>Active from the first visitor on.</summary>
    EnterActiveOnce = 2,
}

public enum RegionLifeType
{
    /// <summary>The lifetime starts when the region is created.</summary>
    CreateStart = 0,
    /// <summary>The lifetime starts with the first visitor, including monsters.</summary>
    ActiveStart = 1,
}

public enum RegionTargetType
{
    /// <summary>All units. Regions without an owner, such as those of a level, treat the other values like this one.</summary>
    All = 0,
    /// <summary>Enemies of the owner.</summary>
    EnemyAll = 1,
    /// <summary>Allies of the owner, including the job summons of all allied heroes.</summary>
    FriendAll = 2,
    /// <summary>Allies of the owner, but only the owner's own job summons.</summary>
    FriendWithSelfSummon = 3,
}

/// <summary>The conditions for a better grade at the end of a level.</summary>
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
