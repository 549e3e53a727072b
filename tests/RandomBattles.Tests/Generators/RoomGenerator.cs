/*
 * Builds a battle that spans several connected rooms and then disturbs it while it runs.
 * AddContent writes the room layout, scene files and region configs, and prepares matching room
 * messages, which a ModifyBattleInfo callback puts into the battle info. CreateScene makes the
 * static side of a room and CreateSceneInfo derives the message side from it, so both use the same
 * entity, phase and wave structure. TriggerRandomEvents jumps between phases and rooms, and
 * StopRandomEvents brings the battle to a quiet state. The draws come from one random sequence, so
 * reordering them changes the generated battles.
 */
using Netprotocol;

namespace Frameward.RandomBattles.Tests.Generators;

/// <summary>Adds several rooms with pillars, portals and waves of monsters.</summary>
/// <param name="hasSpecialWaves">Whether to include special wave settings, such as spawn points that never count as cleared.</param>
public sealed class RoomGenerator(bool hasSpecialWaves = false) : IRandomBattlePartGenerator
{
    public string RandomStreamName => "Rooms";

    /// <summary>
    /// EmptyPhaseId must stay outside 1 to PhaseCount, so that the random phase jumps here and in
    /// CreateAction cannot land on it. SpawnPointCount also limits the entity ids that conditions
    /// and actions refer to.
    /// </summary>
    private const int RoomCount = 3, SpawnPointCount = 3, PhaseCount = 3, MaxWaves = 3, MonsterGroupCount = 4, EmptyPhaseId = 99;
    /// <summary>
    /// The entity ids must differ from each other and from the spawn points, which use 1 to
    /// SpawnPointCount in the same scene. PortalConfigId shares the SceneRegionConfig ids with
    /// RoomObjectGenerator, which uses 1 to 6 and 40.
    /// </summary>
    private const int PortalEntityId = 50, RegionEntityId = 60, CrateEntityId = 70, PortalConfigId = 50;

    // All rooms have the same size as the default test room.
    private const int Width = 30, Depth = 10, CellsPerUnit = 2;

    /// <summary>
    /// CreateBehavior waits for these names and CreateAction sends them. Both draw from this one
    /// short list, so that events often find a behavior that listens for them.
    /// </summary>
    private static readonly string[] CustomEventNames = ["one", "two"];

