/*
 * Turns the basic battle into one of seven modes and disturbs it while it runs. AddContent draws a
 * mode, then adapts the global rules, the arena, the number of heroes and, through a callback, the
 * battle info to it. It needs the heroes and global settings of BasicContentGenerator and existing
 * buffs, so it must run after those were added. Phase ids tie the parts together, because a phase,
 * its scene entity and its entry in the battle info share one number. TriggerRandomEvents and
 * ForceBattleEnd read the mode from the running battle, not from a field.
 */
using Netprotocol;

namespace Frameward.RandomBattles.Tests.Generators;

/// <summary>Adds battle modes with special rules, such as PvP, training and endless levels.</summary>
public sealed class BattleModeGenerator : IRandomBattlePartGenerator
{
    public string RandomStreamName => "Matches";

    /// <summary>
    /// Phases are numbered 1 to 3, or 100 to 102 in an endless battle. MaxPlayers is two teams of
    /// PartySize.
    /// </summary>
    private const int PhaseCount = 3, MonsterGroupId = 1, FirstEndlessPhaseId = 100, MaxPlayers = 6, PartySize = 3;
    /// <summary>
    /// With these values ForceBattleEnd makes up to 2000 / 40 = 50 rounds of kills before it
    /// reports an error.
    /// </summary>
    private const int StepsBetweenKills = 40, MaxStepsToEndBattle = 2000;

    /// <summary>
    /// Players is the number of heroes that AddContent leaves in the content. The PvP modes need an
    /// even number, because seats alternate between the two teams.
    /// </summary>
    private static readonly (BATTLE_TYPE Battle, BATTLE_LEVEL_TYPE Level, int Players)[] Modes =
    [
        (BATTLE_TYPE.PVP, BATTLE_LEVEL_TYPE.RankMatch, 2), (BATTLE_TYPE.PVP, BATTLE_LEVEL_TYPE.Qualifying3V3, MaxPlayers),
        (BATTLE_TYPE.PVP, BATTLE_LEVEL_TYPE.TavrenPvp, MaxPlayers), (BATTLE_TYPE.Train, BATTLE_LEVEL_TYPE.SelfTrain, 1),
        (BATTLE_TYPE.Endless, BATTLE_LEVEL_TYPE.INSTANCE_76, PartySize), (BATTLE_TYPE.PVE, BATTLE_LEVEL_TYPE.DragonConference, PartySize),
        (BATTLE_TYPE.PVE, BATTLE_LEVEL_TYPE.Cindral, PartySize),
    ];

    /// <summary>
    /// Manager and Level are looked up again on each access, so they follow the current battle and
    /// can be used from static methods.
    /// </summary>
    private static BattleManager Manager => BattleManager.Instance;
    private static BATTLE_LEVEL_TYPE Level => BattleMain.Instance.GetLevelType();

