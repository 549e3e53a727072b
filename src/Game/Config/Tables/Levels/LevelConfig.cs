using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Config.Tables.Units;
using Frameward.Game.Shell.Resources;

namespace Frameward.Game.Config.Tables.Levels;

/// <summary>A level with its battle type and rules.</summary>
public sealed class LevelConfig
{
    public int id;
    public int levelType; // BATTLE_LEVEL_TYPE; other values are allowed
    [RefersTo(typeof(BATTLE_TYPE))] public int battleType;
    [RefersTo(typeof(AttrDiscountType))] public int attrDisType;
    public int difficulty;
    public Room[]? rooms;
    public int tipRss;
    public int costTimesType;
    public int costItemType;
    public int showTime; // 0 = the battle has no time limit
    [Seconds, RequiresField(nameof(showTime))] public int limitTime;
    public RankCondition[]? rankConditions;
    public int maxReborn; // maximum number of revivals
    public int verifyMode; // 2 = the finish request contains the recorded frames
    [RefersTo(typeof(MonsterConfig))] public int[]? requiredMonsters; // monsters whose death the server must confirm
    public float mainRoleColorInt; // colour intensity of the character models
    public float playerColorInt;
    public float monsterColorInt;
    [RefersTo(typeof(BuffConfig))] public int[]? levelHeroBuffIds;
    public ServerBuff[]? serverBuffs;
    public ActiveBuff[]? activeBuffs;

    /// <summary>A room layout of the level. The weight is unused, because the battle setup selects the layout.</summary>
    public sealed class Room
    {
        [RefersTo(typeof(TextAsset), ResourceDefine.CONFIG_ROOM)] public string? roomConfig;
        [RandomWeight] public int weight;
    }

    /// <summary>A goal and its threshold. Only goals of types 1 to 5 can improve the player's grade.</summary>
    public sealed class RankCondition
    {
        [RefersTo(typeof(RANK_CONDITION))] public int type;
        public int value;
    }

    /// <summary>Unused. The server sends the buffs of each battle instead.</summary>
    public sealed class ServerBuff
    {
        [AtMost(nameof(maxTime))] public int minTime;
        public int maxTime;
        [RefersTo(typeof(BuffConfig))] public int buffId;
        public int count;
        [RefersTo(typeof(ServerBuffAttachType))] public int attachType;
    }

    /// <summary>A buff for a special event. Has no effect.</summary>
    public sealed class ActiveBuff
    {
        public int activeId;
        [RefersTo(typeof(BuffConfig))] public int buffId;
        public int count;
        [RefersTo(typeof(ServerBuffAttachType))] public int attachType;
    }
}

/// <summary>The table of levels, which is split into several files. If an id occurs several times, the first row is used.</summary>
public sealed class LevelsConfig : KeyedTable<LevelConfig>
{
    protected override string DuplicateIdMessageFormat => "id repeated in LevelsConfig! id: {1}";

    public override void Init()
    {
        base.Init();
        AllJsons.AddRange(["Level2sConfig", "Level3sConfig", "Level4sConfig"]);
    }

    public LevelConfig? GetDataWithLevelId(int id) => GetData(id);

    protected override void AddRow(LevelConfig row) => m_Datas.TryAdd(row.id, row);
}
