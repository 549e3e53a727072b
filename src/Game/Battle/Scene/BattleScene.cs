using Frameward.Game.Battle.Ai;
using Frameward.Game.Battle.Buffs;
using Frameward.Game.Battle.Levels;
using Frameward.Game.Battle.Skills.Projectiles;
using Frameward.Game.Battle.Skills.Timeline;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Battle.Units.Monsters;
using Frameward.Game.Battle.Units.SceneObjects;
using Frameward.Game.LevelFiles;

namespace Frameward.Game.Battle.Scene;

/// <summary>Simulates a room. The scene owns all entities in the room and updates them in a fixed order.</summary>
public sealed partial class BattleScene
{
    /// <summary>The entities in the room by id, except drops and pets.</summary>
    private readonly OrderedMap<int, BattleEntity> m_GlobalEntityDic = new();
    private readonly List<BattleHero> m_Heros = [];
    private readonly List<BattleMonster> m_Monsters = [];
    private readonly List<BattleNpc> m_Npcs = [];
    private readonly List<BattleRegion> m_Regions = [];
    private readonly List<BattleTreasureBox> m_TreasureBoxes = [];
    private readonly List<BattleDestructible> m_Destructibles = [];
    private readonly List<BattleTrajectory> m_Trajectorys = [];
    private readonly List<BattleDrop> m_Drops = [];
    /// <summary>Temporary units created by battle scripts. Summoned monsters are in m_Monsters instead.</summary>
    private readonly List<BattleSummon> _summons = [];
    /// <summary>Spawn points that were created by skills. The level's own spawn points are not included.</summary>
    private readonly List<BattleUnitCreater> creaters = [];
    private readonly List<BattleAdsorb> adsords = [];
    private readonly List<BattleEntity> m_ReleaseList = [];
    private readonly SceneEntity m_SceneEntity;

    // Tracks active full-screen skill effects. Not part of the simulation state.
    public readonly List<SkillAction> FreeingPainting = [];
    /// <summary>
    /// Timeline elements of heroes' skills whose full-screen effect is currently playing. Elements that play a 2D animation are in FreeingPainting.
    /// </summary>
    public readonly List<SkillAction> FreeingPaintingEffect = [];
    /// <summary>The hash codes of skills whose full-screen effects are suppressed for the current cast.</summary>
    public readonly List<int> ListFreeingLogHashCose = [];
    /// <summary>The hash code of the skill that last reserved the screen for its full-screen effects.</summary>
    public int CurrFreeSkillHashCode;
    /// <summary>Whether a hero's skill is currently showing full-screen effects. Despite the name, this applies to any skill.</summary>
    public bool IsFreeingAwakeTwo;
    /// <summary>Whether the local player's hero currently prevents other heroes from showing full-screen effects.</summary>
    public bool IsSelfFreeingAwakeTwo;

    public BattleScene(SceneEntity sceneEntity)
    {
        m_SceneEntity = sceneEntity;
        BlockData = new SceneBlockData(Room.SceneData);
    }

    public int ID => Room.ID;
    public LevelRoomData Room => m_SceneEntity.Data;
    public ISceneBlockData BlockData { get; }

    /// <summary>The hero of the local player.</summary>
    public BattleHero? MainActor { get; private set; }

    /// <summary>Whether the party has already entered this room.</summary>
    public bool isEntered { get; private set; }

    /// <summary>The room's progress counter. Increases when monster spawn points finish their waves.</summary>
    public int PassPhase { get; set; }

    // These objects are not used.
    public SceneObject? SceneNode { get; private set; }
    public SceneObject? ActorNode { get; private set; }

    // The parent objects of the room's models
    public SceneObject? MonsterNode { get; private set; }
    public SceneObject? RegionNode { get; private set; }
    public SceneObject? TreasureBoxNode { get; private set; }
    public SceneObject? DestructibleNode { get; private set; }
    public SceneObject? NpcNode { get; private set; }

    /// <summary>Returns the internal list. Do not keep a reference to it after the current step.</summary>
    public List<BattleHero> GetAllHeros() => m_Heros;

    public List<BattleMonster> GetAllMonster() => m_Monsters;
    public List<BattleNpc> GetAllNpc() => m_Npcs;
    public List<BattleDestructible> GetAllDestructible() => m_Destructibles;

    public LevelSceneType GetSceneType() => Room.SceneData.sceneType;
    /// <summary>Returns the component that contains the room's cutscenes, or null if there is none.</summary>
    public SceneRoot? GetSceneRoot() => m_SceneEntity.GetSceneRoot();
    public int GetNextRoomGlobalId(LevelScenePortalDirType dir) => Room.GetNextGlobalId((int)dir);

