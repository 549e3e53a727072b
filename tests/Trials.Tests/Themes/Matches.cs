using Netprotocol;

namespace Frameward.Trials.Tests.Themes;

/// <summary>The modes that run by rules of their own: players against players, rounds, trainings, depths. They end by deaths, not by an event.</summary>
public sealed class Matches : ITheme
{
    private const int Phases = 3, Group = 1, FirstDepth = 100, MostPlayers = 6, Party = 3;
    private const int StepsBetweenBlows = 40, LongestEnd = 2000;

    private static readonly (BATTLE_TYPE Battle, BATTLE_LEVEL_TYPE Level, int Players)[] Modes =
    [
        (BATTLE_TYPE.PVP, BATTLE_LEVEL_TYPE.RankMatch, 2), (BATTLE_TYPE.PVP, BATTLE_LEVEL_TYPE.Qualifying3V3, MostPlayers),
        (BATTLE_TYPE.PVP, BATTLE_LEVEL_TYPE.TavrenPvp, MostPlayers), (BATTLE_TYPE.Train, BATTLE_LEVEL_TYPE.SelfTrain, 1),
        (BATTLE_TYPE.Endless, BATTLE_LEVEL_TYPE.INSTANCE_76, Party), (BATTLE_TYPE.PVE, BATTLE_LEVEL_TYPE.DragonConference, Party),
        (BATTLE_TYPE.PVE, BATTLE_LEVEL_TYPE.Cindral, Party),
    ];

    private static BattleManager Manager => BattleManager.Instance;
    private static BATTLE_LEVEL_TYPE Level => BattleMain.Instance.GetLevelType();

    public void Write(TrialContent content, RandomSource dice)
    {
        var (battle, level, players) = dice.OneOf(Modes);
        (content.Level.battleType, content.Level.levelType, content.Level.maxReborn) = ((int)battle, (int)level, battle == BATTLE_TYPE.PVE ? dice.Below(3) : 0);
        WriteRules(content, dice);
        content.Add(new MonsterGroupConfig { id = Group, monsters = [Crowd.First] });
        content.Add(new MonsterUnitAttrConfig { id = 1, level = 1, unitAttrId = Crowd.Attributes });
        int first = battle == BATTLE_TYPE.Endless ? FirstDepth : 1;
        var scene = new LevelSceneDatabase
        {
            PrefabPath = "Scene/Arena",
            XSize = [0, 30],
            YSize = [5, -5],
            BirthPosition = [.. Enumerable.Range(0, MostPlayers).Select(seat => new LevelMapPosData { Position = [SideOf(seat) == 0 ? 10 : 15, 0, 0] })],
        };
        if (battle != BATTLE_TYPE.PVP)
            scene.PhaseGroups.Add(new LevelScenePhaseGroupDataBase { Phases = [.. Enumerable.Range(first, Phases).Select(Phase)] });
        for (int id = first; id < first + Phases; id++)
            scene.Entitys.Add(new LevelSceneMonsterDatabase
            {
                Globalid = id,
                Type = LevelSceneEntityType.MONSTER,
                Position = [dice.Between(12, 20), 0, 0],
                Waves = [new() { Groups = [new() { ID = Group }], SwapDelay = dice.Between(0, 1000) }],
            });
        content["Config/LevelScene/Arena.json"] = JsonConvert.SerializeObject(scene);
        content.Heroes.RemoveRange(0, Math.Max(0, Ground.Players - players));
        while (content.Heroes.Count < players)
            content.Heroes.Add(content.Heroes[content.Heroes.Count % Ground.Players].Clone());
        int kind = Crowd.First + dice.Below(Crowd.Kinds);
        content.Server = info =>
        {
            foreach (var player in info.PlayerList)
            {
                player.Camp = battle == BATTLE_TYPE.PVP ? SideOf(player.Seat) : 0;
                player.EntityBaseInfo.PosInfo = new MapPosInfo { X = SideOf(player.Seat) == 0 ? 10_000 : 15_000, Dir = 90_000 + SideOf(player.Seat) * 180_000 };
            }
            var phases = info.LevelInfo.RoomInfos[0].SceneInfo.NormalList;
            phases.Clear();
            for (int id = first; battle != BATTLE_TYPE.PVP && id < first + Phases; id++)
            {
                var phase = new BattlePhaseInfo { Id = id };
                if (battle != BATTLE_TYPE.Train)
                    phase.EntityList.Add(new BattleEntityInfo
                    {
                        Id = id,
                        MonsterGroupList = { new MonsterGroupInfo { MonsterList = { new MonsterInfo { ConfigId = kind, Lv = 1, BaseInfo = new() { Uid = (ulong)id } } } } },
                    });
                phases.Add(phase);
            }
        };

        LevelScenePhaseDatabase Phase(int id) => new()
        {
            GlobalId = id,
            entityIds = [id],
            behaviors = battle == BATTLE_TYPE.Train ? [] : [
                Behavior(1, LevelBehaviorEnterConditionType.PhaseEnter, LevelSceneActionType.CountDownTime, 300),
                Behavior(2, LevelBehaviorEnterConditionType.MonstersClean, battle == BATTLE_TYPE.Endless ? LevelSceneActionType.ShowConfirmNextStepsUI
                    : id == first + Phases - 1 ? LevelSceneActionType.BulletTime : LevelSceneActionType.GotoDestPhase, id + 1)],
        };
    }

