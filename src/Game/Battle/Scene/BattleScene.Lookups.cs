using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Levels;
using Frameward.Game.Battle.Players;
using Frameward.Game.Battle.States;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Battle.Units.Monsters;
using Frameward.Game.Battle.Units.SceneObjects;
using Frameward.Game.Config.Tables.Levels;
using Frameward.Game.LevelFiles;

namespace Frameward.Game.Battle.Scene;

// Finds individual entities in the room, and checks the state of monsters, portals and phases.
public partial class BattleScene
{
    internal const int NoRoomId = -1;

    /// <summary>The hero of the first player, which is the same hero on all clients.</summary>
    public BattleHero? FirstPlayerHero => BattlePlayerManager.Instance.GetAllPlayers() is [{ Hero: { } first }, ..] ? first : MainActor;

    /// <summary>The team of the first player. The room counts as cleared when all enemies of this team are dead.</summary>
    public UNIT_CAMP FirstPlayerCamp => FirstPlayerHero?.Camp ?? UNIT_CAMP.Hero;

    /// <summary>The local player's team, or null for spectators. Also available before the player's hero has been created.</summary>
    internal UNIT_CAMP? LocalPlayerCamp => MainActor?.Camp ?? BattlePlayerManager.Instance.GetMainPlayer()?.Data?.Camp;

    public BattleMonster? GetMonsterByEntityId(int entityId) => m_Monsters.Find(entityId, static (monster, id) => monster.EntityIndex == id);

    /// <summary>Returns the first living monster with the given config id.</summary>
    public BattleMonster? GetMonsterByConfigId(int configId) =>
        m_Monsters.Find(configId, static (monster, id) => monster.monsterData.config.id == id && monster.IsAlive());

    public BattleNpc? GetNpc(int entityIndex) => m_Npcs.Find(entityIndex, static (npc, id) => npc.EntityIndex == id);
    public BattleNpc? GetTypeNpc(NPCFuncType type) => m_Npcs.Find(type, static (npc, type) => npc.NpcData.config?.functionType == (int)type);
    public SceneObject? GetConfigNpc(int configId) => m_Npcs.Find(configId, static (npc, id) => npc.NpcData.config?.id == id)?.Root;
    public bool isNpcExist(int ConfigId) => m_Npcs.Find(ConfigId, static (npc, id) => npc.NpcData.ConfigId == id) != null;

    public BattleDestructible? GetDestructibleByConfigId(int id) => m_Destructibles.Find(id, static (destructible, id) => destructible.Config?.id == id);

    public BattleRegion? GetRegionWithType(LevelSceneRegionConfigType type) =>
        m_Regions.Find(type, static (region, type) => region.IsExist() && region.GetRegionType() == type);

    /// <summary>Returns the number of living monsters with the given config id and master.</summary>
    public int GetSameMonsterNum(int monsterId, int masterId) =>
        m_Monsters.CountMatches((monsterId, masterId),
        static (monster, key) => IsAliveAndOwnedBy(monster, key.masterId) && monster.monsterData.config.id == key.monsterId);

    public int GetSameDestructibleNum(int configId, int masterId) =>
        m_Destructibles.CountMatches((configId, masterId), static (unit, key) => IsAliveAndOwnedBy(unit, key.masterId) && unit.Config?.id == key.configId);

    /// <summary>Returns whether all enemies in all scene layers are dead, even if their death animations are still playing.</summary>
    public bool IsMonsterCleanRightNow() =>
        m_Monsters.Find(FirstPlayerCamp, static (monster, camp) => monster.IsAlive() && monster.IsEnemy(camp) && !monster.IsIgnoreMonsterClean) == null;

    /// <summary>Returns whether no enemy has any HP left. Unlike in IsMonsterCleanRightNow, enemies that are still falling or lying count as defeated.</summary>
    internal bool AreAllEnemiesDefeated() =>
        m_Monsters.Find(FirstPlayerCamp, static (monster, camp) =>
            monster.IsAlive() && !monster.IsReadyDead() && monster.IsEnemy(camp) && !monster.IsIgnoreMonsterClean) == null;

    /// <summary>Returns whether an enemy has no HP left, but its death animation has not ended yet.</summary>
    internal bool HasDyingEnemy() =>
        m_Monsters.Find(FirstPlayerCamp, static (monster, camp) => monster.IsEnemy(camp)
            && (monster.IsAlive() ? monster.IsReadyDead() : monster.TimerController.GetTimer(DeadActionState.DeathEndTimerName) is { IsDestroy: false })) != null;

    /// <summary>Returns whether all enemies are dead and have been removed from the room. Ignores the bodies of dead bosses.</summary>
    public bool IsMonsterClean() =>
        m_Monsters.Find(FirstPlayerCamp, static (monster, camp) => IsRemainingEnemy(monster, camp) && !IsInvisibleMonster(monster)
            && !monster.IsIgnoreMonsterClean) == null;

    public bool HasMonster() => m_Monsters.Find(FirstPlayerCamp, static (monster, camp) => IsRemainingEnemy(monster, camp)) != null;