    /// <summary>Throws an exception if the room has too many entities. This prevents faulty content from using up all memory.</summary>
    internal void ThrowIfEntityLimitReached()
    {
        const int maxEntities = 2000;
        if (m_GlobalEntityDic.Count >= maxEntities)
            throw new InvalidOperationException($"The room already has the maximum number of entities: {maxEntities}");
    }

    public void AddIndexEntity(BattleEntity? entity)
    {
        if (entity != null)
            m_GlobalEntityDic[entity.GetEntityId()] = entity;
    }

    public void RemoveIndexEntity(BattleEntity entity) => m_GlobalEntityDic.Remove(entity.GetEntityId());

    /// <summary>Returns the entity with the given id, or null if it does not exist or has a different type.</summary>
    public T? GetUnit<T>(int entityId) where T : BattleEntity => m_GlobalEntityDic.TryGetValue(entityId, out var entity) ? entity as T : null;

    /// <summary>
    /// Returns whether an entity is alive and takes part in the battle. In modes with several rounds, this excludes heroes that are waiting for their round.
    /// </summary>
    internal bool IsAliveAndInBattle(BattleEntity entity) => entity.IsAlive() && (entity is not BattleHero hero || m_Heros.Contains(hero));

    public List<BattleEntity> GetGlobalEntityList()
    {
        var entities = new List<BattleEntity>(m_GlobalEntityDic.Count);
        foreach (var (_, entity) in m_GlobalEntityDic)
            entities.Add(entity);
        return entities;
    }

    public void SetAllHeroAiEnable(bool isEnable)
    {
        foreach (var hero in m_Heros)
            hero.SetAiEnable(isEnable);
    }

    public void SetAllMonsterAiEnable(bool isEnable)
    {
        foreach (var monster in m_Monsters)
        {
            monster.SetAiEnable(isEnable);
            if (!isEnable)
                monster.StopMove();
        }
    }

    public void InitNode(SceneObject parent)
    {
        m_SceneEntity.SetParent(parent);
        SceneNode = new SceneObject("SceneNode" + ID, parent);
        ActorNode = new SceneObject("ActorNode", parent);
        MonsterNode = new SceneObject("MonsterNode", parent);
        RegionNode = new SceneObject("RegionNode", parent);
        NpcNode = new SceneObject("NPCNode", parent);
        TreasureBoxNode = new SceneObject("TreasureBoxNode", parent);
        DestructibleNode = new SceneObject("DestructibleNode", parent);
    }

    /// <summary>Runs a logic step. Entities are updated type by type, in an order that must be the same on all clients.</summary>
    public void UpdateLogic(int delta)
    {
        m_ReleaseList.Clear();
        BuffPool.ResetStepBudget();
        UpdateHeroes(delta);
        Update(m_Monsters, delta, includesNew: false);
        Update(m_Regions, delta, includesNew: false);
        Update(m_Trajectorys, delta, includesNew: false);
        Update(_summons, delta, includesNew: true);
        Update(creaters, delta, includesNew: true);
        Update(m_Drops, delta, includesNew: true);
        PostUpdate(delta);
        Update(m_Destructibles, delta, includesNew: true);
        for (int i = 0; i < m_TreasureBoxes.Count; i++)
            m_TreasureBoxes[i].Step(delta);
        Update(adsords, delta, includesNew: true);
    }

    /// <summary>Updates the models of heroes, monsters and destructible objects. <c>lerpValue</c> is the progress of the current logic step, from 0 to 1.</summary>
    public void UpdateGraphic(int delta, float lerpValue)
    {
        foreach (var hero in m_Heros)
        {
            hero.UpdateGraphic(delta, lerpValue);
            hero.BattlePet?.UpdateGraphic(delta, lerpValue);
        }
        foreach (var monster in m_Monsters)
            monster.UpdateGraphic(delta, lerpValue);
        // Destructible objects do not move, so only their shader effects need an update.
        foreach (var destructible in m_Destructibles)
            destructible.Avatar.UpdateGraphic(delta);
    }

    /// <summary>
    /// Disposes all entities except heroes, drops, treasure boxes and destructibles. If <c>isForce</c> is false, keeps monsters that can follow the party to
    /// the next room.
    /// </summary>
    public void RemoveRoomObjs(bool isForce)
    {
        Remove(m_Trajectorys, isForce);
        Remove(m_Monsters, isForce);
        Remove(m_Regions, isForce);
        Remove(m_Npcs, isForce);
        Remove(_summons, isForce);
        Remove(creaters, isForce);
        Remove(adsords, isForce);
    }

