using Netprotocol;

namespace Frameward.Trials.Tests.Themes;

/// <summary>Rooms somewhere in the world, with pillars, doors both ways, layers, and phases that send in waves.</summary>
/// <param name="isFull">Waves also come early, take each other's places, never end or need no victory.</param>
public sealed class Rooms(bool isFull = false) : ITheme
{
    private const int Count = 3, Spawns = 3, Phases = 3, MostWaves = 3, Groups = 4, Quiet = 99;
    private const int Door = 50, Watched = 60, Crate = 70, DoorRow = 50;

    // All rooms are as large as the plain arena.
    private const int Width = 30, Depth = 10, CellsOfAUnit = 2;

    private static readonly string[] Words = ["one", "two"];

    public void Write(TrialContent content, RandomSource dice)
    {
        content.Global.sceneTranss = dice.Percent(50) ? [100, 64, 100] : null;
        content.Global.sourceofAnger1s = [(int)dice.OneOf<BUFF_TYPE>()];
        content.Level.levelType = (int)dice.OneOf(BATTLE_LEVEL_TYPE.Mainline, BATTLE_LEVEL_TYPE.Guide, BATTLE_LEVEL_TYPE.Sumeru, BATTLE_LEVEL_TYPE.Cindral);
        if (isFull && content.Level.levelType == (int)BATTLE_LEVEL_TYPE.Cindral)
            content.Level.levelType = (int)BATTLE_LEVEL_TYPE.LzYiJie; // soul partners would never leave their heroes in peace
        content.Add(new SceneRegionConfig
        {
            id = DoorRow,
            type = (int)LevelSceneRegionConfigType.BattlePortal,
            repeatCount = -1,
            timeLife = -1,
            validTimeLife = -1,
            tranferEffect = dice.Percent(50) ? new() { outTime = 90, inTime = 70 } : null
        });
        for (int id = 1; id <= Groups; id++)
            content.Add(new MonsterGroupConfig { id = id, monsters = dice.Some(1, 2, () => Crowd.First + dice.Below(Crowd.Kinds)) });
        var rooms = new LevelRoomsDatabase();
        var infos = new List<BattleRoomInfo>();
        for (int id = 1; id <= Count; id++)
        {
            var room = new LevelRoomDatabase
            {
                GlobalId = id,
                Pos = [dice.Between(-3, 3) * 40, 0, dice.Between(-3, 3) * 20],
                SceneJson = $"Room{id}",
                LeftDestGlobalId = 1 + (id + Count - 2) % Count, // a ring
                RightDestGlobalId = 1 + id % Count,
            };
            rooms.Rooms.Add(room);
            var scene = Scene(id, content, dice);
            content[$"Config/LevelScene/Room{id}.json"] = JsonConvert.SerializeObject(scene);
            infos.Add(new BattleRoomInfo { RoomId = id, SceneInfo = Info(id, scene, dice) });
        }
        content["Config/LevelRoom/Arena.json"] = JsonConvert.SerializeObject(rooms);
        content.Server = battle =>
        {
            battle.LevelInfo.RoomInfos.Clear();
            battle.LevelInfo.RoomInfos.Add(infos.ConvertAll(info => info.Clone()));
            float[] first = rooms.Rooms[0].Pos;
            foreach (var player in battle.PlayerList)
                player.EntityBaseInfo.PosInfo = new MapPosInfo { X = (int)(first[0] + 5) * 1000, Z = (int)first[2] * 1000 + player.Seat * 1000, Dir = 90_000 };
        };
    }

    /// <summary>The party changes rooms and phases at any moment, and its heroes change layers.</summary>
    public void Act(TrialBattle battle, RandomSource dice)
    {
        var scene = battle.Arena.Scene;
        if (dice.Percent(2))
            scene.Room.SceneData.GotoDestPhase(dice.Between(1, Phases));
        if (dice.Percent(1) && BattleMain.Instance.Battle!.GetBattleFlow() == BATTLE_FLOW_TYPE.Battle)
            BattleMain.Instance.BattleLevel!.SceneTransfer(1 + (scene.ID + dice.Below(Count - 1)) % Count,
                dice.Percent(50) ? new SceneRegionConfig.TranferEffect { outTime = 90, inTime = 70 } : null);
        if (dice.Percent(2) && battle.AnyFighter(dice) is { } fighter)
            scene.ApplyHeroToSceneLayer(fighter, dice.OneOf(LayerSceneTag.Layer1, LayerSceneTag.Layer2), dice.Percent(50));
        if (dice.Percent(1))
            scene.SetSceneVisibleState(dice.Percent(60));
    }