    public void AddContent(RandomBattleContent content, RandomSource random)
    {
        // PvE battles allow 0 to 2 revivals, the other modes none.
        var (battle, level, players) = random.Choose(Modes);
        (content.Level.battleType, content.Level.levelType, content.Level.maxReborn) = ((int)battle, (int)level, battle == BATTLE_TYPE.PVE ? random.NextBelow(3)
            : 0);
        SetModeRules(content, random);
        content.Add(new MonsterGroupConfig { id = MonsterGroupId, monsters = [MonsterGenerator.FirstMonsterId] });
        content.Add(new MonsterUnitAttrConfig { id = 1, level = 1, unitAttrId = MonsterGenerator.UnitAttributesId });
        // CreatePhase and the battle info callback capture this value, so all three places number
        // the phases alike.
        int first = battle == BATTLE_TYPE.Endless ? FirstEndlessPhaseId : 1;
        // Even seats start at x = 10 and odd seats at x = 15. The callback below sets the same
        // places in thousandths, 10,000 and 15,000, so change both together.
        var scene = new LevelSceneDatabase
        {
            PrefabPath = "Scene/Arena",
            XSize = [0, 30],
            YSize = [5, -5],
            BirthPosition = [.. Enumerable.Range(0, MaxPlayers).Select(seat => new LevelMapPosData { Position = [GetTeam(seat) == 0 ? 10 : 15, 0, 0] })],
        };
        if (battle != BATTLE_TYPE.PVP)
            scene.PhaseGroups.Add(new LevelScenePhaseGroupDataBase { Phases = [.. Enumerable.Range(first, PhaseCount).Select(CreatePhase)] });
        // The entity gets the id of its phase, which CreatePhase lists in entityIds. Phase 2
        // therefore brings in entity 2.
        for (int id = first; id < first + PhaseCount; id++)
            scene.Entitys.Add(new LevelSceneMonsterDatabase
            {
                Globalid = id,
                Type = LevelSceneEntityType.MONSTER,
                Position = [random.NextInRange(12, 20), 0, 0],
                Waves = [new() { Groups = [new() { ID = MonsterGroupId }], SwapDelay = random.NextInRange(0, 1000) }],
            });
        // Uses the same key as the arena of BasicContentGenerator and must be written after it to
        // take effect.
        content["Config/LevelScene/Arena.json"] = JsonConvert.SerializeObject(scene);
        // Training has one player, so 2 - 1 = 1 hero is removed from the front and "Hero 1"
        // remains. With six players the difference is -4, which Math.Max turns into 0.
        content.Heroes.RemoveRange(0, Math.Max(0, BasicContentGenerator.PlayerCount - players));
        // Copies alternate between the first two heroes: at count 2 the index is 0, at 3 it is 1,
        // at 4 again 0. Since teams alternate by seat as well, each team of a 3v3 battle consists
        // of three copies of one hero.
        while (content.Heroes.Count < players)
            content.Heroes.Add(content.Heroes[content.Heroes.Count % BasicContentGenerator.PlayerCount].Clone());
        // Drawn here and captured, so all phases use the same monster type and the callback itself
        // draws nothing.
        int kind = MonsterGenerator.FirstMonsterId + random.NextBelow(MonsterGenerator.MonsterTypeCount);
        content.ModifyBattleInfo = info =>
        {
            foreach (var player in info.PlayerList)
            {
                player.Camp = battle == BATTLE_TYPE.PVP ? GetTeam(player.Seat) : 0;
                // The teams stand 5,000 apart and face opposite ways: team 0 has direction 90,000
                // and team 1 has 270,000.
                player.EntityBaseInfo.PosInfo = new MapPosInfo
                {
                    X = GetTeam(player.Seat) == 0 ? 10_000 : 15_000,
                    Dir = 90_000 + GetTeam(player.Seat) * 180_000
                };
            }
            // The list is emptied first so that it holds just the phases of this mode. In PvP the
            // loop below adds none and it stays empty.
            var phases = info.LevelInfo.RoomInfos[0].SceneInfo.NormalList;
            phases.Clear();
            for (int id = first; battle != BATTLE_TYPE.PVP && id < first + PhaseCount; id++)
            {
                var phase = new BattlePhaseInfo { Id = id };
                // Training phases start without monsters. Elsewhere the phase id also serves as
                // the monster's Uid, which keeps the Uids of the phases distinct.
                if (battle != BATTLE_TYPE.Train)
                    phase.EntityList.Add(new BattleEntityInfo
                    {
                        Id = id,
                        MonsterGroupList = { new MonsterGroupInfo { MonsterList =
                            { new MonsterInfo { ConfigId = kind, Lv = 1, BaseInfo = new() { Uid = (ulong)id } } } } },
                    });
                phases.Add(phase);
            }
        };

        // Phases start with a countdown and react when their monsters are gone. With ids 1 to 3,
        // phase 1 goes to 2, phase 2 goes to 3, and phase 3 runs BulletTime because no phase
        // follows. Endless phases show the confirmation for the next step instead, and training
        // phases have no behaviours.
        LevelScenePhaseDatabase CreatePhase(int id) => new()
        {
            GlobalId = id,
            entityIds = [id],
            behaviors = battle == BATTLE_TYPE.Train ? [] : [
                CreateBehavior(1, LevelBehaviorEnterConditionType.PhaseEnter, LevelSceneActionType.CountDownTime, 300),
                CreateBehavior(2, LevelBehaviorEnterConditionType.MonstersClean, battle == BATTLE_TYPE.Endless ? LevelSceneActionType.ShowConfirmNextStepsUI
                    : id == first + PhaseCount - 1 ? LevelSceneActionType.BulletTime : LevelSceneActionType.GotoDestPhase, id + 1)],
        };
    }