    public void DisposeLifeObjectsWithoutHeros() => RemoveRoomObjs(true);
    public void DisposeLifeObjects() => DisposeUnits();

    public void DisposeUnits()
    {
        m_GlobalEntityDic.Clear();
        _pendingDrops.Clear();
        Dispose(m_Trajectorys);
        Dispose(m_Heros);
        Dispose(m_Monsters);
        Dispose(m_Regions);
        Dispose(m_Drops);
        Dispose(m_Npcs);
        Dispose(m_TreasureBoxes);
        Dispose(m_Destructibles);
        Dispose(_summons);
        Dispose(creaters);
        Dispose(adsords);
    }

    /// <summary>Resets the flags that only affect the UI and skill effects.</summary>
    public void DisposeDatas() => isSendBattleOver = IsFreeingAwakeTwo = IsSelfFreeingAwakeTwo = false;

    /// <summary>Disposes all entities of the room, but does not destroy the room's model.</summary>
    public void Dispose()
    {
        DisposeDatas();
        DisposeUnits();
        MainActor = null;
        m_SceneEntity.Dispose();
    }

    private void UpdateHeroes(int delta)
    {
        int count = m_Heros.Count;
        for (int i = 0; i < count && i < m_Heros.Count; i++)
        {
            var hero = m_Heros[i];
            hero.UpdateLogic(delta);
            hero.BattlePet?.UpdateLogic(delta);
            if (hero.CanRemove())
                m_ReleaseList.Add(hero);
        }
        Release(m_Heros);
    }

    /// <summary>Updates entities and removes the finished ones. If <c>includesNew</c> is true, also updates entities that are added during this call.</summary>
    private void Update<T>(List<T> entities, int delta, bool includesNew) where T : BattleEntity
    {
        int count = includesNew ? int.MaxValue : entities.Count;
        for (int i = 0; i < count && i < entities.Count; i++)
        {
            var entity = entities[i];
            entity.Step(delta);
            if (entity.CanRemove())
                m_ReleaseList.Add(entity);
        }
        Release(entities);
    }

    private void Release<T>(List<T> entities) where T : BattleEntity
    {
        if (m_ReleaseList.Count == 0)
            return;
        foreach (var entity in m_ReleaseList)
        {
            if (entity is BattleUnitCreater creater)
            {
                ReleaseUnitSpawner(creater);
                continue;
            }
            // Drops are not in the id index. Removing a drop's id from the index could therefore remove a different entity that has the same id.
            if (entities.Remove((T)entity) && entity is not BattleDrop)
            {
                RemoveIndexEntity(entity);
                if (entity is BattleMonster { Agent: { } agent })
                    AgentBlackboard.Instance.RemoveAgent(agent);
            }
            entity.Dispose();
        }
        m_ReleaseList.Clear();
    }

    /// <summary>Disposes a spawner and removes it from the scene.</summary>
    private void ReleaseUnitSpawner(BattleUnitCreater creater)
    {
        if (!creaters.Contains(creater))
            return;
        creater.Dispose();
        creaters.Remove(creater);
        RemoveIndexEntity(creater);
    }

    /// <summary>Updates the hitstop timers after all units have been updated.</summary>
    private void PostUpdate(int delta)
    {
        for (int i = 0, count = m_Heros.Count; i < count && i < m_Heros.Count; i++)
        {
            var hero = m_Heros[i];
            hero.PostUpdate(delta);
            hero.BattlePet?.PostUpdate(delta);
        }
        for (int i = 0, count = m_Monsters.Count; i < count && i < m_Monsters.Count; i++)
            m_Monsters[i].PostUpdate(delta);
        for (int i = 0, count = _summons.Count; i < count && i < _summons.Count; i++)
            _summons[i].PostUpdate(delta);
    }

    private void Remove<T>(List<T> entities, bool isForce) where T : BattleEntity
    {
        for (int i = entities.Count - 1; i >= 0; i--)
        {
            var entity = entities[i];
            if (isForce || entity.IsSceneTransferDispose)
                Remove(entities, entity);
        }
    }

    private void RemoveDeadMonsters()
    {
        for (int i = m_Monsters.Count - 1; i >= 0; i--)
            if (m_Monsters[i] is var monster && !monster.IsAlive())
                Remove(m_Monsters, monster);
    }

    private void Remove<T>(List<T> entities, T entity) where T : BattleEntity
    {
        entity.Dispose();
        entities.Remove(entity);
        RemoveIndexEntity(entity);
    }

    // Iterates by index, because disposing an entity can remove others.
    private static void Dispose<T>(List<T> entities) where T : BattleEntity
    {
        for (int i = 0; i < entities.Count; i++)
            entities[i].Dispose();
        entities.Clear();
    }
}
