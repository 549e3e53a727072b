using Frameward.Game.Battle.Levels;
using Frameward.Game.Config.Tables.Levels;
using Frameward.Game.LevelFiles;

namespace Frameward.LocalServer;

/// <summary>Creates the description of a battle with its players, rooms and monsters.</summary>
public sealed class BattleInfoBuilder
{
    public const ulong FirstRoleId = 10001;

    /// <summary>The first uid for monsters and destructible objects. It is higher than all role ids and lower than all uids that clients assign.</summary>
    private const ulong FirstEntityUid = 1_000_001;

    private readonly BattleSetup _setup;
    private readonly Random _random;
    private readonly BattleInfo _info;
    private ulong _nextUid = FirstEntityUid;

    private BattleInfoBuilder(BattleSetup setup, uint seed)
    {
        _setup = setup;
        _random = new Random((int)seed);
        _info = new BattleInfo { LevelInfo = setup.LevelInfo.Clone(), WantMoreDropInfo = { setup.GreedRewards } };
        _info.LevelInfo.RandomSeed = seed;
    }

    /// <summary>Creates the battle. The same setup and seed always produce the same battle.</summary>
    public static BattleInfo Build(BattleSetup setup, uint seed)
    {
        var builder = new BattleInfoBuilder(setup, seed);
        var rooms = builder._info.LevelInfo.RoomInfos;
        foreach (var scene in rooms.Select(room => room.SceneInfo).OfType<BattleSceneInfo>())
            builder.AddDropsOfPredefinedRoom(scene);
        foreach (var (room, scene) in setup.Rooms)
            if (!rooms.Any(known => known.RoomId == room.GlobalId))
                rooms.Add(new BattleRoomInfo { RoomId = room.GlobalId, SceneInfo = builder.CreateSceneInfo(room, scene) });
        builder._info.PlayerList.Add(setup.HeroesBySeat.Select((hero, seat) => CreatePlayer(setup, hero, seat)));
        return builder._info;
    }

    /// <summary>Creates the player for a seat, with the given hero at the spawn point of that seat.</summary>
    public static BattlePlayerInfo CreatePlayer(BattleSetup setup, BattlePlayerInfo hero, int seat)
    {
        var (room, scene) = setup.Rooms.Find(one => one.Room.GlobalId == setup.LevelInfo.StartRoomId);
        var spawnPoint = scene.BirthPosition[seat];
        int ToCoordinate(int axis) => ToThousandths(room.Pos[axis] + spawnPoint.Position[axis]);
        var position = new MapPosInfo { X = ToCoordinate(0), Y = ToCoordinate(1), Z = ToCoordinate(2), Dir = ToThousandths(spawnPoint.Angle) };

        var player = hero.Clone();
        (player.Seat, player.Online, player.Leader) = (seat, true, seat == 0);
        player.RoleBaseInfo.RoleId = FirstRoleId + (ulong)seat;
        player.EntityBaseInfo = new EntityBaseInfo { Uid = player.RoleBaseInfo.RoleId, PosInfo = position };
        foreach (var partner in player.VorelInfo?.PartnerList ?? [])
            partner.PosInfo ??= position.Clone();
        return player;
    }

    /// <summary>Makes player names unique by numbering duplicates, for example "Blade", "Blade 2" and "Blade 3".</summary>
    public static void MakeNamesUnique(IEnumerable<BattlePlayerInfo> players)
    {
        var names = new HashSet<string>();
        foreach (var role in players.Select(player => player.RoleBaseInfo))
        {
            string name = role.Name;
            for (int i = 2; !names.Add(role.Name); i++)
                role.Name = $"{name} {i}";
        }
    }

    private static int ToThousandths(float value) => (int)MathF.Round(value * 1000);