    /// <summary>Votes, departures, orders to a training: whatever comes at a bad moment.</summary>
    public void Act(TrialBattle battle, RandomSource dice)
    {
        if (dice.Percent(5) && Level == BATTLE_LEVEL_TYPE.Qualifying3V3)
            battle.Arena.Command(dice.Below(MostPlayers), new CustomMsgFrame { MsgType = FRAME_CUSTOM_TYPE.GroupPvpSupport });
        if (dice.Below(500) == 0)
            Depart(battle, dice);
        if (dice.Below(800) == 0 && BattlePlayerManager.Instance.GetPlayerBySeat(0) != null) // who has left sends no orders
            battle.Arena.Command(0, new CustomMsgFrame { MsgType = FRAME_CUSTOM_TYPE.KillAllMonster });
        if (dice.Below(250) == 0 && battle.Arena.Scene.GetAllHeros() is [_, ..] heroes)
            heroes[dice.Below(heroes.Count)].SuperKill(false, true);
        if (Level == BATTLE_LEVEL_TYPE.SelfTrain && dice.Percent(3))
            Train(dice);
    }

    /// <summary>Lets one side fall, as often as somebody of it stands there, until the battle is over. Tells who stands there when it never is.</summary>
    public static string? End(TrialBattle battle, int loser)
    {
        if (Level == BATTLE_LEVEL_TYPE.SelfTrain)
            Manager.GiveUp();
        for (int step = 0; step < LongestEnd && !Manager.IsSendFinishBattle(); step++)
        {
            if (step % StepsBetweenBlows == 0)
                foreach (var hero in battle.Arena.Scene.GetAllHeros().ToArray())
                    if (hero.IsAlive() && (!ClientPlayer.IsPvp || hero.PlayerData?.Camp == (UNIT_CAMP)loser))
                        hero.ForceKill(); // buffs can protect it for ever
            battle.Step();
        }
        return Manager.IsSendFinishBattle() ? null : $"{Level} goes on with "
            + string.Join(", ", battle.Arena.Scene.GetAllHeros().Select(hero => $"hero {hero.GetSeat()} {(hero.IsAlive() ? "alive" : "dead")}"));
    }

    private static int SideOf(int seat) => seat % 2;

    /// <summary>Where others fight on, the first two stay: their clients are compared.</summary>
    private static void Depart(TrialBattle battle, RandomSource dice)
    {
        int seat = Level switch
        {
            BATTLE_LEVEL_TYPE.Qualifying3V3 => dice.Between(Ground.Players, MostPlayers - 1),
            BATTLE_LEVEL_TYPE.TavrenPvp => dice.OneOf(0, MostPlayers / 2), // who lead the others
            BATTLE_LEVEL_TYPE.RankMatch => dice.Below(Ground.Players),
            _ => Party - 1,
        };
        battle.Arena.Command(seat, dice.Percent(50) ? new PlayerLeaveFrame() : new PlayerQuitFrame());
        if (Level == BATTLE_LEVEL_TYPE.RankMatch)
            Manager.GiveUp(); // as the one does who leaves; the other has won already
    }

    private static void Train(RandomSource dice)
    {
        switch (dice.Below(6))
        {
            case < 3:
                Manager.StartTrain(FormattableString.Invariant(
                    $"{dice.Below(4)},{dice.Below(3) * 700},{Crowd.First + dice.Below(Crowd.Kinds)},1,1,0,{dice.Below(2)},{dice.Below(2)},0,2:4:{dice.Below(90)}:0"));
                break;
            case 3:
                Manager.EndTrain();
                break;
            case 4:
                Manager.SetTrainHeroAttr($"2:{dice.Below(8)}:{dice.Below(50)}:0");
                break;
            default:
                Manager.ResetMainActorData();
                break;
        }
    }

    private static LevelSceneBehaviorDatabase Behavior(int id, LevelBehaviorEnterConditionType when, LevelSceneActionType what, int number) => new()
    {
        GlobalId = id,
        enterCondition = [new() { enterCondition = when }],
        actionList = [new() { actionType = what, intParams = [number] }],
    };

    private static void WriteRules(TrialContent content, RandomSource dice)
    {
        var rules = content.Global;
        rules.sceneTranss = dice.Percent(50) ? [100, 64, 100] : null;
        (rules.scuffleBuffBegin, rules.scuffleBuffStart, rules.scuffleBuff, rules.scuffleBuffEnd, rules.scuffleBuffWait) = (400, 200, 400, 200, 600);
        rules.scuffleRandomBuffs = dice.Some(1, 3, () => new BattleGlobalConfig.ScuffleRandomBuff { buff = content.AnyId<BuffConfig>(dice), weight = dice.Between(1, 3) });
        (rules.scuffleClickVal, rules.scuffleFullVal, rules.scuffleHpRcover) = (10, 50, dice.OneOf(0, 250));
        (rules.scuffleSingleTime, rules.tavrenSingleTime, rules.brawlcrestTime, rules.greedIntervalTime) = (9000, 9000, 9000, 9000);
        (rules.normalRate, rules.skillRate, rules.hitRate, rules.tavrenEnergyLineMax, rules.tavrenEnergyBeanMax) = (1000, 500, 400, 5000, 3);
        (rules.linkageLevel, rules.linkageSkillLevel, rules.linkageEffectTime) = (10, 1, 500);
    }
}
