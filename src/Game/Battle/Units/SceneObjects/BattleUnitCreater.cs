/*
 * Spawns batches of one configured monster or destructible around a fixed point, then marks itself
 * for removal. The constructor sets the time of the first batch, and Step checks on each update
 * whether the master, the lifetime or the schedule calls for action. TrySpawnBatch sizes the batch
 * with GetBatchSize, creates the units through the scene and gives them their master and lifetime.
 * SetMasterActor should be called before the first batch, since the units take over the master
 * known at that moment.
 */
using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Levels;
using Frameward.Game.Battle.Scene;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Units;

namespace Frameward.Game.Battle.Units.SceneObjects;

/// <summary>An invisible spawn point that is created by a skill. It spawns monsters or destructible objects in batches.</summary>
public sealed class BattleUnitCreater : BattleEntity
{
    private readonly UnitCreaterConfig _config;
    /// <summary>
    /// Reused for each batch and cleared before the next, so it is not a list of the units still
    /// alive.
    /// </summary>
    private readonly List<BattleUnit> _spawnedUnits = [];
    /// <summary>
    /// An absolute battle time, compared with BTimerManager's BTime, not a countdown.
    /// </summary>
    private float nextCreateTimeNode;
    private int batchIndex;
    private BattleActor? master;

    public BattleUnitCreater(UnitCreaterConfig config, BattleScene scene, FVector3 pos, FVector3 rot)
    {
        _config = config;
        battleScene = scene;
        position = pos;
        rotation = rot;
        m_LifeState = UNIT_LIFE_STATE.Alive;
        nextCreateTimeNode = BTimerManager.Instance.BTime + config.startDelay;
    }

    public BattleScene battleScene { get; }
    public FVector3 position { get; }
    public FVector3 rotation { get; }
    public int configId => _config.id;
    public SkillSummonType entityType => (SkillSummonType)_config.entityType;
    public int entityConfigId => _config.entityConfigId;
    public LevelSceneMonsterSwapType swapType => (LevelSceneMonsterSwapType)_config.swapType;
    public int radius => _config.radius;
    /// <summary>
    /// The height is used as the depth along the z axis. A missing rect gives a size of 0, which
    /// puts rectangle spawns at the centre.
    /// </summary>
    public FVector2 rect => new(_config.rect?.width ?? 0, _config.rect?.height ?? 0);
    public int startDelay => _config.startDelay;
    public int swapNum => _config.swapNum;
    public int batchDelay => _config.batchDelay;
    public int batchNum => _config.batchNum;
    public int batchLimit => _config.batchLimit;
    public int aliveTime => _config.aliveTime;
    /// <summary>
    /// If true, the spawned monsters die with the master. Destructible objects remain. Whether the spawn point itself ends with the master depends on
    /// <see cref="BattleEntity.LiveLink"/>.
    /// </summary>
    public bool isDeadWhenActorDead => _config.isDeadWhenActorDead;

    /// <summary>Returns a random position in a circle or rectangle around the given centre.</summary>
    /// <param name="radius">The radius of the circle in ten-millionths of a metre (10000000 = 1 m).</param>
    /// <param name="rect">The size of the rectangle in ten-thousandths of a metre (10000 = 1 m).</param>
    public static FVector3 GetRandomPosition(FVector3 centre, LevelSceneMonsterSwapType shape, int radius, FVector2 rect)
    {
        switch (shape)
        {
            case LevelSceneMonsterSwapType.RECT_SWAP:
                // The rectangle lies along the world axes, and y is unchanged. A width of 20000
                // around x = 50000 gives an x between 40000 and 60000.
                centre.x = BattleRandom.RandomRange(centre.x - rect.x / 2, centre.x + rect.x / 2);
                centre.z = BattleRandom.RandomRange(centre.z - rect.y / 2, centre.z + rect.y / 2);
                return centre;
            case LevelSceneMonsterSwapType.CIRCLE_SWAP:
                return centre + FVector2.ToInt3XZ(BattleRandom.InsideUnitCircle(0, radius, true));
            default:
                return centre;
        }
    }

    /// <summary>
    /// Draws a new position on each call, so the units of a batch are scattered.
    /// </summary>
    public FVector3 GetCreatePosition() => GetRandomPosition(position, swapType, radius, rect);

