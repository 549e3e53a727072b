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

// How entities come into the room. Each operation makes its object first: the order in which objects are made numbers them.
public partial class BattleScene
{
    public BattleHero CreateHero(PlayerData playerData, bool isMain)
    {
        var hero = new BattleHero();
        AddIndexEntity(hero);
        hero.SetCamp(playerData.Camp);
        hero.SetScene(this); // the scripts of its equipment may look around at once
        hero.Create(playerData, isMain, null);

        // Where heroes take turns, the battle mode sends each one in when its time has come.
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

    /// <summary>Forgets the heroes, and the whole index with them, before the next ones take their turn.</summary>
    public void ClearAllHeroBy3v3()
    {
        m_Heros.Clear();
        m_GlobalEntityDic.Clear();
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

    /// <summary>The monster's agent is made, and known to the others, from its first step on.</summary>
    public BattleMonster CreateMonster(LevelMonsterData data, BattleUnit? master, FVector3 pos, FVector3 rot, bool openAI)
    {
        var monster = CreatePlacedMonster(data, master, pos, rot);
        RegisterMonster(monster, master, openAI);
        InitMonsterDisplay(monster);
        AddEnemyMarker(monster);
        monster.EndCreate();
        return monster;
    }

    /// <summary>A monster that a battle script calls; even a boss gets no bar.</summary>
    public BattleMonster CreateSummonMonster(BattleUnit master, LevelMonsterData data, FVector3 pos, Vec3 rotation, bool ai)
    {
        var monster = CreatePlacedMonster(data, master, pos, new FVector3(rotation));
        monster.SetMasterId(master.EntityIndex, master.Type);
        RegisterMonster(monster, master, ai);
        AddEnemyMarker(monster);
        monster.EndCreate();
        return monster;
    }

    /// <summary>A room has one NPC of a kind at most.</summary>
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
        portal.CheckCreateActive();
        Add(m_Regions, portal);
    }

    public void CreateRegion(LevelRegionData regionData)
    {
        var region = new BattleRegion();
        region.SetScene(this);
        region.Create(regionData);
        Add(m_Regions, region);
    }

    /// <summary>Null, and logged, when the row makes no region.</summary>
    public BattleRegion? CreateRegion(int configId, FVector3 pos, FVector3 rot)
    {
        if (FindRegionConfig(configId) == null)
            return null;
        var region = new BattleRegion();
        region.SetScene(this);
        region.CreateWithConfigId(configId, pos, rot);
        Add(m_Regions, region).CheckCreateActive();
        return region;
    }

    /// <summary>The row of a region that a skill makes; null, and logged, when it is missing or does not tell the region's size.</summary>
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

    /// <summary>Makes way for a region of the level that comes again.</summary>
    internal void EndRegion(LevelRegionData data) =>
        m_Regions.Find(data, static (region, data) => region.IsExist() && region.RegionData.HasSameSceneEntity(data))?.End();

    /// <summary>Makes way for one more region of a master: at the limit of its kind the oldest ends.</summary>
    public void CheckDestorySameRegion(int configId, int masterId)
    {
        if (FindRegionConfig(configId) is not { regionNum: not 0 } config)
            return;
        BattleRegion? oldest = null;
        int count = 0;
        foreach (var region in m_Regions)
        {
            if (region.RegionConfig.id != configId || region.MasterId != masterId)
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

    /// <summary>A destructible that a skill or a unit creator puts down, on nobody's side; null without its row.</summary>
    public BattleDestructible? SummonDestructible(int configId, FVector3 pos, FVector3 rot)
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

    public void CreateTreasureBox(LevelTreasureBoxData treasureBoxData)
    {
        var box = new BattleTreasureBox();
        box.SetScene(this);
        box.Create(treasureBoxData, TreasureBoxNode);
        Add(m_TreasureBoxes, box);
    }

    /// <summary>Null for an unknown kind. Projectiles are pooled: nobody keeps one beyond the step.</summary>
    public BattleTrajectory? CreateTrajectory(BattleActor actor, BattleSkill? skill, SkillActionTrajectoryData data) =>
        BattleTrajectory.Fire(this, actor, skill, data) is { } trajectory ? Add(m_Trajectorys, trajectory) : null;

    public BattleAdsorb CreateAdsorb(BattleActor caster, BattleSkill? skill, SkillActionAdsorbData data) =>
        Add(_adsords, new BattleAdsorb(this, caster, skill, data));

    /// <param name="root">What the summon hangs under, and goes with; null for the room itself.</param>
    public BattleSummon CreateSummon(SummonConfig conf, UNIT_CAMP camp, SceneObject? root, int x, int y, int z)
    {
        var summon = new BattleSummon();
        summon.SetScene(this);
        summon.Create(conf, camp, root);
        PlaceUnit(summon, new FVector3(x, y, z));
        Add(_summons, summon).EndCreate();
        return summon;
    }

    public BattleAttractSummon CreateAttractSummon(SummonConfig conf, UNIT_CAMP camp, SceneObject? root, int x, int y, int z, int effectSpeed,
        int effectBuffId, int rangeType, int rangeParam1, int rangeParam2, int summonMoveTime, int summonMoveSpeed, int summonMoveDir)
    {
        var summon = new BattleAttractSummon();
        summon.SetScene(this);
        summon.AttractSummonCreate(conf, camp, root, effectSpeed, effectBuffId, rangeType, rangeParam1, rangeParam2,
            summonMoveTime, summonMoveSpeed, summonMoveDir);
        PlaceUnit(summon, new FVector3(x, y, z));
        Add(_summons, summon);
        return summon;
    }

    /// <summary>Null, and logged, without the creator's row.</summary>
    public BattleUnitCreater? CreateUnitCreater(int configId, FVector3 pos, FVector3 rot)
    {
        if (DataManager.GetContainer<UnitCreatersConfig>().GetData(configId) is not { } config)
        {
            GameLog.LogErrorFormat("UnitCreaterConfig {0} not found!", configId);
            return null;
        }
        return Add(_creaters, new BattleUnitCreater(config, this, pos, rot));
    }

    private T Add<T>(List<T> entities, T entity) where T : BattleEntity
    {
        entities.Add(entity);
        AddIndexEntity(entity);
        return entity;
    }

    /// <summary>Puts a unit down where it is wanted, or as near as heroes can come to it. Whoever moves goes by SetPosition, which knows walls.</summary>
    internal void PlaceUnit(BattleUnit unit, FVector3 target)
    {
        var position = FindReachablePosition(target);
        unit.CacheBirthPos(position);
        unit.ForceSetPosition(position, true);
    }

    /// <summary>The nearest place to which heroes can come.</summary>
    internal FVector3 FindReachablePosition(FVector3 target) => BlockData.FindReachablePosition(target, BirthPoints);

    private void SetMainActor(BattleHero hero)
    {
        MainActor = hero;
        InitMainHeroDisplay(hero);
    }

    private BattleMonster CreatePlacedMonster(LevelMonsterData data, BattleUnit? master, FVector3 pos, FVector3 rot)
    {
        var monster = new BattleMonster();
        AddIndexEntity(monster);
        monster.SetScene(this);
        monster.Create(data, master);
        PlaceUnit(monster, pos);
        monster.SetRotation(rot, true);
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