    /// <summary>
    /// Needs buffs in the content beforehand, because CreateScene picks existing buff ids for the
    /// scene layers.
    /// </summary>
    public void AddContent(RandomBattleContent content, RandomSource random)
    {
        content.Global.sceneTranss = random.RollPercentChance(50) ? [100, 64, 100] : null;
        // CreateScene passes the name of this field as SceneVisibleType, so the scene refers to
        // the buff type chosen here by field name and not by value.
        content.Global.sourceofAnger1s = [(int)random.Choose<BUFF_TYPE>()];
        content.Level.levelType = (int)random.Choose(BATTLE_LEVEL_TYPE.Mainline, BATTLE_LEVEL_TYPE.Guide, BATTLE_LEVEL_TYPE.Sumeru, BATTLE_LEVEL_TYPE.Cindral);
        if (hasSpecialWaves && content.Level.levelType == (int)BATTLE_LEVEL_TYPE.Cindral)
            // Use a level type without allied monsters, because the test waits until all monsters are dead.
            content.Level.levelType = (int)BATTLE_LEVEL_TYPE.LzYiJie;
        // One config serves both portals of a room, because CreateScene gives them this id as
        // Resid. The side is stored in Dir of the scene entity, so it does not appear here.
        content.Add(new SceneRegionConfig
        {
            id = PortalConfigId,
            type = (int)LevelSceneRegionConfigType.BattlePortal,
            repeatCount = -1,
            timeLife = -1,
            validTimeLife = -1,
            tranferEffect = random.RollPercentChance(50) ? new() { outTime = 90, inTime = 70 } : null
        });
        // The ids run from 1 to MonsterGroupCount without gaps, because CreateScene draws the
        // group of a wave from exactly that range.
        for (int id = 1; id <= MonsterGroupCount; id++)
            content.Add(new MonsterGroupConfig
            {
                id = id,
                monsters =
                random.CreateArray(1, 2, () => MonsterGenerator.FirstMonsterId + random.NextBelow(MonsterGenerator.MonsterTypeCount))
            });
        var rooms = new LevelRoomsDatabase();
        var infos = new List<BattleRoomInfo>();
        // Room ids start at 1, and the same id links the layout entry, the scene file name and the
        // RoomInfo message. A room that is missing from one of the three would break these links.
        for (int id = 1; id <= RoomCount; id++)
        {
            // With three rooms, the left neighbors of rooms 1, 2 and 3 are 3, 1 and 2, and the
            // right neighbors are 2, 3 and 1. For room 1 the left formula gives 1 + (1 + 3 - 2) %
            // 3 = 3. Adding RoomCount before subtracting keeps the left operand of the remainder
            // positive.
            var room = new LevelRoomDatabase
            {
                GlobalId = id,
                Pos = [random.NextInRange(-3, 3) * 40, 0, random.NextInRange(-3, 3) * 20],
                SceneJson = $"Room{id}",
                LeftDestGlobalId = 1 + (id + RoomCount - 2) % RoomCount, // the rooms form a ring
                RightDestGlobalId = 1 + id % RoomCount,
            };
            rooms.Rooms.Add(room);
            // The scene must exist before CreateSceneInfo runs, because the message copies its
            // phase ids, its entity ids and the number of waves per spawn point.
            var scene = CreateScene(id, content, random);
            content[$"Config/LevelScene/Room{id}.json"] = JsonConvert.SerializeObject(scene);
            infos.Add(new BattleRoomInfo { RoomId = id, SceneInfo = CreateSceneInfo(id, scene, random) });
        }
        content["Config/LevelRoom/Arena.json"] = JsonConvert.SerializeObject(rooms);
        // The callback runs after this method has returned and keeps using the captured rooms and
        // infos. It adds clones, so that changes to the messages of a battle do not reach the
        // templates and another call starts from the same data.
        content.ModifyBattleInfo = battle =>
        {
            battle.LevelInfo.RoomInfos.Clear();
            battle.LevelInfo.RoomInfos.Add(infos.ConvertAll(info => info.Clone()));
            // Room positions are in whole units, but PosInfo uses thousandths. A room at x = 40
            // and z = -20 puts the player with seat 2 at X = 45000 and Z = -18000. The seat moves
            // players one unit apart, so that they do not start on the same spot.
            float[] first = rooms.Rooms[0].Pos;
            foreach (var player in battle.PlayerList)
                player.EntityBaseInfo.PosInfo = new MapPosInfo { X = (int)(first[0] + 5) * 1000, Z = (int)first[2] * 1000 + player.Seat * 1000, Dir = 90_000 };
        };
    }

    /// <summary>Changes the room, the phase and the scene layers at random times.</summary>
    public void TriggerRandomEvents(RandomBattleRun battle, RandomSource random)
    {
        var scene = battle.Arena.Scene;
        // A jump may also choose the phase that is already active. EmptyPhaseId is not in the
        // range, so monsters can keep appearing until StopRandomEvents is called.
        if (random.RollPercentChance(2))
            scene.Room.SceneData.GotoDestPhase(random.NextInRange(1, PhaseCount));
        // The target is never the current room. From room 3, the offsets 0 and 1 give 1 + 3 % 3 =
        // 1 and 1 + 4 % 3 = 2. The percent roll comes first, so it uses up a random number even
        // when the battle flow does not allow a transfer.
        if (random.RollPercentChance(1) && BattleMain.Instance.Battle!.GetBattleFlow() == BATTLE_FLOW_TYPE.Battle)
            BattleMain.Instance.BattleLevel!.SceneTransfer(1 + (scene.ID + random.NextBelow(RoomCount - 1)) % RoomCount,
                random.RollPercentChance(50) ? new SceneRegionConfig.TranferEffect { outTime = 90, inTime = 70 } : null);
        // The pattern also skips the event when no living fighter can be chosen. In that case, the
        // layer and the flag are not drawn either.
        if (random.RollPercentChance(2) && battle.ChooseLivingFighter(random) is { } fighter)
            scene.ApplyHeroToSceneLayer(fighter, random.Choose(LayerSceneTag.Layer1, LayerSceneTag.Layer2), random.RollPercentChance(50));
        if (random.RollPercentChance(1))
            scene.SetSceneVisibleState(random.RollPercentChance(60));
    }