    /// <summary>Returns whether the room contains an enemy monster whose config id differs from the given id. Ignores dead bosses.</summary>
    public bool HasOtherMonter(int monsterId) =>
        m_Monsters.Find(monsterId, static (monster, id) =>
            monster.IsExist() && monster.Camp == UNIT_CAMP.Enemy && monster.monsterData.config.id != id && !IsDeadBoss(monster)) != null;

    public bool IsAllBossDead() => m_Monsters.Find(MONSTER_TYPE.Boss, static (monster, type) => monster.monsterType == type && monster.IsAlive()) == null;

    /// <summary>
    /// Returns whether all monsters from a spawn point are dead and their death animations have ended. The spawn point can belong to any phase.
    /// </summary>
    public bool IsMonsterDead(int globalId) =>
        Room.SceneData is { currentPhase: not null } data
        && (IsMonsterDead(data.normalPhases, globalId) || IsMonsterDead(data.bossPhases, globalId) || IsMonsterDead(data.npcPhases, globalId));

    /// <summary>
    /// The portal whose countdown started most recently, identified by the room to which it leads. A ShenYuanFastPortal is identified by its own entity id.
    /// </summary>
    internal int CountdownPortalId { get; set; } = BattleHero.NoPortalId;

    /// <summary>
    /// Returns whether more than half of the living heroes are standing in the given portal. <c>doorGlobalId</c> is the id of the destination room, or the
    /// portal's own entity id for a ShenYuanFastPortal.
    /// </summary>
    public bool IsOverHalfNumHeroInDoor(int doorGlobalId) =>
        doorGlobalId != BattleHero.NoPortalId && CountHeroesAtPortal(doorGlobalId, out int aliveCount) * 2 > aliveCount;

    public bool CheckAllHeroStandDoor(int doorGlobalId) => doorGlobalId != BattleHero.NoPortalId
        && CountHeroesAtPortal(doorGlobalId, out int aliveCount) == aliveCount;

    /// <summary>Unused. Always returns false, because <see cref="BattleHero.StandDoorDir"/> is never set.</summary>
    public bool CheckAllHeroStandDoorDir(LevelScenePortalDirType dir) =>
        dir != LevelScenePortalDirType.None && m_Heros.Find(dir, static (hero, dir) => hero.StandDoorDir != dir) == null;

    /// <summary>
    /// Returns the portal that AI-controlled heroes should walk to, or null if there is none yet. If the room has several portals, returns the one where the
    /// first living player-controlled hero is standing.
    /// </summary>
    public BattleRegion? GetPlayerAIPortalPos()
    {
        BattleRegion? portal = null;
        int portals = 0;
        foreach (var region in m_Regions)
            if (region.IsExist() && region.GetRegionType() is LevelSceneRegionConfigType.BattlePortal or LevelSceneRegionConfigType.HangupPortal)
                (portal, portals) = (region, portals + 1);
        if (portals == 1)
            return portal;

        return FindLeader() is { } leader ? leader.BattleDoor : FindPortalToNextRoom();
    }

    /// <summary>Returns the first living hero that a player controls, or null if there is none. AI-controlled heroes follow it through portals.</summary>
    internal BattleHero? FindLeader()
    {
        BattleHero? leader = null;
        foreach (var hero in m_Heros)
            if (hero.IsAlive() && !hero.AIEnable && (leader == null || hero.GetSeat() < leader.GetSeat()))
                leader = hero;
        return leader;
    }

    /// <summary>Returns the first portal to an unvisited room. If there is none, returns the last portal that leads to the right.</summary>
    private BattleRegion? FindPortalToNextRoom()
    {
        BattleRegion? portalToRight = null;
        foreach (var region in m_Regions)
        {
            var dir = region.IsExist() ? region.GetDir() : LevelScenePortalDirType.None;
            int roomId = dir == LevelScenePortalDirType.None ? NoRoomId : GetNextRoomGlobalId(dir);
            if (roomId == NoRoomId || BattleMain.Instance.BattleLevel?.GetSceneByID(roomId) is not { } next)
                continue;
            if (!next.isEntered)
                return region;
            if (dir == LevelScenePortalDirType.Right)
                portalToRight = region;
        }
        return portalToRight;
    }

    private int CountHeroesAtPortal(int doorGlobalId, out int aliveCount)
    {
        aliveCount = m_Heros.CountMatches(0, static (hero, _) => hero.IsAlive());
        return m_Heros.CountMatches(doorGlobalId, static (hero, door) => hero.IsAlive() && hero.StandDoorGlobalId == door);
    }

    private static bool IsMonsterDead(OrderedMap<int, LevelScenePhaseData> phases, int globalId)
    {
        foreach (var (_, phase) in phases)
            if (phase.IsMonsterDead(globalId))
                return true;
        return false;
    }

    // Returns whether the monster is an enemy of the given camp and still in the room.
    private static bool IsRemainingEnemy(BattleMonster monster, UNIT_CAMP camp) =>
        monster.IsExist() && monster.IsEnemy(camp) && !IsDeadBoss(monster);

    /// <summary>Returns whether the monster is a dead boss. Their bodies stay in the room for a long time.</summary>
    private static bool IsDeadBoss(BattleMonster monster) => monster.monsterType == MONSTER_TYPE.Boss && monster.IsDead();
}
