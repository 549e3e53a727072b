using Newtonsoft.Json.Linq;
using static Frameward.Game.Tests.Battle.Flow.LuaTestBattle;

namespace Frameward.Game.Tests.Battle.Flow;

public sealed class TrainingTests
{
    private const int TrainingMonsterId = 1501, CountdownSteps = 125;

    private readonly LuaTestBattle _host = new(new ArenaSetup { LevelId = 3001 }, "PracticeOver", "HidePvpWait");

    private Arena Arena => _host.Arena;
    private List<BattleMonster> LivingMonsters => Arena.Scene.GetAllMonster().FindAll(monster => monster.IsAlive());
    private static JObject TrainingStatistics => JObject.Parse(Manager.GetTrainStatisticData());

    [Fact]
    public void HeroResetWhileAirborneReturnsToIdle()
    {
        var hero = Arena.Hero;
        TestHit.CreateLaunchHit(10, 5000).Apply(Arena.CreateMonster(TrainingMonsterId, 7), hero);
        Assert.True(Arena.RunStepsUntil(hero.IsAboveBirthY, 30));
        Manager.ResetMainActorData();
        Arena.RunSteps(60);
        Assert.Equal(ACTION_STATE.Idle, hero.GetCurActionStateId());
    }

    [Theory]
    [InlineData(TrainType.Limit, false)]
    [InlineData(TrainType.Hits, true)]
    public void TimeLimitedTrainingStartsAfterCountdown(TrainType type, bool showsHitCount)
    {
        _host.Lua.DoString($"function CsharpBridge.IsViewShow(name) return name == 'PracticeHitCountView' and {(showsHitCount ? "true" : "false")} end");
        var monster = StartTraining(type);
        Arena.RunSteps(CountdownSteps - 1);
        DamageMonster(monster, 500);
        Assert.Equal((false, "0|1", ""), (monster.AIEnable, Manager.GetAccMonsterTotalHurt(), _host.TakeRecordedCalls()));

        Arena.RunSteps();
        DamageMonster(monster, 6000);
        Assert.Equal((true, "6000|187500", "HidePvpWait"), (monster.AIEnable, Manager.GetAccMonsterTotalHurt(), _host.TakeRecordedCalls()));
        Arena.RunSteps(936);
        Assert.Equal("", _host.TakeRecordedCalls());
        Arena.RunSteps();
        Assert.Equal(showsHitCount ? "PracticeOver false" : "PracticeOver true", _host.TakeRecordedCalls());

        Arena.RunSteps(100);
        Assert.Equal(("6000|200", "", 30000), (Manager.GetAccMonsterTotalHurt(), _host.TakeRecordedCalls(), (int)TrainingStatistics["CountTime"]!));
        Assert.Empty(Arena.Scene.GetAllMonster());
    }

    [Fact]
    public void TimeToKillTrainingEndsWhenMonsterDies()
    {
        var monster = StartTraining(TrainType.Count);
        Arena.CreateMonster(1001, 20);
        Arena.RunSteps(CountdownSteps + 9);
        DamageMonster(monster, monster.Attr.HP);
        Arena.RunSteps(100);
        Assert.Equal(("HidePvpWait, PracticeOver true", 320), (_host.TakeRecordedCalls(), (int)TrainingStatistics["CountTime"]!));
        Assert.Empty(LivingMonsters);
    }

    [Fact]
    public void TimeToKillTrainingDoesNotWaitForDyingMonster()
    {
        var monster = StartTraining(TrainType.Count);
        Arena.RunSteps(CountdownSteps + 9);
        monster.ActionStateController.EnterState(ACTION_STATE.Lying, [], false);
        monster.HpEmpty();
        Assert.True(monster.IsAlive());
        Arena.RunSteps(2);
        Assert.Equal("HidePvpWait, PracticeOver true", _host.TakeRecordedCalls());
    }