    // Creates the network message that describes a room. Converts the room type, because level files and messages number room types differently.
    private BattleSceneInfo CreateSceneInfo(LevelRoomDatabase room, LevelSceneDatabase scene)
    {
        var info = new BattleSceneInfo { SceneConfig = room.SceneJson };
        IEnumerable<BattlePhaseInfo> CreatePhases(List<LevelScenePhaseDatabase> phases) => phases.Select(phase => CreatePhase(scene, phase));
        switch (room.RoomType)
        {
            case LevelRoomType.NPCRoom:
                info.SceneType = BattleSceneType.Npc;
                info.NpcList.Add(CreatePhases(scene.ShopPhases));
                break;
            case LevelRoomType.BossRoom or LevelRoomType.SecretBossRoom:
                info.SceneType = room.RoomType == LevelRoomType.BossRoom ? BattleSceneType.Boss : (BattleSceneType)LevelSceneType.HideBoss;
                info.BossList.Add(CreatePhases(scene.BossPhases));
                break;
            default:
                var group = PickRandomByWeight(scene.PhaseGroups, one => one.Weight);
                info.NormalPhaseGroupId = group?.GlobalId ?? 0;
                info.NormalList.Add(CreatePhases(group?.Phases ?? []));
                break;
        }
        return info;
    }

    private BattlePhaseInfo CreatePhase(LevelSceneDatabase scene, LevelScenePhaseDatabase phase) => new()
    {
        Id = phase.GlobalId,
        EntityList = { phase.entityIds.Select(id => scene.Entitys.Find(entity => entity.Globalid == id)).OfType<LevelSceneEntityDatabase>()
            .Select(CreateEntity) },
    };

    private BattleEntityInfo CreateEntity(LevelSceneEntityDatabase entity)
    {
        var info = new BattleEntityInfo { Id = entity.Globalid };
        if (entity is LevelSceneMonsterDatabase spawner)
            info.MonsterGroupList.Add(spawner.Waves.Select(CreateWave));
        else if (entity.Type == LevelSceneEntityType.DESTRUCTIBLE)
            info.DestructInfo = new DestructInfo { ConfigId = entity.Resid, BaseInfo = CreateEntityInfoAndDrops(entity.Resid) };
        else if (entity.Type == LevelSceneEntityType.REGION)
            info.RegionInfo = new RegionInfo { ConfigId = entity.Resid };
        return info;
    }

    private MonsterGroupInfo CreateWave(LevelSceneMonsterWaveDatabase wave)
    {
        int? groupId = PickRandomByWeight(wave.Groups, group => group.Weight)?.ID;
        int[] monsters = _setup.MonsterGroups.Find(group => group.id == groupId)?.monsters ?? [];
        return new MonsterGroupInfo { MonsterList = { monsters.Select(id => new MonsterInfo { ConfigId = id, BaseInfo = CreateEntityInfoAndDrops(id) }) } };
    }

    // Adds the drops for a room that the battle setup describes completely. Its monsters and objects keep the uids from the setup.
    private void AddDropsOfPredefinedRoom(BattleSceneInfo scene)
    {
        foreach (var entity in scene.NormalList.Concat(scene.BossList).Concat(scene.NpcList).SelectMany(phase => phase.EntityList))
        {
            foreach (var monster in entity.MonsterGroupList.SelectMany(wave => wave.MonsterList))
                AddDrops(monster.ConfigId, monster.BaseInfo?.Uid ?? 0);
            if (entity.DestructInfo is { } destructible)
                AddDrops(destructible.ConfigId, destructible.BaseInfo?.Uid ?? 0);
        }
    }

    /// <summary>Assigns a new uid to a monster or destructible object, and adds its drops to the battle.</summary>
    private EntityBaseInfo CreateEntityInfoAndDrops(int configId)
    {
        ulong uid = _nextUid++;
        AddDrops(configId, uid);
        return new EntityBaseInfo { Uid = uid };
    }

    private void AddDrops(int configId, ulong uid)
    {
        if (uid != 0 && _setup.Drops.TryGetValue(configId, out var drops))
            _info.DropList.Add(new BattleDropInfo { Uid = uid, Drops = { drops } });
    }

    /// <summary>Picks a random item by weight. If all weights are 0, returns the first item.</summary>
    private T? PickRandomByWeight<T>(List<T> choices, Func<T, int> weight) where T : class
    {
        long remainingWeight = _random.NextInt64(choices.Sum(choice => Math.Max(0L, weight(choice))));
        return choices.Find(choice => (remainingWeight -= Math.Max(0, weight(choice))) < 0) ?? choices.FirstOrDefault();
    }
}