    /// <summary>Waits for the party to arrive, and leads the room to a phase in which nobody comes and no door opens.</summary>
    public void Calm(TrialBattle battle)
    {
        for (int i = 0; i < 100 && BattleMain.Instance.BattleLevel!.IsSceneTransfer; i++)
            battle.Step();
        var scene = battle.Arena.Scene;
        scene.SetSceneVisibleState(false);
        scene.Room.SceneData.GotoDestPhase(Quiet);
        foreach (var region in scene.GetGlobalEntityList().OfType<BattleRegion>())
            if (region.GetDir() != LevelScenePortalDirType.None)
                region.SetRegionCanRemove();
    }

    private LevelSceneDatabase Scene(int id, TrialContent content, RandomSource dice)
    {
        int left = dice.Between(-30, 10), far = dice.Between(-2, 2);
        var scene = new LevelSceneDatabase
        {
            ID = id,
            PrefabPath = "Scene/Arena",
            SubPrefabPath = "Scene/Arena",
            XSize = [left, left + Width],
            YSize = [far + Depth / 2, far - Depth / 2],
            blocks = Pillars(dice),
            BirthPosition = Places(5),
            LeftBirthPosition = Places(4),
            RightBirthPosition = Places(Width - 5),
            AutoUseSceneVisible = id > 1 && dice.Percent(50), // births are compared in the first room
            SceneVisibleType = nameof(BattleGlobalConfig.sourceofAnger1s),
            SceneVisibleAddBuffs = [content.AnyId<BuffConfig>(dice)],
            SubSceneVisibleType = nameof(BattleGlobalConfig.sourceofAnger2s),
            SubSceneVisibleAddBuffs = [content.AnyId<BuffConfig>(dice)],
        };
        for (int i = 1; i <= Spawns; i++)
            scene.Entitys.Add(new LevelSceneMonsterDatabase
            {
                Globalid = i,
                Type = LevelSceneEntityType.MONSTER,
                Position = [left + dice.Between(8, Width - 8), 0, far + dice.Between(-2, 2)],
                SwapType = dice.OneOf<LevelSceneMonsterSwapType>(),
                Rect = [dice.Between(1, 6), dice.Between(1, 4)],
                Radius = dice.Between(500, 3000),
                FaceType = dice.OneOf<LevelSceneFaceType>(),
                UnlimitedWaves = isFull && dice.Percent(20),
                IgnoreMonsterClean = isFull && dice.Percent(20),
                MonsterType = isFull ? dice.OneOf<SUMERU_MONSTERGROUP_TYPE>() : default,
                Waves = [.. dice.Some(1, MostWaves, () => new LevelSceneMonsterWaveDatabase
                {
                    Groups = [new() { ID = dice.Between(1, Groups) }],
                    SwapDelay = dice.Below(5) * 50,
                    swapOp = new() { conditionType = dice.OneOf<LevelSceneMonsterWaveSwapConditionType>(), swapParam = dice.Below(300) },
                })],
            });
        foreach (var (side, x) in new[] { (LevelScenePortalDirType.Left, 1f), (LevelScenePortalDirType.Right, Width - 1f) })
            scene.Entitys.Add(new LevelSceneBattlePortalDatabase
            {
                Globalid = Door + (int)side,
                Resid = DoorRow,
                Type = LevelSceneEntityType.REGION,
                RegionType = LevelSceneRegionConfigType.BattlePortal,
                RegionShape = LevelSceneRegionType.Rectangle,
                Position = [left + x, 0, far],
                Rect = [1.5f, Depth],
                Dir = side,
            });
        scene.Entitys.Add(new LevelSceneRegionDatabase
        {
            Globalid = Watched,
            Resid = Regions.OfTheLevel,
            Type = LevelSceneEntityType.REGION,
            RegionType = LevelSceneRegionConfigType.RegionTrigger,
            Position = [left + dice.Between(3, Width - 3), 0, far],
            Radius = 4,
            TriggerType = LevelSceneRegionTriggerType.All,
        });
        scene.Entitys.Add(new LevelSceneDestructibleDatabase
        {
            Globalid = Crate,
            Resid = Regions.FirstCrate,
            Type = LevelSceneEntityType.DESTRUCTIBLE,
            Position = [left + dice.Between(8, Width - 8), 0, far + dice.Between(-3, 3)],
        });
        var phases = Enumerable.Range(1, Phases).Select(phase => new LevelScenePhaseDatabase
        {
            GlobalId = phase,
            IsTimelyCreateMonster = isFull && dice.Percent(50),
            behaviors = [.. Enumerable.Range(1, 4).Select(behavior => Behavior(behavior, dice))],
        });
        scene.PhaseGroups.Add(new LevelScenePhaseGroupDataBase { Phases = [new LevelScenePhaseDatabase { GlobalId = Quiet, behaviors = [Ground.Ending] }, .. phases] });
        return scene;

        List<LevelMapPosData> Places(float x) =>
            [.. Enumerable.Range(0, Ground.Players).Select(seat => new LevelMapPosData { Position = [left + x, 0, far + seat] })];
    }

