/*
 * Fills the phase's lists by joining an entity of the scene file with a BattleEntityInfo that has
 * the same id. AddServerEntity receives that info as an argument, while AddEntity has
 * BattleFactory create it locally, for scripted actions and NPCs. Both paths share the private Add
 * methods, which validate the data before recording it. Spawn points are only recorded here, and
 * UpdateMonsters later creates their monsters.
 */
using Frameward.Game.Battle.Flow.Entrances;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Levels;
using Frameward.Game.LevelFiles;
using Netprotocol;

namespace Frameward.Game.Battle.Levels;

// Creates the entities of the phase from the scene file and the server's entity info. Entities with missing data are skipped, and an error is logged.
public partial class LevelScenePhaseData
{
    /// <summary>
    /// Can hold several entries with the same GlobalId, because adding does not check for
    /// duplicates. A lookup by id therefore has to consider the whole list.
    /// </summary>
    public readonly List<LevelMonsterSpawnData> spawns = [];
    public readonly List<LevelNPCData> npcs = [];
    /// <summary>
    /// Filled only through AddServerEntity, because AddEntity has no branch for destructibles.
    /// </summary>
    public readonly List<LevelDestructibleData> destructibles = [];

    /// <summary>All regions of the phase, including portals.</summary>
    public readonly List<LevelRegionData> portals = [];

    private readonly Vec3 m_Offset;

    /// <summary>
    /// Returns whether regions of this type are created as a LevelBattlePortalData. TownPortal is not included, because it is created as a normal region.
    /// </summary>
    public static bool IsPortal(LevelSceneRegionConfigType type) =>
        type is LevelSceneRegionConfigType.BattlePortal or LevelSceneRegionConfigType.NextStagePortal or LevelSceneRegionConfigType.BackToTownPortal
            or LevelSceneRegionConfigType.HangupPortal or LevelSceneRegionConfigType.ShenYuanFastPortal;

    /// <summary>Adds a spawn point, NPC or region from the scene file to the phase. NPCs can only be added before the phase starts.</summary>
    public void AddEntity(int entityId)
    {
        var entity = SceneData.m_Database.Entitys.Find(entity => entity.Globalid == entityId);
        // An unknown id, or an entity for which no local info can be created, adds nothing.
        if (entity == null || BattleFactory.CreateLocalEntityInfo(entity) is not { } info)
            return;
        if (entity is LevelSceneMonsterDatabase monster)
            AddSpawnPoint(monster, info);
        else if (entity is LevelSceneNPCDatabase npc)
            AddNpc(npc, info);
        else if (entity.Type == LevelSceneEntityType.REGION && AddRegion(entity, info) is { } region)
        {
            // AddRegion only validates and records the region, so this call is what puts it into
            // the scene. AddServerEntity does not take this step.
            CreateOrReplaceRegion(region);
            ShowArrowIfPortalIsOffScreen(region);
        }
    }

    /// <summary>Adds all NPCs of the scene, because NPCs belong to every phase.</summary>
    public void AddNpcEntyty()
    {
        // A second call would add the NPCs again, because AddNpc does not look for existing
        // entries.
        foreach (var entity in SceneData.m_Database.Entitys)
            if (entity.Type == LevelSceneEntityType.NPC)
                AddEntity(entity.Globalid);
    }

    /// <summary>Creates a region, or replaces it if it still exists from an earlier phase.</summary>
    private static void CreateOrReplaceRegion(LevelRegionData region)
    {
        // Has to run before the creation, so that the old region and its replacement do not exist
        // side by side.
        Scene.RemoveExistingRegion(region);
        if (region is LevelBattlePortalData portal)
            Scene.CreatePortal(portal);
        else
            Scene.CreateRegion(region);
    }

