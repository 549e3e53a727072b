using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Config.Tables.Units;
using Frameward.Game.Shell.Resources;

namespace Frameward.Game.Config.Tables.Levels;

/// <summary>A level: which kind of battle it is and by which rules it runs.</summary>
public sealed class LevelConfig
{
    public int id;
    public int levelType; // BATTLE_LEVEL_TYPE, or one that the battle does not know
    [Names(typeof(BATTLE_TYPE))] public int battleType;
    [Names(typeof(AttrDiscountType))] public int attrDisType;
    public int difficulty;
    public Room[]? rooms;
    public int tipRss;
    public int costTimesType;
    public int costItemType;
    public int showTime; // 0 = the time limit never ends the battle
    [Seconds, OnlyWith(nameof(showTime))] public int limitTime;
    public RankCondition[]? rankConditions;
    public int maxReborn; // rebirths allowed
    public int verifyMode; // 2 = the finish request carries the recorded frames
    [Names(typeof(MonsterConfig))] public int[]? requiredMonsters; // must be killed
    public float mainRoleColorInt; // colour intensities of the avatars
    public float playerColorInt;
    public float monsterColorInt;
    [Names(typeof(BuffConfig))] public int[]? levelHeroBuffIds;
    public ServerBuff[]? serverBuffs;
    public ActiveBuff[]? activeBuffs;

    /// <summary>A rooms file that the level can take, and its weight.</summary>
    public sealed class Room
    {
        [Names(typeof(TextAsset), ResourceDefine.CONFIG_ROOM)] public string? roomConfig;
        [Weight] public int weight;
    }

    /// <summary>A condition of the score rank: kind and threshold.</summary>
    public sealed class RankCondition
    {
        [Names(typeof(RANK_CONDITION))] public int type;
        public int value;
    }

    /// <summary>A buff that the server gives for a span of time.</summary>
    public sealed class ServerBuff
    {
        [AtMost(nameof(maxTime))] public int minTime;
        public int maxTime;
        [Names(typeof(BuffConfig))] public int buffId;
        public int count;
        [Names(typeof(ServerBuffAttachType))] public int attachType;
    }

    /// <summary>A buff that comes with an activity.</summary>
    public sealed class ActiveBuff
    {
        public int activeId;
        [Names(typeof(BuffConfig))] public int buffId;
        public int count;
        [Names(typeof(ServerBuffAttachType))] public int attachType;
    }
}

/// <summary>The levels, spread over several files. Of two rows with one id the first counts.</summary>
public sealed class LevelsConfig : KeyedTable<LevelConfig>
{
    protected override string RepeatedMessage => "id repeated in LevelsConfig! id: {1}";

    public override void Init()
    {
        base.Init();
        AllJsons.AddRange(["Level2sConfig", "Level3sConfig", "Level4sConfig"]);
    }

    public LevelConfig? GetDataWithLevelId(int id) => GetData(id);

    protected override void Keep(LevelConfig row) => m_Datas.TryAdd(row.id, row);
}
