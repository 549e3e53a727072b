using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Flow.Modes;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Levels;
using Frameward.Game.Battle.Players;
using Frameward.Game.Battle.Skills;
using Frameward.Game.Battle.Skills.Elements;
using Frameward.Game.Battle.Skills.Projectiles;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Battle.Units.Monsters;
using Frameward.Game.Battle.Units.SceneObjects;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Levels;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Config.Tables.Units;

namespace Frameward.Game.Battle.Scene;

// Creates the entities of the room. Each constructor assigns the next entity id, so the order of creation affects the battle.
public partial class BattleScene
{
    public BattleHero CreateHero(PlayerData playerData, bool isMain)
    {
        var hero = new BattleHero();
        AddIndexEntity(hero);
        hero.SetCamp(playerData.Camp);
        hero.SetScene(this); // required before Create, because equipment scripts can access the scene
        hero.Create(playerData, isMain, null);

        // In multi-round modes, heroes stay hidden until their round starts.
        var levelType = BattleMain.Instance.GetLevelType();
        if (!isMain)
            InitOtherHeroDisplay(hero);
        else if (levelType != BATTLE_LEVEL_TYPE.TavrenPvp)
            SetMainActor(hero);
        if (levelType is BATTLE_LEVEL_TYPE.Qualifying3V3 or BATTLE_LEVEL_TYPE.TavrenPvp)
            hero.Show(false);

        m_Heros.Add(hero);
        hero.EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnLuaHeroInited);
        hero.EndCreate();
        if (levelType == BATTLE_LEVEL_TYPE.INSTANCE_76)
            (BattleMain.Instance.Battle as EndlessBattle)?.DealsWithBuffs(hero);
        return hero;
    }

    /// <summary>
    /// Removes all heroes from the room, and the heroes and their summons from the id lookup. Heroes are added back when their round starts.
    /// </summary>
    public void ClearAllHeroBy3v3()
    {
        // Iterate backwards, because the owner of a summon's summon can only be found while the first summon is in the lookup.
        for (int i = m_Monsters.Count - 1; i >= 0; i--)
            if (FindOwnerHero(m_Monsters[i]) != null)
                RemoveIndexEntity(m_Monsters[i]);
        foreach (var hero in m_Heros)
            RemoveIndexEntity(hero);
        m_Heros.Clear();
    }

    public void AddHeroBy3v3(BattleHero hero, bool isSetMain)
    {
        hero.Show(true);
        Add(m_Heros, hero);
        if (!isSetMain)
            return;
        SetMainActor(hero);
        hero.InitPlayerControl();
    }

    /// <summary>Creates a monster. Its AI agent is not created until the monster's first logic step.</summary>
    /// <param name="prepare">Called before the monster gets its buffs and their scripts start.</param>
    public BattleMonster CreateMonster(LevelMonsterData data, BattleUnit? master, FVector3 pos, FVector3 rot, bool openAI,
        Action<BattleMonster>? prepare = null)
    {
        var monster = CreateMonsterAtPosition(data, master, pos, rot, monster =>
        {
            prepare?.Invoke(monster);
            AddBossBar(monster);
        });
        RegisterMonster(monster, master, openAI);
        InitMonsterDisplay(monster);
        AddOffScreenEnemyMarker(monster);
        monster.EndCreate();
        return monster;
    }

    /// <summary>Creates a monster that is summoned by a battle script. Summoned bosses get no warning and no HP bar.</summary>
    public BattleMonster CreateSummonMonster(BattleUnit master, LevelMonsterData data, FVector3 pos, Vec3 rotation, bool ai)
    {
        var monster = CreateMonsterAtPosition(data, master, pos, new FVector3(rotation));
        monster.SetMasterId(master.EntityIndex, master.Type);
        RegisterMonster(monster, master, ai);
        ApplyColorIntensity(monster);
        AddOffScreenEnemyMarker(monster);
        monster.EndCreate();
        return monster;
    }

    /// <summary>Creates an NPC. Does nothing if the room already has an NPC with the same config id.</summary>
    public void CreateNpc(LevelNPCData? npcData)
    {
        if (npcData != null && !isNpcExist(npcData.ConfigId))
            Add(m_Npcs, new BattleNpc(npcData, NpcNode)).EndCreate();
    }

    public void CreatePortal(LevelBattlePortalData portalData)
    {
        var portal = portalData.regionType == LevelSceneRegionConfigType.HangupPortal ? new HangupPortal() : new BattleRegion();
        portal.SetScene(this);
        portal.Create(portalData);
        Add(m_Regions, portal).CheckCreateActive();
        portal.RecordHeroesAtOpening(m_Heros);
    }

    /// <summary>
    /// Creates a region defined in the level. It is inactive until a unit enters it, even if its config says that it is active from the start.
    /// </summary>
    public void CreateRegion(LevelRegionData regionData)
    {
        var region = new BattleRegion();
        region.SetScene(this);
        region.Create(regionData);
        Add(m_Regions, region);
    }

    /// <summary>Creates a region from its config. Logs an error and returns null if the config is missing or invalid.</summary>
    /// <param name="owner">The owner, which is already set when the region's script starts.</param>
    public BattleRegion? CreateRegion(int configId, FVector3 pos, FVector3 rot, BattleUnit? owner = null)
    {
        if (FindRegionConfig(configId) == null)
            return null;
        var region = new BattleRegion();
        region.SetScene(this);
        region.CreateWithConfigId(configId, pos, rot);
        if (owner != null)
            region.SetMasterId(owner.EntityIndex, owner.Type);
        Add(m_Regions, region).CheckCreateActive();
        return region;
    }

    /// <summary>Returns the config of a region. Logs an error and returns null if the config is missing or has too few shape parameters.</summary>
    public static SceneRegionConfig? FindRegionConfig(int configId)
    {
        var config = DataManager.GetContainer<SceneRegionsConfig>().GetData(configId);
        int requiredParamCount = (LevelSceneRegionType?)config?.shapeType switch
        {
            LevelSceneRegionType.Circle => 1,
            LevelSceneRegionType.Rectangle => 2,
            _ => 0,
        };
        if (config == null)
            GameLog.LogError("Load scene region error:" + configId);
        else if ((config.shapeParams?.Length ?? 0) < requiredParamCount)
            GameLog.LogErrorFormat("RegionConfig param is error! RegionConfig configId: {0}", configId);
        else
            return config;
        return null;
    }

    /// <summary>Removes the existing instance of a level region, if there is one. Call this before recreating the region.</summary>
    internal void RemoveExistingRegion(LevelRegionData data) =>
        m_Regions.Find(data, static (region, data) => region.IsExist() && region.RegionData.HasSameRegionAndConfig(data))?.End();

    /// <summary>
    /// If the master already has the maximum number of regions with this config, removes the oldest of them. Call this before creating a new region.
    /// </summary>
    public void CheckDestorySameRegion(int configId, int masterId)
    {
        if (FindRegionConfig(configId) is not { regionNum: not 0 } config)
            return;
        BattleRegion? oldest = null;
        int count = 0;
        foreach (var region in m_Regions)
        {
            if (region.RegionConfig.id != configId || region.MasterId != masterId || !region.IsExist())
                continue;
            oldest ??= region;
            count++;
        }
        if (count >= config.regionNum)
            oldest?.SetRegionCanRemove();
    }

    public BattleDestructible CreateDestructible(LevelDestructibleData destructibleData)
    {
        var destructible = new BattleDestructible();
        destructible.SetScene(this);
        destructible.Create(destructibleData);
        return Add(m_Destructibles, destructible);
    }

    /// <summary>Creates a neutral destructible object for a skill or spawner. Returns null if the config is missing.</summary>
    public BattleDestructible? CreateNeutralDestructible(int configId, FVector3 pos, FVector3 rot)
    {
        var bundle = new Bundle();
        bundle.SetValue("globalId", configId).SetValue("uid", (ulong)bundle.m_HashCode).SetValue("configId", configId);
        bundle.SetValue("position", pos.vector3).SetValue("rotation", rot.vector3);
        var data = new LevelDestructibleData(bundle);
        if (data.config == null)
            return null;
        var destructible = CreateDestructible(data);
        destructible.SetCamp(UNIT_CAMP.Neutral);
        return destructible;
    }

    /// <summary>Only used by tests. The game never creates treasure boxes.</summary>
    public void CreateTreasureBox(LevelTreasureBoxData treasureBoxData)
    {
        var box = new BattleTreasureBox();
        box.SetScene(this);
        box.Create(treasureBoxData, TreasureBoxNode);
        Add(m_TreasureBoxes, box);
    }

    /// <summary>
    /// Creates a projectile, or returns null if its type is unknown. Projectiles are pooled, so do not keep a reference after the current step.
    /// </summary>
    public BattleTrajectory? CreateTrajectory(BattleActor actor, BattleSkill? skill, SkillActionTrajectoryData data) =>
        BattleTrajectory.Fire(this, actor, skill, data) is { } trajectory ? Add(m_Trajectorys, trajectory) : null;

    /// <summary>Creates a vortex that pulls in enemies and hits them repeatedly. After a delay, the vortex moves forward and drags them along.</summary>
    public BattleAdsorb CreateAdsorb(BattleActor caster, BattleSkill? skill, SkillActionAdsorbData data) =>
        Add(adsords, new BattleAdsorb(this, caster, skill, data));

    /// <param name="root">The object to attach the summon to. The summon is removed when this
    /// object is destroyed. If null, the summon belongs to the room.</param>
    public BattleSummon CreateSummon(SummonConfig conf, UNIT_CAMP camp, SceneObject? root, int x, int y, int z)
    {
        var summon = new BattleSummon();
        summon.SetScene(this);
        summon.Create(conf, camp, root);
        PlaceAtFreePosition(summon, new FVector3(x, y, z));
        Add(_summons, summon).EndCreate();
        return summon;
    }

    /// <summary>
    /// Creates a summon that pulls in enemies for summonMoveTime ms, and then moves and drags them along. The effectBuffId parameter has no effect.
    /// </summary>
    public BattleAttractSummon CreateAttractSummon(SummonConfig conf, UNIT_CAMP camp, SceneObject? root, int x, int y, int z, int effectSpeed,
        int effectBuffId, int rangeType, int rangeParam1, int rangeParam2, int summonMoveTime, int summonMoveSpeed, int summonMoveDir)
    {
        var summon = new BattleAttractSummon();
        summon.SetScene(this);
        summon.AttractSummonCreate(conf, camp, root, effectSpeed, effectBuffId, rangeType, rangeParam1, rangeParam2,
            summonMoveTime, summonMoveSpeed, summonMoveDir);
        PlaceAtFreePosition(summon, new FVector3(x, y, z));
        Add(_summons, summon);
        return summon;
    }

    /// <summary>Creates a spawner for monsters or destructible objects. Logs an error and returns null if the config is missing.</summary>
    public BattleUnitCreater? CreateUnitCreater(int configId, FVector3 pos, FVector3 rot)
    {
        if (DataManager.GetContainer<UnitCreatersConfig>().GetData(configId) is not { } config)
        {
            GameLog.LogErrorFormat("UnitCreaterConfig {0} not found!", configId);
            return null;
        }
        return Add(creaters, new BattleUnitCreater(config, this, pos, rot));
    }

    private T Add<T>(List<T> entities, T entity) where T : BattleEntity
    {
        entities.Add(entity);
        AddIndexEntity(entity);
        return entity;
    }

    /// <summary>Places a unit at the free position closest to the target. The height of this position becomes the unit's ground level.</summary>
    /// <param name="origin">See <see cref="FindFreePosition"/>.</param>
    internal void PlaceAtFreePosition(BattleUnit unit, FVector3 target, FVector3? origin = null)
    {
        var position = FindFreePosition(target, origin);
        unit.CacheBirthPos(position);
        unit.ForceSetPosition(position, true);
    }

    /// <summary>Returns the target. If it is blocked or outside the room, returns the closest position that heroes can reach.</summary>
    /// <param name="origin">
    /// The position from which the target was derived, such as the centre of a random spawn area, or null. If heroes can reach the origin, they must also be able
    /// to reach the result. Otherwise, a summoned enemy behind a fence could make it impossible to clear the room.
    /// </param>
    internal FVector3 FindFreePosition(FVector3 target, FVector3? origin = null)
    {
        bool isSeparated = origin is { } start && IsCutOffFrom(start, target);
        return isSeparated || BlockData.IsInBlock(target) ? FindReachablePosition(target) : target;
    }

    /// <summary>Returns whether a position is on ground that heroes cannot reach, although they can reach the origin.</summary>
    internal bool IsCutOffFrom(FVector3 origin, FVector3 position) =>
        BlockData.IsCutOff(position, HeroSpawnPoints) && !BlockData.IsCutOff(origin, HeroSpawnPoints);

    /// <summary>Returns the reachable position closest to the target.</summary>
    internal FVector3 FindReachablePosition(FVector3 target) => BlockData.FindReachablePosition(target, HeroSpawnPoints);

    private void SetMainActor(BattleHero hero)
    {
        MainActor = hero;
        InitMainHeroDisplay(hero);
    }

    private BattleMonster CreateMonsterAtPosition(LevelMonsterData data, BattleUnit? master, FVector3 pos, FVector3 rot,
        Action<BattleMonster>? prepare = null)
    {
        var monster = new BattleMonster();
        AddIndexEntity(monster);
        monster.SetScene(this);
        monster.Create(data, master, pos, rot, prepare);
        return monster;
    }

    private void RegisterMonster(BattleMonster monster, BattleUnit? master, bool isAiOn)
    {
        monster.SetAiEnable(isAiOn);
        m_Monsters.Add(monster);
        if (monster.GetSceneTag() == LayerSceneTag.Layer0 && master is { Type: ENTITY_TYPE.Hero or ENTITY_TYPE.Monster })
            monster.BattleUnitSceneTagData.tag = master.GetSceneTag();
        monster.CheckVisibleInScene();
    }
}