    /// <summary>
    /// Waits for any room transition in progress to finish. Then switches the room to a phase that spawns no monsters, and removes all portals.
    /// </summary>
    public void StopRandomEvents(RandomBattleRun battle)
    {
        // The limit of 100 steps keeps a transition that does not end from blocking the test
        // forever. The battle has to be stepped here, because the transition advances only with
        // it.
        for (int i = 0; i < 100 && BattleMain.Instance.BattleLevel!.IsSceneTransfer; i++)
            battle.RunStep();
        // Read after the loop, because a finished transition can have made another room the
        // current scene.
        var scene = battle.Arena.Scene;
        scene.SetSceneVisibleState(false);
        // CreateSceneInfo sends no entities for this phase, and its only behavior is the shared
        // one that ends the battle.
        scene.Room.SceneData.GotoDestPhase(EmptyPhaseId);
        // The direction tells portals apart from other regions, since CreateScene sets Dir only on
        // portals. Without portals, heroes cannot walk into another room and start its phases
        // after the cleanup.
        foreach (var region in scene.GetGlobalEntityList().OfType<BattleRegion>())
            if (region.GetDir() != LevelScenePortalDirType.None)
                region.SetRegionCanRemove();
    }

    /// <summary>
    /// Builds the scene file of one room. The other positions are relative to left and far, so the
    /// whole room can be shifted without moving its contents out of bounds.
    /// </summary>
    private LevelSceneDatabase CreateScene(int id, RandomBattleContent content, RandomSource random)
    {
        // Moves the origin, so that the test does not depend on rooms that start at zero. For
        // example, left = -30 and far = 2 give XSize [-30, 0] and YSize [7, -3], with the larger
        // value first.
        int left = random.NextInRange(-30, 10), far = random.NextInRange(-2, 2);
        var scene = new LevelSceneDatabase
        {
            ID = id,
            PrefabPath = "Scene/Arena",
            SubPrefabPath = "Scene/Arena",
            XSize = [left, left + Width],
            YSize = [far + Depth / 2, far - Depth / 2],
            blocks = CreateNavigationGrid(random),
            BirthPosition = CreateHeroSpawnPoints(5),
            LeftBirthPosition = CreateHeroSpawnPoints(4),
            RightBirthPosition = CreateHeroSpawnPoints(Width - 5),
            AutoUseSceneVisible = id > 1 && random.RollPercentChance(50), // not in the first room, because the initial state of the heroes is recorded there
            SceneVisibleType = nameof(BattleGlobalConfig.sourceofAnger1s),
            SceneVisibleAddBuffs = [content.ChooseId<BuffConfig>(random)],
            SubSceneVisibleType = nameof(BattleGlobalConfig.sourceofAnger2s),
            SubSceneVisibleAddBuffs = [content.ChooseId<BuffConfig>(random)],
        };
        // Spawn points stay at least 8 units away from the left and right edges, where the heroes
        // and portals are. The percent rolls behind hasSpecialWaves are skipped when it is false,
        // so the two settings produce different random sequences and not just different flags.
        for (int i = 1; i <= SpawnPointCount; i++)
            scene.Entitys.Add(new LevelSceneMonsterDatabase
            {
                Globalid = i,
                Type = LevelSceneEntityType.MONSTER,
                Position = [left + random.NextInRange(8, Width - 8), 0, far + random.NextInRange(-2, 2)],
                SwapType = random.Choose<LevelSceneMonsterSwapType>(),
                Rect = [random.NextInRange(1, 6), random.NextInRange(1, 4)],
                Radius = random.NextInRange(500, 3000),
                FaceType = random.Choose<LevelSceneFaceType>(),
                UnlimitedWaves = hasSpecialWaves && random.RollPercentChance(20),
                IgnoreMonsterClean = hasSpecialWaves && random.RollPercentChance(20),
                MonsterType = hasSpecialWaves ? random.Choose<SUMERU_MONSTERGROUP_TYPE>() : default,
                Waves = [.. random.CreateArray(1, MaxWaves, () => new LevelSceneMonsterWaveDatabase
                {
                    Groups = [new() { ID = random.NextInRange(1, MonsterGroupCount) }],
                    SwapDelay = random.NextBelow(5) * 50,
                    swapOp = new() { conditionType = random.Choose<LevelSceneMonsterWaveSwapConditionType>(), swapParam = random.NextBelow(300) },
                })],
            });
        // The portals stand one unit inside the room, at left + 1 and left + 29. The rectangle is
        // as long as the room is deep, so that heroes cannot walk around it.
        foreach (var (side, x) in new[] { (LevelScenePortalDirType.Left, 1f), (LevelScenePortalDirType.Right, Width - 1f) })
            scene.Entitys.Add(new LevelSceneBattlePortalDatabase
            {
                Globalid = PortalEntityId + (int)side,
                Resid = PortalConfigId,
                Type = LevelSceneEntityType.REGION,
                RegionType = LevelSceneRegionConfigType.BattlePortal,
                RegionShape = LevelSceneRegionType.Rectangle,
                Position = [left + x, 0, far],
                Rect = [1.5f, Depth],
                Dir = side,
            });
        // The config comes from RoomObjectGenerator, so that generator has to add its content to
        // the same battle. CreateBehavior passes the entity id of this region to some of its
        // conditions.
        scene.Entitys.Add(new LevelSceneRegionDatabase
        {
            Globalid = RegionEntityId,
            Resid = RoomObjectGenerator.TriggerRegionId,
            Type = LevelSceneEntityType.REGION,
            RegionType = LevelSceneRegionConfigType.RegionTrigger,
            Position = [left + random.NextInRange(3, Width - 3), 0, far],
            Radius = 4,
            TriggerType = LevelSceneRegionTriggerType.All,
        });
        scene.Entitys.Add(new LevelSceneDestructibleDatabase
        {
            Globalid = CrateEntityId,
            Resid = RoomObjectGenerator.FirstCrateId,
            Type = LevelSceneEntityType.DESTRUCTIBLE,
            Position = [left + random.NextInRange(8, Width - 8), 0, far + random.NextInRange(-3, 3)],
        });
        // This query is lazy, so the random numbers are drawn when the phase group below
        // enumerates it. It must be enumerated only once, because a second pass would create
        // different phases.
        var phases = Enumerable.Range(1, PhaseCount).Select(phase => new LevelScenePhaseDatabase
        {
            GlobalId = phase,
            IsTimelyCreateMonster = hasSpecialWaves && random.RollPercentChance(50),
            behaviors = [.. Enumerable.Range(1, 4).Select(behavior => CreateBehavior(behavior, random))],
        });
        // CreateSceneInfo reads only the first group, so all phases have to be in this one.
        scene.PhaseGroups.Add(new LevelScenePhaseGroupDataBase
        {
            Phases =
            [new LevelScenePhaseDatabase { GlobalId = EmptyPhaseId, behaviors = [BasicContentGenerator.EndBattleBehavior] }, .. phases]
        });
        return scene;

        // Creates one position per player seat, one unit apart in depth. With x = 25, left = -10
        // and far = 1, seat 2 gets the position [15, 0, 3].
        List<LevelMapPosData> CreateHeroSpawnPoints(float x) =>
            [.. Enumerable.Range(0, BasicContentGenerator.PlayerCount).Select(seat => new LevelMapPosData { Position = [left + x, 0, far + seat] })];
    }