    /// <summary>Triggers random events: votes, players leaving the battle, deaths and training commands.</summary>
    public void TriggerRandomEvents(RandomBattleRun battle, RandomSource random)
    {
        // The roll comes before the mode check, so this draw is made in all modes.
        if (random.RollPercentChance(5) && Level == BATTLE_LEVEL_TYPE.Qualifying3V3)
            battle.Arena.SendCommand(random.NextBelow(MaxPlayers), new CustomMsgFrame { MsgType = FRAME_CUSTOM_TYPE.GroupPvpSupport });
        if (random.NextBelow(500) == 0)
            RemovePlayer(battle, random);
        if (random.NextBelow(800) == 0 && BattlePlayerManager.Instance.GetPlayerBySeat(0) != null) // players that have left the battle do not send commands
            battle.Arena.SendCommand(0, new CustomMsgFrame { MsgType = FRAME_CUSTOM_TYPE.KillAllMonster });
        // The list pattern rejects both null and an empty list, so the index is drawn from at
        // least one hero.
        if (random.NextBelow(250) == 0 && battle.Arena.Scene.GetAllHeros() is [_, ..] heroes)
            heroes[random.NextBelow(heroes.Count)].SuperKill(false, true);
        if (Level == BATTLE_LEVEL_TYPE.SelfTrain && random.RollPercentChance(3))
            TriggerRandomTrainingEvent(random);
    }

    /// <summary>Repeatedly kills the losing heroes to end the battle. Returns an error message if the battle does not end, otherwise null.</summary>
    public static string? ForceBattleEnd(RandomBattleRun battle, int losingCamp)
    {
        // Heroes cannot die between the rounds of an endless battle.
        if (Level == BATTLE_LEVEL_TYPE.SelfTrain
            || Level == BATTLE_LEVEL_TYPE.INSTANCE_76 && !battle.Arena.Scene.GetAllMonster().Exists(static monster => monster.IsAlive()))
            Manager.GiveUp();
        // Kills are repeated because a hero may be revived or appear after an earlier round. The
        // loop stops as soon as the battle has sent its finish.
        for (int step = 0; step < MaxStepsToEndBattle && !Manager.IsSendFinishBattle(); step++)
        {
            // Step 0 already kills. ToArray takes a snapshot, so a kill that changes the hero list
            // cannot disturb the loop. Outside PvP losingCamp is ignored and all living heroes are
            // killed.
            if (step % StepsBetweenKills == 0)
                foreach (var hero in battle.Arena.Scene.GetAllHeros().ToArray())
                    if (hero.IsAlive() && (!ClientPlayer.IsPvp || hero.PlayerData?.Camp == (UNIT_CAMP)losingCamp))
                        hero.ForceKill(); // works even if a buff makes the hero immortal
            battle.RunStep();
        }
        return Manager.IsSendFinishBattle() ? null : $"the {Level} battle does not end, with "
            + string.Join(", ", battle.Arena.Scene.GetAllHeros().Select(hero => $"hero {hero.GetSeat()} {(hero.IsAlive() ? "alive" : "dead")}"));
    }

    /// <summary>
    /// Seats 0, 2 and 4 form team 0, and seats 1, 3 and 5 form team 1.
    /// </summary>
    private static int GetTeam(int seat) => seat % 2;

