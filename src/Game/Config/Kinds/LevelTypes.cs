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

/// <summary>Restricts an enumeration value to one battle type or level type. The value has no effect in other battles.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class RequiresModeAttribute(object mode) : Attribute
{
    public Enum Mode { get; } = (Enum)mode;
}

public enum BATTLE_LEVEL_TYPE
{
    Mainline = 1,
    Guide = 4,
    SpaceTimeVortex = 12,
    GuildDayFB = 13,
    Sumeru = 19,
    [RequiresMode(BATTLE_TYPE.PVP)] RankMatch = 21,
    [RequiresMode(BATTLE_TYPE.Train)] SelfTrain = 23,
    [RequiresMode(BATTLE_TYPE.PVP)] Qualifying3V3 = 25,
    Steam = 27,
    [RequiresMode(BATTLE_TYPE.PVE)] DragonConference = 29,
    [RequiresMode(BATTLE_TYPE.PVP)] TavrenPvp = 30,
    [RequiresMode(BATTLE_TYPE.PVE)] Cindral = 33,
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
    [RequiresMode(BATTLE_TYPE.Endless)] INSTANCE_76 = 76,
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
    /// <summary>All monsters spawn at the spawn point itself.</summary>
    POINT_SWAP = 0,
    /// <summary>At random positions in a circle.</summary>
    CIRCLE_SWAP = 1,
    /// <summary>At random positions in a rectangle.</summary>
    RECT_SWAP = 2,
}

/// <summary>The function of a region.</summary>
public enum LevelSceneRegionConfigType
{
    /// <summary>
    /// Runs the battle script specified by pandoraId. If the region has an owner, also applies the hit effect specified by effectId to units in the region.
    /// Does not add a buff by itself.
    /// </summary>
    Buff = 1,
    /// <summary>Leads to a neighbouring room.</summary>
    BattlePortal = 2,
    [NoEffect("has no destination")] TownPortal = 3,
    /// <summary>Same as Buff.</summary>
    Trap = 4,
    /// <summary>Same as Buff.</summary>
    Halo = 5,
    [NoEffect("has no destination")] NextStagePortal = 6,
    [NoEffect("has no destination")] BackToTownPortal = 7,
    [NoEffect("is ignored in levels")] GoToDungeonProtal = 8,
    [NoEffect("is ignored in levels")] GoToInvadeProtal = 9,
    /// <summary>A region that notifies the scene phases when a hero enters it, and notifies its own script when any unit enters or leaves it.</summary>
    RegionTrigger = 10,
    /// <summary>Used only as a movement target for AI-controlled heroes.</summary>
    HangupPortal = 11,
    [NoEffect("is ignored in levels")] Shenyuanzhu = 12,
    /// <summary>Ends the dungeon run.</summary>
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
    /// <summary>The region is active from the start if it is a portal or was created by a skill. Otherwise, it becomes active when a unit enters it.</summary>
    CreateActive = 0,
    /// <summary>
    /// The region becomes active when a unit enters it. Once the region is empty, it becomes inactive after the time in regionTypeParams. If this time is 0,
    /// the region never becomes inactive.
    /// </summary>
    EnterActive = 1,
    /// <summary>Becomes active when the first unit enters, and stays active even after all units have left the region.</summary>
    EnterActiveOnce = 2,
}

public enum RegionLifeType
{
    /// <summary>The lifetime starts when the region is created.</summary>
    CreateStart = 0,
    /// <summary>The lifetime starts when the region first becomes active.</summary>
    ActiveStart = 1,
}

public enum RegionTargetType
{
    /// <summary>All units. Regions without an owner, such as those placed by the level, always affect all units.</summary>
    All = 0,
    /// <summary>Enemies of the owner.</summary>
    EnemyAll = 1,
    /// <summary>Allies of the owner, including monsters summoned by the skills of allied heroes.</summary>
    FriendAll = 2,
    /// <summary>Allies of the owner, excluding monsters that other heroes summoned.</summary>
    FriendWithSelfSummon = 3,
}

/// <summary>The types of goals in a level. Only types 1 to 5 can improve the player's grade.</summary>
public enum RANK_CONDITION
{
    BeHitNum = 1,
    Time = 2,
    Revive = 3,
    SelfTotalHurtAmount = 4,
    SelfLeftHp = 5,
    [RequiresMode(BATTLE_LEVEL_TYPE.Qualifying3V3)] KillNum = 6,
    [RequiresMode(BATTLE_LEVEL_TYPE.Qualifying3V3)] GetBuffNum = 7,
    [RequiresMode(BATTLE_LEVEL_TYPE.Qualifying3V3)] OwnSideHurtMax = 8,
    [RequiresMode(BATTLE_LEVEL_TYPE.TavrenPvp)] BeatNumber = 9,
    [RequiresMode(BATTLE_LEVEL_TYPE.DragonConference)] TodaySChampion = 10,
    PassPhase = 11,
}