    /// <summary>
    /// Adds every scene file entity whose Globalid equals the id in the info, without stopping at
    /// the first match. NPCs match no branch and are ignored here, because they are added through
    /// AddNpcEntyty.
    /// </summary>
    private void AddServerEntity(BattleEntityInfo info)
    {
        foreach (var entity in SceneData.m_Database.Entitys)
        {
            if (entity.Globalid != info.Id)
                continue;
            if (entity is LevelSceneMonsterDatabase monster)
            {
                // Only this path sets the flag. Spawn points that a script adds through AddEntity
                // leave it unchanged.
                SceneData.IsExistMonster = true;
                AddSpawnPoint(monster, info);
            }
            else if (entity is LevelSceneDestructibleDatabase destructible)
                AddDestructible(destructible, info);
            else if (entity.Type == LevelSceneEntityType.REGION)
                AddRegion(entity, info);
        }
    }

    private void AddSpawnPoint(LevelSceneMonsterDatabase entity, BattleEntityInfo info)
    {
        spawns.Add(new LevelMonsterSpawnData(entity, info.MonsterGroupList, m_Offset));
        // Ensures that the monster type has a list, because the code for overlapping waves indexes
        // the map by type without checking for the key. An existing list is kept.
        TempEndSpawn.TryAdd(entity.MonsterType, []);
    }

    private void AddNpc(LevelSceneNPCDatabase entity, BattleEntityInfo info)
    {
        var npc = new LevelNPCData(entity, info.NpcInfo, m_Offset);
        if (npc.config == null)
            LogSkippedEntity(entity, $"NPCConfig {info.NpcInfo.ConfigId} does not exist");
        else
            npcs.Add(npc);
    }

    private void AddDestructible(LevelSceneDestructibleDatabase entity, BattleEntityInfo info)
    {
        // Covers a missing DestructInfo as well as a missing BaseInfo, so the branches below can
        // use DestructInfo without a null check.
        if (info.DestructInfo?.BaseInfo == null)
            LogSkippedEntity(entity, "the server sent no destructInfo with a uid");
        else if (new LevelDestructibleData(entity, info.DestructInfo, m_Offset) is { config: not null } destructible)
            destructibles.Add(destructible);
        else
            LogSkippedEntity(entity, $"DestructConfig {info.DestructInfo.ConfigId} does not exist");
    }

    /// <summary>
    /// Returns null if the region was skipped, so that AddEntity does not try to create it.
    /// </summary>
    private LevelRegionData? AddRegion(LevelSceneEntityDatabase entity, BattleEntityInfo info)
    {
        if (CreateRegionData(entity, info) is not { } region)
            return null;
        // Checked before the region is recorded, so that the list contains only regions with a
        // config row.
        if (DataManager.GetContainer<SceneRegionsConfig>().GetData(region.ConfigId) == null)
        {
            LogSkippedEntity(entity, $"SceneRegionConfig {region.ConfigId} does not exist");
            return null;
        }
        portals.Add(region);
        return region;
    }

    private LevelRegionData? CreateRegionData(LevelSceneEntityDatabase entity, BattleEntityInfo info)
    {
        switch (entity)
        {
            // The guard lets portal types pass on to the next case, which also needs the region
            // info. A TownPortal is accepted here, whereas a BattlePortal is not.
            case LevelSceneRegionDatabase record when !IsPortal(record.RegionType):
                var region = new LevelRegionData();
                region.Init(record, m_Offset);
                return region;
            case LevelSceneBattlePortalDatabase record when info.RegionInfo != null:
                var portal = new LevelBattlePortalData(record, info.RegionInfo, m_Offset);
                portal.SetPortalType(record.RegionType);
                return portal;
            // A region record gets here only if its type is a portal type, since the first case
            // takes all others.
            default:
                LogSkippedEntity(entity, entity is LevelSceneRegionDatabase ? "the server sent no regionInfo"
                    : "this type of region is not supported in battles");
                return null;
        }
    }

    private void LogSkippedEntity(LevelSceneEntityDatabase entity, string reason) =>
        GameLog.LogError($"room {SceneData.ConfigId}, phase {globalId}: entity {entity.Globalid} is skipped: {reason}");
}