    [Fact]
    public void KillingHitCountsForItsSkill()
    {
        var monster = StartTraining(TrainType.Count);
        Arena.RunSteps(CountdownSteps + 1);
        monster.SetPosition(new FVector3(6f, 0, 0), true);
        monster.Attr.SetHp(1);
        Arena.Hero.FreeSkillBySlotId((int)SKILL_SLOT.Normal, 0, null);
        Assert.True(Arena.RunStepsUntil(monster.IsDead, 60));
        Arena.RunSteps(5);
        var record = TrainingStatistics["MonsterData"]![0]!;
        Assert.Equal((long)record["TotalHurt"]!, (long)record["m_HurtList"]![0]!["Damage"]!);
    }

    [Fact]
    public void PoisonCountsForBaseSkill()
    {
        const int PoisonBuffId = 1009, SlashSkillId = 10100, SlashLevel2Id = 10102;
        DataManager.GetContainer<BuffsConfig>().GetData(PoisonBuffId, 0)!.skillId = SlashLevel2Id;
        var monster = StartTraining(TrainType.Normal);
        BuffControl.TryAddBuff(PoisonBuffId, SlashLevel2Id, 0, Arena.Hero, monster, false, null);
        Arena.RunSteps(60);
        Assert.Equal(SlashSkillId, (int)TrainingStatistics["MonsterData"]![0]!["m_HurtList"]![0]!["SkillId"]!);
    }

    [Fact]
    public void TrialStartsWithEmptyRageMeter()
    {
        var hero = Arena.Hero;
        hero.PlayerData!.heartSourceBattleInfo = [new()];
        Arena.RunSteps(33);
        hero.AngryControl.ChangeCurAngry(500, true);
        Assert.True(hero.AngryControl.CurAngry > 0);
        Manager.ResetMainActorData();
        Assert.Equal(FFactor.zero, hero.AngryControl.CurAngry);
    }

    [Fact]
    public void ClearingTrainingAlsoRemovesMonstersSpawnedByDeaths()
    {
        StartTraining(TrainType.Normal);
        LogicEventDispatcher.Instance.AddListener(LOGICEVENT_TYPE.UnitDead, (_, _) =>
        {
            if (Arena.Scene.GetAllMonster().Count < 3)
                Arena.CreateMonster(1001, 20);
        });
        Manager.ClearTrainMonsters();
        Assert.Equal((3, 0), (Arena.Scene.GetAllMonster().Count, LivingMonsters.Count));
    }

    [Fact]
    public void DefeatedBossDoesNotEndFreePractice()
    {
        var other = StartTraining(TrainType.Normal);
        Manager.StartTrain("0,30000,1401,1,10,0,0,0,0,");
        var boss = LivingMonsters.Find(monster => monster.monsterType == MONSTER_TYPE.Boss)!;
        Arena.RunSteps(30);
        DamageMonster(boss, boss.Attr.HP);
        Arena.RunSteps(200);
        Assert.Equal((true, true), (boss.IsDead(), other.IsAlive()));
    }

    [Theory]
    [InlineData(10, false, "PracticeOver")]
    [InlineData(CountdownSteps, false, "HidePvpWait, PracticeOver")]
    [InlineData(10, true, "HidePvpWait, PracticeOver true")]
    public void AbortedTrainingReportsEndOnce(int steps, bool onlyClears, string expectedCalls)
    {
        StartTraining(TrainType.Limit);
        Arena.RunSteps(steps);
        (onlyClears ? (Action)Manager.ClearTrainMonsters : Manager.EndTrain)();
        Arena.RunSteps(1200);
        Assert.Equal((expectedCalls, "0"), (_host.TakeRecordedCalls(), Manager.GetAccMonsterTotalHurt().Split('|')[0]));
    }