    /// <summary>
    /// Creates the navigation grid with random pillars. Pillars do not touch each other or the spawn positions, so all free cells can be reached.
    /// </summary>
    private static int[,] CreateNavigationGrid(RandomSource random)
    {
        // The first index is x and the second is depth, with two cells per unit, so the grid has
        // 60 x 20 cells. A value of 0 means free and 1 means blocked.
        int[,] cells = new int[Width * CellsPerUnit, Depth * CellsPerUnit];
        // Pillars can start at x = 8, 12, 16 and 20. Each is 2 cells wide and 4 cells deep, that
        // is 1 x 2 units, which leaves 3 free units between neighbors and keeps x = 4, 5 and 25
        // free for heroes. The deepest start is cell 7 * 2 = 14, so the last cell is 17 and stays
        // below the limit of 20.
        for (int x = 8; x <= Width - 10; x += 4)
            if (random.RollPercentChance(40))
                for (int cell = 0, z = random.NextInRange(0, Depth - 3) * CellsPerUnit; cell < 8; cell++)
                    cells[x * CellsPerUnit + cell % 2, z + cell / 2] = 1;
        return cells;
    }

    private static BattleSceneInfo CreateSceneInfo(int room, LevelSceneDatabase scene, RandomSource random)
    {
        // Leaves 1000 ids per room, so that units of different rooms never share one. Room 2
        // starts with 2001. A room needs at most 3 phases * (3 points * 3 waves * 3 monsters + 1
        // crate) = 84 ids.
        ulong uid = (ulong)room * 1000;
        var info = new BattleSceneInfo { SceneConfig = $"Room{room}" };
        foreach (var phase in scene.PhaseGroups[0].Phases)
        {
            var sent = new BattlePhaseInfo { Id = phase.GlobalId };
            info.NormalList.Add(sent);
            // An entity can be sent in several phases, each time with new monsters and new unit
            // ids. For the empty phase the first test fails, so nothing is added and no random
            // number is drawn.
            foreach (var entity in scene.Entitys)
                if (phase.GlobalId != EmptyPhaseId && random.RollPercentChance(70))
                    sent.EntityList.Add(CreateEntityInfo(entity));
        }
        return info;

        BattleEntityInfo CreateEntityInfo(LevelSceneEntityDatabase entity)
        {
            var sent = new BattleEntityInfo { Id = entity.Globalid };
            // Adds one group per configured wave, so that the lists have the same length. The
            // monsters are drawn again here and not taken from the MonsterGroupConfig of the wave.
            if (entity is LevelSceneMonsterDatabase spawn)
                foreach (var _ in spawn.Waves)
                    sent.MonsterGroupList.Add(new MonsterGroupInfo
                    {
                        MonsterList = { random.CreateArray(1, 3,
                            () => new MonsterInfo { ConfigId = MonsterGenerator.FirstMonsterId + random.NextBelow(MonsterGenerator.MonsterTypeCount), Lv = 1,
                                BaseInfo = CreateBaseInfo() }) }
                    });
            else if (entity is LevelSceneDestructibleDatabase)
                sent.DestructInfo = new DestructInfo { ConfigId = entity.Resid, BaseInfo = CreateBaseInfo() };
            else
                sent.RegionInfo = new RegionInfo { ConfigId = entity.Resid };
            return sent;
        }

        EntityBaseInfo CreateBaseInfo() => new() { Uid = ++uid };
    }

