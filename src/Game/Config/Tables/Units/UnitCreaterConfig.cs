namespace Frameward.Game.Config.Tables.Units;

/// <summary>A spawner that creates batches of monsters or destructibles in the area around it. Times are in ms.</summary>
public sealed class UnitCreaterConfig
{
    public int id;
    public int entityType; // SkillSummonType; only MONSTER and DESTRUCTIBLE are allowed
    [RequiredValue]
    [RefersTo(typeof(MonsterConfig), WhenField = nameof(entityType), WhenValue = SkillSummonType.MONSTER)]
    [RefersTo(typeof(DestructConfig), WhenField = nameof(entityType), WhenValue = SkillSummonType.DESTRUCTIBLE)]
    public int entityConfigId;
    [RefersTo(typeof(LevelSceneMonsterSwapType))] public int swapType;
    [TenMillionthsOfAMetre, RequiresField(nameof(swapType), LevelSceneMonsterSwapType.CIRCLE_SWAP)] public int radius;
    [RequiresField(nameof(swapType), LevelSceneMonsterSwapType.RECT_SWAP)] public Rect? rect;
    [Milliseconds] public int startDelay;
    public int swapNum; // number of entities per batch
    [Milliseconds] public int batchDelay;
    public int batchNum;
    public int batchLimit; // maximum number of living entities per master; 0 = no limit
    [Milliseconds] public int aliveTime; // 0 = no limit
    public bool isDeadWhenActorDead;

    public sealed class Rect
    {
        [TenThousandthsOfAMetre] public int width;
        [TenThousandthsOfAMetre] public int height;
    }
}

public sealed class UnitCreatersConfig : KeyedTable<UnitCreaterConfig>;