    [Fact]
    public void TrainingEndsIfMonsterStartsWithZeroHp()
    {
        Manager.EndTrain();
        Manager.StartTrain($"{(int)TrainType.Count},0,{TrainingMonsterId},1,10,0,0,0,0,2:0:0:1");
        Arena.RunSteps(CountdownSteps + 100);
        Assert.Equal("PracticeOver, HidePvpWait, PracticeOver true", _host.TakeRecordedCalls());
    }

    [Fact]
    public void FreePracticeAllowsFiveMonsters()
    {
        for (int i = 0; i < 6; i++)
            StartTraining(TrainType.Normal);
        var first = LivingMonsters;
        Assert.Equal(5, first.Select(monster => monster.GetUid()).Distinct().Count());
        Arena.RunSteps(30);
        DamageMonster(first[2], first[2].Attr.HP);
        var sixth = StartTraining(TrainType.Normal, changes: "2:0:0.5:1");
        Assert.Equal(first.Skip(1).Append(sixth).Select(monster => monster.EntityIndex),
            TrainingStatistics["MonsterData"]!.Select(record => (int)record["EntityId"]!));

        Manager.ClearTrainMonsters();
        Assert.Equal(("80000|83333", ""), (Manager.GetAccMonsterTotalHurt(), _host.TakeRecordedCalls()));
        Assert.Empty(LivingMonsters);
    }

    [Fact]
    public void TrainingStatisticsListDamagePerSkill()
    {
        _host.Lua.DoString("function CsharpBridge.UpdateMonsterTotalHurt(total) lastTotal = total end");
        var monster = StartTraining(TrainType.Normal, buffsAndFlags: "0,0,1,0");
        monster.SetPosition(new FVector3(6f, 0, 0), true);
        for (int i = 0; i < 2; i++)
        {
            Arena.RunSteps(60);
            Manager.FreeSkill(SKILL_SLOT.Normal, InputStatus.Down, 0);
            Manager.FreeSkill(SKILL_SLOT.Normal, InputStatus.Up, 0);
        }
        Arena.RunSteps(60);
        int lost = monster.Attr.GetMaxHp() - monster.Attr.HP;
        Assert.True(lost > 0);
        Assert.Equal(lost.ToString(), _host.Lua.Read<string>(_host.Lua.DoString("return lastTotal")));
        Assert.Equal(
            $$"""
            {"TrainType":0,"CountTime":0,"IsReviseAttr":1,"MonsterData":[{"EntityId":{{monster.EntityIndex}},"ConfigId":1501,
            "m_HurtList":[{"SkillId":10100,"Damage":{{lost}},"SkillCount":2}],"TotalHurt":{{lost}},"SkillCount":0}],
            "SelfSkillFreeData":[{"Item1":10100,"Item2":2}]}
            """.ReplaceLineEndings(""),
            Manager.GetTrainStatisticData());
    }

    [Theory]
    [InlineData("2:0:0.3:1", 24000, 60)]
    [InlineData("2:0:500:0,2:4:40:0", 79500, 100)]
    [InlineData("2:4:1:1,2:0:0.3:3", 80000, 120)]
    [InlineData("2:4:1:2,2:4:1:7,9:99:1:0,9:99:1:1,2:4:x:0,2:4:NaN:0,2:4:1", 80000, 60)]
    public void MonsterStartsWithRequestedAttributeChanges(string changes, int hp, int defence)
    {
        var monster = StartTraining(TrainType.Limit, changes: changes);
        Assert.Equal((80000, hp, defence), (monster.Attr.GetMaxHp(), monster.Attr.HP, GetPhysicalDefence(monster)));
    }

    [Fact]
    public void HpLockThresholdIsLoweredToStartingHp()
    {
        DataManager.GetContainer<MonstersConfig>().GetData(TrainingMonsterId)!.hpLock = 500;
        var monster = StartTraining(TrainType.Normal, buffsAndFlags: "1072,1,0,1071", changes: "2:0:0.3:1");
        Assert.Equal(new FFactor(300), monster.LockHpLine);
        Assert.True(monster.BuffController.IsExitIdBuff(1072) && monster.BuffController.IsExitIdBuff(1071));
        Assert.Equal((true, false), (Manager.IsTrainBreakHit(), Manager.IsTrainMustHit()));
    }

