using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Config.Tables.Units;
using Frameward.Game.Shell.Resources;

namespace Frameward.Game.Config.Tables.Levels;

/// <summary>A level: which kind of battle it is and by which rules it runs.</summary>
public sealed class LevelConfig
{
    public int id;
    public int levelType; // BATTLE_LEVEL_TYPE, or one that the battle does not know
    [RefersTo(typeof(BATTLE_TYPE))] public int battleType;
    [RefersTo(typeof(AttrDiscountType))] public int attrDisType;
    public int difficulty;
    public Room[]? rooms;
    public int tipRss;
    public int costTimesType;
    public int costItemType;
    public int showTime; // 0 = the time limit never ends the battle
    [Seconds, RequiresField(nameof(showTime))] public int limitTime;
    public RankCondition[]? rankConditions;
    public int maxReborn; // rebirths allowed
    public int verifyMode; // 2 = the finish request carries the recorded frames
    [RefersTo(typeof(MonsterConfig))] public int[]? requiredMonsters; // must be killed
    public float mainRoleColorInt; // colour intensities of the avatars
    public float playerColorInt;
    public float monsterColorInt;
    [RefersTo(typeof(BuffConfig))] public int[]? levelHeroBuffIds;
    public ServerBuff[]? serverBuffs;
    public ActiveBuff[]? activeBuffs;

    /// <summary>A rooms file that the level can take, and its weight.</summary>
    public sealed class Room
    {
        [RefersTo(typeof(TextAsset), ResourceDefine.CONFIG_ROOM)] public string? roomConfig;
        [Weight] public int weight;
    }

    /// <summary>A condition of the score rank: kind and threshold.</summary>
    public sealed class RankCondition
    {
        [RefersTo(typeof(RANK_CONDITION))] public int type;
        public int value;
    }

    /// <summary>A buff that the server gives for a span of time.</summary>
    public sealed class ServerBuff
    {
        [AtMost(nameof(maxTime))] public int minTime;
        public int maxTime;
        [RefersTo(typeof(BuffConfig))] public int buffId;
        public int count;
        [RefersTo(typeof(ServerBuffAttachType))] public int attachType;
    }

    /// <summary>A buff that comes with an activity.</summary>
    public sealed class ActiveBuff
    {
        public int activeId;
        [RefersTo(typeof(BuffConfig))] public int buffId;
        public int count;
        [RefersTo(typeof(ServerBuffAttachType))] public int attachType;
    }
}

/// <summary>The levels, spread over several files. Of two rows with one id the first counts.</summary>
public sealed class LevelsConfig : KeyedTable<LevelConfig>
{
    protected override string DuplicateIdMessage => "id repeated in LevelsConfig! id: {1}";

    public override void Init()
    {
        base.Init();
        AllJsons.AddRange(["Level2sConfig", "Level3sConfig", "Level4sConfig"]);
    }

    public LevelConfig? GetDataWithLevelId(int id) => GetData(id);

    protected override void AddRow(LevelConfig row) => m_Datas.TryAdd(row.id, row);
}
