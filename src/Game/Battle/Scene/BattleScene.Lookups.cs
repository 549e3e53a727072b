using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Levels;
using Frameward.Game.Battle.Players;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Battle.Units.Monsters;
using Frameward.Game.Battle.Units.SceneObjects;
using Frameward.Game.Config.Tables.Levels;
using Frameward.Game.LevelFiles;

namespace Frameward.Game.Battle.Scene;

// Finding one thing in the room, and how the fight and the party's way stand.
public partial class BattleScene
{
    private const int NoRoomId = -1;

    /// <summary>The first player's hero, who is the same on every client.</summary>
    public BattleHero? PartyLeader => BattlePlayerManager.Instance.GetAllPlayers() is [{ Hero: { } first }, ..] ? first : MainActor;

    /// <summary>The camp whose enemies hold a room up. Both sides of a PvP battle agree on it.</summary>
    public UNIT_CAMP PartyCamp => PartyLeader?.Camp ?? UNIT_CAMP.Hero;

    /// <summary>The camp of this client's player, also while his hero is still being made, with companions around it; null when he only watches.</summary>
    internal UNIT_CAMP? LocalPlayerCamp => MainActor?.Camp ?? BattlePlayerManager.Instance.GetMainPlayer()?.Data?.Camp;

    public BattleMonster? GetMonsterByEntityId(int entityId) => m_Monsters.Find(entityId, static (monster, id) => monster.EntityIndex == id);

    /// <summary>The first living monster of a kind.</summary>
    public BattleMonster? GetMonsterByConfigId(int configId) =>
        m_Monsters.Find(configId, static (monster, id) => monster.monsterData.config.id == id && monster.IsAlive());

    public BattleNpc? GetNpc(int entityIndex) => m_Npcs.Find(entityIndex, static (npc, id) => npc.EntityIndex == id);
    public BattleNpc? GetTypeNpc(NPCFuncType type) => m_Npcs.Find(type, static (npc, type) => npc.NpcData.config?.functionType == (int)type);
    public SceneObject? GetConfigNpc(int configId) => m_Npcs.Find(configId, static (npc, id) => npc.NpcData.config?.id == id)?.Root;
    public bool isNpcExist(int ConfigId) => m_Npcs.Find(ConfigId, static (npc, id) => npc.NpcData.ConfigId == id) != null;

    public BattleDestructible? GetDestructibleByConfigId(int id) => m_Destructibles.Find(id, static (destructible, id) => destructible.Config?.id == id);

    public BattleRegion? GetRegionWithType(LevelSceneRegionConfigType type) =>
        m_Regions.Find(type, static (region, type) => region.IsExist() && region.GetRegionType() == type);

    /// <summary>How many monsters of a kind a master has alive.</summary>
    public int GetSameMonsterNum(int monsterId, int masterId) =>
        m_Monsters.CountMatches((monsterId, masterId),
        static (monster, key) => IsLiveServant(monster, key.masterId) && monster.monsterData.config.id == key.monsterId);

    public int GetSameDestructibleNum(int configId, int masterId) =>
        m_Destructibles.CountMatches((configId, masterId), static (unit, key) => IsLiveServant(unit, key.masterId) && unit.Config?.id == key.configId);

    /// <summary>No enemy lives; the dying may still lie about.</summary>
    public bool IsMonsterCleanRightNow() =>
        m_Monsters.Find(PartyCamp, static (monster, camp) => IsLiveEnemy(monster, camp) && !monster.IsIgnoreMonsterClean) == null;

    /// <summary>The enemies have left the room, except for dead bosses.</summary>
    public bool IsMonsterClean() =>
        m_Monsters.Find(PartyCamp, static (monster, camp) => IsRemainingEnemy(monster, camp) && !IsInvisibleMonster(monster)
            && !monster.IsIgnoreMonsterClean) == null;

    public bool HasMonster() => m_Monsters.Find(PartyCamp, static (monster, camp) => IsRemainingEnemy(monster, camp)) != null;

    /// <summary>Whether the enemy camp has a monster of another kind than this in the room.</summary>
    public bool HasOtherMonter(int monsterId) =>
        m_Monsters.Find(monsterId, static (monster, id) => monster.IsExist() && monster.Camp == UNIT_CAMP.Enemy && monster.monsterData.config.id != id)
        != null;

    public bool IsAllBossDead() => m_Monsters.Find(MONSTER_TYPE.Boss, static (monster, type) => monster.monsterType == type && monster.IsAlive()) == null;

    /// <summary>Whether a phase of the room has seen all monsters of a spawn point die.</summary>
    public bool IsMonsterDead(int globalId) =>
        Room.SceneData is { currentPhase: not null } data && (IsMonsterDead(data.normalPhases, globalId) || IsMonsterDead(data.bossPhases, globalId));

    /// <summary>The door at which the last countdown to leave has begun.</summary>
    internal int CountdownDoorRoomId { get; set; } = NoRoomId;

    /// <summary>Whether most of the living heroes stand at the door to a room.</summary>
    public bool IsOverHalfNumHeroInDoor(int doorGlobalId) => doorGlobalId != NoRoomId && CountHeroesAtDoor(doorGlobalId, out int aliveCount) * 2 > aliveCount;

    public bool CheckAllHeroStandDoor(int doorGlobalId) => doorGlobalId != NoRoomId && CountHeroesAtDoor(doorGlobalId, out int aliveCount) == aliveCount;

    /// <summary>Whether all heroes, dead ones too, stand at the door on one side.</summary>
    public bool CheckAllHeroStandDoorDir(LevelScenePortalDirType dir) =>
        dir != LevelScenePortalDirType.None && m_Heros.Find(dir, static (hero, dir) => hero.StandDoorDir != dir) == null;

    /// <summary>
    /// The portal that a hero heads for when it fights by itself: the only one, the one its first living human ally has chosen, or one that leads on.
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

        BattleHero? leader = null;
        foreach (var hero in m_Heros)
            if (hero.IsAlive() && !hero.AIEnable && (leader == null || hero.GetSeat() < leader.GetSeat()))
                leader = hero;
        return leader != null ? leader.BattleDoor : FindPortalToNextRoom();
    }

    /// <summary>The first portal to a new room, else the last one to the right.</summary>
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

    private int CountHeroesAtDoor(int doorGlobalId, out int aliveCount)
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

    // The body of a boss stays for a long time, and nobody waits for it.
    private static bool IsRemainingEnemy(BattleMonster monster, UNIT_CAMP camp) =>
        monster.IsExist() && monster.IsEnemy(camp) && !(monster.monsterType == MONSTER_TYPE.Boss && monster.IsDead());
}