    /// <summary>
    /// Makes a random player leave the battle. The tests compare the battle results of players 0 and 1, so these two may only leave if their departure ends the
    /// battle.
    /// </summary>
    private static void RemovePlayer(RandomBattleRun battle, RandomSource random)
    {
        // In a 3v3 match seats 2 to 5 may leave, which spares players 0 and 1. In TavrenPvp it is
        // seat 0 or 3, one from each team. The default is seat 2, the last of a party of three.
        int seat = Level switch
        {
            BATTLE_LEVEL_TYPE.Qualifying3V3 => random.NextInRange(BasicContentGenerator.PlayerCount, MaxPlayers - 1),
            BATTLE_LEVEL_TYPE.TavrenPvp => random.Choose(0, MaxPlayers / 2), // only the players who control the characters of their team
            BATTLE_LEVEL_TYPE.RankMatch => random.NextBelow(BasicContentGenerator.PlayerCount),
            _ => PartySize - 1,
        };
        battle.Arena.SendCommand(seat, random.RollPercentChance(50) ? new PlayerLeaveFrame() : new PlayerQuitFrame());
        if (Level == BATTLE_LEVEL_TYPE.RankMatch)
            Manager.GiveUp(); // the leaving player's client does the same; the opponent has already won
    }

    private static void TriggerRandomTrainingEvent(RandomSource random)
    {
        // Of six equally likely numbers, 0 to 2 start a training, so half of the events do that; 3
        // ends it, 4 changes an attribute and 5 resets the actor.
        switch (random.NextBelow(6))
        {
            case < 3:
                // The fields are told apart by position, so their order and number matter. The
                // second is 0, 700 or 1400, and the third is a monster id from the same range as
                // in AddContent.
                Manager.StartTrain(FormattableString.Invariant(
                    $"{random.NextBelow(4)},{random.NextBelow(3) * 700},{MonsterGenerator.FirstMonsterId + random.NextBelow(MonsterGenerator.MonsterTypeCount)},1,1,0,{random.NextBelow(2)},{random.NextBelow(2)},0,2:4:{random.NextBelow(90)}:0"));
                break;
            case 3:
                Manager.EndTrain();
                break;
            case 4:
                Manager.SetTrainHeroAttr($"2:{random.NextBelow(8)}:{random.NextBelow(50)}:0");
                break;
            default:
                Manager.ResetMainActorData();
                break;
        }
    }

    /// <summary>
    /// Wraps one condition, one action and one parameter in the lists that the level format
    /// expects.
    /// </summary>
    private static LevelSceneBehaviorDatabase CreateBehavior(int id, LevelBehaviorEnterConditionType enterCondition, LevelSceneActionType action, int number) =>
        new()
        {
            GlobalId = id,
            enterCondition = [new() { enterCondition = enterCondition }],
            actionList = [new() { actionType = action, intParams = [number] }],
        };

    /// <summary>
    /// Changes the existing global config in place, whatever the mode. The buffs must already be in
    /// the content, because the scuffle buffs are chosen from their ids.
    /// </summary>
    private static void SetModeRules(RandomBattleContent content, RandomSource random)
    {
        var rules = content.Global;
        rules.sceneTranss = random.RollPercentChance(50) ? [100, 64, 100] : null;
        (rules.scuffleBuffBegin, rules.scuffleBuffStart, rules.scuffleBuff, rules.scuffleBuffEnd, rules.scuffleBuffWait) = (400, 200, 400, 200, 600);
        rules.scuffleRandomBuffs = random.CreateArray(1, 3, () =>
            new BattleGlobalConfig.ScuffleRandomBuff { buff = content.ChooseId<BuffConfig>(random), weight = random.NextInRange(1, 3) });
        (rules.scuffleClickVal, rules.scuffleFullVal, rules.scuffleHpRcover) = (10, 50, random.Choose(0, 250));
        (rules.scuffleSingleTime, rules.tavrenSingleTime, rules.brawlcrestTime, rules.greedIntervalTime) = (9000, 9000, 9000, 9000);
        (rules.normalRate, rules.skillRate, rules.hitRate, rules.tavrenEnergyLineMax, rules.tavrenEnergyBeanMax) = (1000, 500, 400, 5000, 3);
        (rules.linkageLevel, rules.linkageSkillLevel, rules.linkageEffectTime) = (10, 1, 500);
    }
}