    /// <summary>The settings only apply to the hero's attacks, even if its opponent is steadfast.</summary>
    [Fact]
    public void HeroAlwaysInterruptsOpponentIfConfigured()
    {
        const int SteadfastBuffId = 1001;
        Manager.StartTrain($"{(int)TrainType.Normal},0,1001,1,10,{SteadfastBuffId},1,1,0,");
        var monster = LivingMonsters[^1];
        monster.SetAiEnable(false);
        Arena.RunSteps(60);
        foreach (var (attacker, target, skillId) in new (BattleActor, BattleActor, int)[] { (Arena.Hero, monster, 30100), (monster, Arena.Hero, 10201) })
        {
            target.FreeSkillBySkillId(skillId, 0, null);
            Arena.RunSteps(2);
            Assert.True(target.SkillController.IsInSkillAction());
            new TestHit(1).Apply(attacker, target);
            Assert.Equal(target == Arena.Hero, target.SkillController.IsInSkillAction());
        }
    }

    [Fact]
    public void NewTrainingAttributesReplaceOldOnes()
    {
        var hero = Arena.Hero;
        var (defence, speed) = (GetPhysicalDefence(hero), GetDistancePerStep());
        Manager.SetTrainHeroAttr("2:4:100:3,4:0:0.5:0");
        Manager.SetTrainHeroAttr("2:4:50:3,,4:0:0.5:0,2:4:1:9");
        Assert.Equal((defence + 50, 1), (GetPhysicalDefence(hero), (int)TrainingStatistics["IsReviseAttr"]!));
        Assert.True(GetDistancePerStep() > speed);
        Manager.SetTrainHeroAttr("");
        Assert.Equal((defence, speed, 0), (GetPhysicalDefence(hero), GetDistancePerStep(), (int)TrainingStatistics["IsReviseAttr"]!));

        Manager.SetTrainHeroAttr("2:4:50:3");
        Manager.ResetMainActorData();
        Manager.SetTrainHeroAttr("");
        Assert.Equal(defence, GetPhysicalDefence(hero));

        int GetDistancePerStep()
        {
            Manager.ActorMove(new Vec2(1, 0));
            Arena.RunSteps(5);
            int before = hero.GetPosition().x;
            Arena.RunSteps();
            return hero.GetPosition().x - before;
        }
    }

    [Theory]
    [InlineData("0,0,1501,1,10,0,0,0,0", 0)]
    [InlineData("0,0,9999,1,10,0,0,0,0,", 0)]
    [InlineData("0,0,1501,1,11,0,0,0,0,", 0)]
    [InlineData("7,0,1501,1,10,0,0,0,0,", 0)]
    [InlineData("0,0,straw,1,10,0,0,0,0,", 1)]
    public void InvalidTrainingSettingsDoNotSpawnMonster(string info, int errors)
    {
        Manager.StartTrain(info);
        Assert.Empty(LivingMonsters);
        Assert.Equal(errors, Arena.Errors.Count);
    }

    private static int GetPhysicalDefence(BattleActor actor) => actor.UnitData.Attr!.GetValue(BATTLE_ATTR_TYPE.HighAttr, (int)BATTLE_HIGH_ATTR.PhyDef).integer;

    private static void DamageMonster(BattleMonster monster, int damage) =>
        monster.Attr.ChangeHp(-damage, 0, new HPChangeInfo(HP_CHANGE_TYPE.Battle, 0, DAMAGE_TYPE.None), false, true, false);

    private BattleMonster StartTraining(TrainType type, string buffsAndFlags = "0,0,0,0", string changes = "")
    {
        Manager.StartTrain($"{(int)type},30000,{TrainingMonsterId},1,10,{buffsAndFlags},{changes}");
        return LivingMonsters[^1];
    }
}
