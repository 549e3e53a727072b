namespace Frameward.Game.Config.Tables.Units;

/// <summary>A spawner that creates monsters or destructibles in batches around itself. Times in ms, lengths in raw fixed point.</summary>
public sealed class UnitCreaterConfig
{
    public int id;
    public int entityType; // SkillSummonType, MONSTER or DESTRUCTIBLE
    [Names(typeof(MonsterConfig))][Names(typeof(DestructConfig))] public int entityConfigId; // MonsterConfig or DestructConfig
    [Names(typeof(LevelSceneMonsterSwapType))] public int swapType;
    public int radius;
    public Rect? rect;
    public int startDelay;
    public int swapNum; // entities in a batch
    public int batchDelay;
    public int batchNum;
    public int batchLimit; // most of them alive at once for one master; 0 = no limit
    public int aliveTime; // 0 = no limit
    public bool isDeadWhenActorDead;

    public sealed class Rect
    {
        public int width;
        public int height;
    }
}

public sealed class UnitCreatersConfig : KeyedTable<UnitCreaterConfig>;