    /// <summary>They stand clear of the places of birth, and never side by side, so that every cell can be reached.</summary>
    private static int[,] Pillars(RandomSource dice)
    {
        int[,] cells = new int[Width * CellsOfAUnit, Depth * CellsOfAUnit];
        for (int x = 8; x <= Width - 10; x += 4)
            if (dice.Percent(40))
                for (int cell = 0, z = dice.Between(0, Depth - 3) * CellsOfAUnit; cell < 8; cell++)
                    cells[x * CellsOfAUnit + cell % 2, z + cell / 2] = 1;
        return cells;
    }

    private static BattleSceneInfo Info(int room, LevelSceneDatabase scene, RandomSource dice)
    {
        ulong uid = (ulong)room * 1000;
        var info = new BattleSceneInfo { SceneConfig = $"Room{room}" };
        foreach (var phase in scene.PhaseGroups[0].Phases)
        {
            var sent = new BattlePhaseInfo { Id = phase.GlobalId };
            info.NormalList.Add(sent);
            foreach (var entity in scene.Entitys)
                if (phase.GlobalId != Quiet && dice.Percent(70))
                    sent.EntityList.Add(Sent(entity));
        }
        return info;

        BattleEntityInfo Sent(LevelSceneEntityDatabase entity)
        {
            var sent = new BattleEntityInfo { Id = entity.Globalid };
            if (entity is LevelSceneMonsterDatabase spawn)
                foreach (var _ in spawn.Waves)
                    sent.MonsterGroupList.Add(new MonsterGroupInfo
                    {
                        MonsterList = { dice.Some(1, 3, () => new MonsterInfo { ConfigId = Crowd.First + dice.Below(Crowd.Kinds), Lv = 1, BaseInfo = Identity() }) }
                    });
            else if (entity is LevelSceneDestructibleDatabase)
                sent.DestructInfo = new DestructInfo { ConfigId = entity.Resid, BaseInfo = Identity() };
            else
                sent.RegionInfo = new RegionInfo { ConfigId = entity.Resid };
            return sent;
        }

        EntityBaseInfo Identity() => new() { Uid = ++uid };
    }

    private static int[] SpawnAndShare(RandomSource dice) => [dice.Between(1, Spawns), dice.Below(1000)];

    private static LevelSceneBehaviorDatabase Behavior(int id, RandomSource dice) => new()
    {
        GlobalId = id,
        enterCondition = [.. dice.Some(0, 2, () => dice.Percent(30)
            ? new LevelBehaviorEnterConditionData { isCustom = true, customEvent = dice.OneOf(Words) }
            : new LevelBehaviorEnterConditionData { enterCondition = dice.OneOf<LevelBehaviorEnterConditionType>(), intParams = SpawnAndShare(dice) })],
        conditions = [.. dice.Some(0, 2, () => new LevelScenePhaseCondition
        {
            conditionType = dice.OneOf<LevelScenePhaseConditionType>(),
            intParams = dice.Percent(50) ? SpawnAndShare(dice) : [Watched],
        })],
        actionList = [.. dice.Some(1, 3, () => Action(dice))],
    };

    private static LevelScenePhaseAction Action(RandomSource dice)
    {
        var (type, numbers, words) = dice.OneOf<(LevelSceneActionType, int[], string[])>(
            (LevelSceneActionType.SceneOver, [], []),
            (LevelSceneActionType.GotoDestPhase, [dice.Between(1, Phases)], []),
            (LevelSceneActionType.PlayerMove, [1], []),
            (LevelSceneActionType.AddEntity, [dice.OneOf(dice.Between(1, Spawns), Watched, Door, Door + 2)], []),
            (LevelSceneActionType.SendBehaviorEvent, [(int)LevelBehaviorEnterConditionType.RunDestBehavior, dice.Between(1, 4)], []),
            (LevelSceneActionType.SendCustomBehaviorEvent, [], [dice.OneOf(Words)]),
            (LevelSceneActionType.EnableAllMonsterAI, [dice.Below(2)], []),
            (LevelSceneActionType.SetAiCustomField, [dice.Between(1, Spawns), dice.Below(9)], ["mood"]),
            (LevelSceneActionType.KillAllSceneMonster, [], []),
            (LevelSceneActionType.CountDownTime, [dice.Between(100, 1000)], []),
            (LevelSceneActionType.GuideMove, [dice.Below(2)], []),
            (LevelSceneActionType.GuideCombo, [1], []));
        return new LevelScenePhaseAction { actionType = type, delayTime = dice.Below(6) * 40, intParams = numbers, stringParams = words };
    }
}