    public void SetMasterActor(BattleActor newMaster)
    {
        // The id and type are passed on to spawned units and used to count them, while the
        // reference serves to check for the master's death and to create monsters. Both must be
        // set together.
        SetMasterId(newMaster.EntityIndex, newMaster.Type);
        master = newMaster;
    }

    public void SetCanRemove() => m_LifeState = UNIT_LIFE_STATE.CanRemove;

    public override void Step(int delta) => UpdateLogic(delta);

    public void UpdateLogic(int delta)
    {
        if (!IsAlive())
            return;
        bool endsWithMaster = LiveLink && master is { } owner && owner.IsDead();
        // The lifetime only advances here, and only if UseLifetime is set. The check precedes
        // spawning, so a batch due in the same update as the end of the lifetime is not spawned.
        if (endsWithMaster || UseLifetime && (BirthPastTime += delta) >= Lifetime)
        {
            SetCanRemove();
            return;
        }
        if (nextCreateTimeNode > BTimerManager.Instance.BTime)
            return;

        // The index counts finished batches: with a batchNum of 3, the third call makes it 3 and
        // ends the spawn point. A batchNum of 0 or 1 gives one batch. The next delay runs from the
        // current time, so a late update shifts all later batches.
        if (TrySpawnBatch() && ++batchIndex < batchNum)
            nextCreateTimeNode = BTimerManager.Instance.BTime + batchDelay;
        else
            SetCanRemove();
    }

    public override void Dispose()
    {
        // Units that were already spawned are not touched here; they end through their own live
        // link or lifetime.
        m_LifeState = UNIT_LIFE_STATE.Removed;
        master = null;
    }

    /// <summary>Spawns the next batch. Returns false if the configuration is invalid.</summary>
    private bool TrySpawnBatch()
    {
        if (entityType is not (SkillSummonType.MONSTER or SkillSummonType.DESTRUCTIBLE))
        {
            GameLog.LogError("The summoned type is not supported:" + entityType);
            return false;
        }
        _spawnedUnits.Clear();
        for (int remaining = GetBatchSize(); remaining > 0; remaining--)
        {
            // A failed unit makes the whole batch fail, and UpdateLogic then removes the spawn
            // point instead of repeating the error with each batch.
            if (SpawnUnit() is not { } unit)
                return false;
            _spawnedUnits.Add(unit);
        }
        foreach (var unit in _spawnedUnits)
        {
            unit.SetMasterId(MasterId, MasterType);
            unit.SetLiveLink(isDeadWhenActorDead);
            // An aliveTime of 0 or less means that the units have no time limit.
            unit.SetUseLifetime(aliveTime > 0);
            unit.SetLifeTime(aliveTime);
        }
        return true;
    }

    private int GetBatchSize()
    {
        if (batchLimit <= 0)
            return swapNum;
        int aliveCount = entityType == SkillSummonType.MONSTER
            ? battleScene.GetSameMonsterNum(entityConfigId, MasterId)
            : battleScene.GetSameDestructibleNum(entityConfigId, MasterId);
        // With a limit of 5, 4 alive and a swapNum of 3, one unit is spawned. With 7 alive the
        // result is -2, so the loop in TrySpawnBatch does nothing, but the batch still counts
        // towards batchNum.
        return Math.Min(batchLimit - aliveCount, swapNum);
    }

    private BattleUnit? SpawnUnit()
    {
        if (entityType == SkillSummonType.DESTRUCTIBLE)
        {
            // The destructible is created without a master; TrySpawnBatch assigns the master's id
            // afterwards.
            var destructible = battleScene.CreateNeutralDestructible(entityConfigId, GetCreatePosition(), rotation);
            if (destructible == null)
                GameLog.LogError("Summon nonexistent Destructible:" + entityConfigId);
            return destructible;
        }
        if (DataManager.GetContainer<MonstersConfig>().GetData(entityConfigId) is { } config)
            return battleScene.CreateMonster(new LevelMonsterData(config), master, GetCreatePosition(), rotation, true);
        GameLog.LogError("Summon nonexistent Monster:" + entityConfigId);
        return null;
    }
}