    /// <summary>
    /// The first number is the id of a spawn point, so that conditions about monsters often refer
    /// to one that exists.
    /// </summary>
    private static int[] CreateConditionParams(RandomSource random) => [random.NextInRange(1, SpawnPointCount), random.NextBelow(1000)];

    /// <summary>
    /// Both condition lists can be empty, but there is at least one action. Phases number their
    /// behaviors from 1 to 4, which is the range that the RunDestBehavior action in CreateAction
    /// chooses from.
    /// </summary>
    private static LevelSceneBehaviorDatabase CreateBehavior(int id, RandomSource random) => new()
    {
        GlobalId = id,
        enterCondition = [.. random.CreateArray(0, 2, () => random.RollPercentChance(30)
            ? new LevelBehaviorEnterConditionData { isCustom = true, customEvent = random.Choose(CustomEventNames) }
            : new LevelBehaviorEnterConditionData { enterCondition = random.Choose<LevelBehaviorEnterConditionType>(),
                intParams = CreateConditionParams(random) })],
        conditions = [.. random.CreateArray(0, 2, () => new LevelScenePhaseCondition
        {
            conditionType = random.Choose<LevelScenePhaseConditionType>(),
            intParams = random.RollPercentChance(50) ? CreateConditionParams(random) : [RegionEntityId],
        })],
        actionList = [.. random.CreateArray(1, 3, () => CreateAction(random))],
    };

    /// <summary>
    /// All twelve candidates are built before one is chosen, so the same random numbers are used up
    /// whichever action wins. A new candidate shifts the later draws, and its ids must stay within
    /// the ranges used by CreateScene and CreateBehavior.
    /// </summary>
    private static LevelScenePhaseAction CreateAction(RandomSource random)
    {
        var (type, numbers, words) = random.Choose<(LevelSceneActionType, int[], string[])>(
            (LevelSceneActionType.SceneOver, [], []),
            (LevelSceneActionType.GotoDestPhase, [random.NextInRange(1, PhaseCount)], []),
            (LevelSceneActionType.PlayerMove, [1], []),
            (LevelSceneActionType.AddEntity, [random.Choose(random.NextInRange(1, SpawnPointCount), RegionEntityId, PortalEntityId, PortalEntityId + 2)], []),
            (LevelSceneActionType.SendBehaviorEvent, [(int)LevelBehaviorEnterConditionType.RunDestBehavior, random.NextInRange(1, 4)], []),
            (LevelSceneActionType.SendCustomBehaviorEvent, [], [random.Choose(CustomEventNames)]),
            (LevelSceneActionType.EnableAllMonsterAI, [random.NextBelow(2)], []),
            (LevelSceneActionType.SetAiCustomField, [random.NextInRange(1, SpawnPointCount), random.NextBelow(9)], ["mood"]),
            (LevelSceneActionType.KillAllSceneMonster, [], []),
            (LevelSceneActionType.CountDownTime, [random.NextInRange(100, 1000)], []),
            (LevelSceneActionType.GuideMove, [random.NextBelow(2)], []),
            (LevelSceneActionType.GuideCombo, [1], []));
        return new LevelScenePhaseAction { actionType = type, delayTime = random.NextBelow(6) * 40, intParams = numbers, stringParams = words };
    }
}
