using Newtonsoft.Json.Linq;
using static Frameward.Game.Tests.Battle.Flow.Host;

namespace Frameward.Game.Tests.Battle.Flow;

public sealed class TrainingTests
{
    private const int StrawMan = 1501, WaitSteps = 125;

    private readonly Host _host = new(new ArenaSetup { Level = 3001 }, "PracticeOver", "HidePvpWait");

    private Arena Arena => _host.Arena;
    private List<BattleMonster> Living => Arena.Scene.GetAllMonster().FindAll(monster => monster.IsAlive());
    private static JObject Summary => JObject.Parse(Manager.GetTrainStatisticData());

    [Fact]
    public void AHeroWhoIsResetInTheAirStandsAgain()
    {
        var hero = Arena.Hero;
        Punch.Launch(10, 5000).Strike(Arena.Monster(StrawMan, 7), hero);
        Assert.True(Arena.StepsUntil(hero.IsAboveBirthY, 30));
        Manager.ResetMainActorData();
        Arena.Steps(60);
        Assert.Equal(ACTION_STATE.Idle, hero.GetCurActionStateId());
    }

    [Theory]
    [InlineData(TrainType.Limit, false)]
    [InlineData(TrainType.Hits, true)]
    public void ALimitedTrainingCountsFromTheEndOfItsWaitToTheEndOfItsTime(TrainType type, bool showsHitCount)
    {
        _host.Lua.DoString($"function CsharpBridge.IsViewShow(name) return name == 'PracticeHitCountView' and {(showsHitCount ? "true" : "false")} end");
        var monster = Start(type);
        Arena.Steps(WaitSteps - 1);
        Hurt(monster, 500);
        Assert.Equal((false, "0|1", ""), (monster.AIEnable, Manager.GetAccMonsterTotalHurt(), _host.Told()));

        Arena.Steps();
        Hurt(monster, 6000);
        Assert.Equal((true, "6000|187500", "HidePvpWait"), (monster.AIEnable, Manager.GetAccMonsterTotalHurt(), _host.Told()));
        Arena.Steps(936);
        Assert.Equal("", _host.Told());
        Arena.Steps();
        Assert.Equal(showsHitCount ? "PracticeOver false" : "PracticeOver true", _host.Told());

        Arena.Steps(100);
        Assert.Equal(("6000|200", "", 30000), (Manager.GetAccMonsterTotalHurt(), _host.Told(), (int)Summary["CountTime"]!));
        Assert.Empty(Arena.Scene.GetAllMonster());
    }

    [Fact]
    public void ACountedTrainingEndsWithItsMonsterAndTellsItOnce()
    {
        var monster = Start(TrainType.Count);
        Arena.Monster(1001, 20);
        Arena.Steps(WaitSteps + 9);
        Hurt(monster, monster.Attr.HP);
        Arena.Steps(100);
        Assert.Equal(("HidePvpWait, PracticeOver true", 320), (_host.Told(), (int)Summary["CountTime"]!));
        Assert.Empty(Living);
    }

    [Theory]
    [InlineData(10, false, "PracticeOver")]
    [InlineData(WaitSteps, false, "HidePvpWait, PracticeOver")]
    [InlineData(10, true, "HidePvpWait, PracticeOver true")]
    public void ATrainingThatIsBrokenOffEndsOnce(int steps, bool onlyClears, string told)
    {
        Start(TrainType.Limit);
        Arena.Steps(steps);
        (onlyClears ? (Action)Manager.ClearTrainMonsters : Manager.EndTrain)();
        Arena.Steps(1200);
        Assert.Equal((told, "0"), (_host.Told(), Manager.GetAccMonsterTotalHurt().Split('|')[0]));
    }

    [Fact]
    public void AMonsterThatFallsToItsFirstWoundIsNotWaitedForAfterAnEarlierTraining()
    {
        Manager.EndTrain();
        Manager.StartTrain($"{(int)TrainType.Count},0,{StrawMan},1,10,0,0,0,0,2:0:0:1");
        Arena.Steps(WaitSteps + 100);
        Assert.Equal("PracticeOver, HidePvpWait, PracticeOver true", _host.Told());
    }

    [Fact]
    public void FreePracticeHasFiveMonstersAndKeepsTheRecordsOfTheNewestFive()
    {
        for (int i = 0; i < 6; i++)
            Start(TrainType.Normal);
        var first = Living;
        Assert.Equal(5, first.Select(monster => monster.GetUid()).Distinct().Count());
        Arena.Steps(30);
        Hurt(first[2], first[2].Attr.HP);
        var sixth = Start(TrainType.Normal, changes: "2:0:0.5:1");
        Assert.Equal(first.Skip(1).Append(sixth).Select(monster => monster.EntityIndex), Summary["MonsterData"]!.Select(record => (int)record["EntityId"]!));

        Manager.ClearTrainMonsters();
        Assert.Equal(("80000|83333", ""), (Manager.GetAccMonsterTotalHurt(), _host.Told()));
        Assert.Empty(Living);
    }

    [Fact]
    public void TheSummaryBooksDamageAndCastsToTheirSkills()
    {
        _host.Lua.DoString("function CsharpBridge.UpdateMonsterTotalHurt(total) lastTotal = total end");
        var monster = Start(TrainType.Normal, aids: "0,0,1,0");
        monster.SetPosition(new FVector3(6f, 0, 0), true);
        for (int i = 0; i < 2; i++)
        {
            Arena.Steps(60);
            Manager.FreeSkill(SKILL_SLOT.Normal, InputStatus.Down, 0);
            Manager.FreeSkill(SKILL_SLOT.Normal, InputStatus.Up, 0);
        }
        Arena.Steps(60);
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
    public void AMonsterBeginsWithTheChosenChanges(string changes, int hp, int defence)
    {
        var monster = Start(TrainType.Limit, changes: changes);
        Assert.Equal((80000, hp, defence), (monster.Attr.GetMaxHp(), monster.Attr.HP, Defence(monster)));
    }

    [Fact]
    public void AWoundLowersTheLineAtWhichAMonsterLocksItsHp()
    {
        DataManager.GetContainer<MonstersConfig>().GetData(StrawMan)!.hpLock = 500;
        var monster = Start(TrainType.Normal, aids: "1072,1,0,1071", changes: "2:0:0.3:1");
        Assert.Equal(new FFactor(300), monster.LockHpLine);
        Assert.True(monster.BuffController.IsExitIdBuff(1072) && monster.BuffController.IsExitIdBuff(1071));
        Assert.Equal((true, false), (Manager.IsTrainBreakHit(), Manager.IsTrainMustHit()));
    }

    [Fact]
    public void TheHerosChangesReplaceEachOtherAndComeOffWithoutATrace()
    {
        var hero = Arena.Hero;
        var (defence, speed) = (Defence(hero), Stride());
        Manager.SetTrainHeroAttr("2:4:100:3,4:0:0.5:0");
        Manager.SetTrainHeroAttr("2:4:50:3,,4:0:0.5:0,2:4:1:9");
        Assert.Equal((defence + 50, 1), (Defence(hero), (int)Summary["IsReviseAttr"]!));
        Assert.True(Stride() > speed);
        Manager.SetTrainHeroAttr("");
        Assert.Equal((defence, speed, 0), (Defence(hero), Stride(), (int)Summary["IsReviseAttr"]!));

        Manager.SetTrainHeroAttr("2:4:50:3");
        Manager.ResetMainActorData();
        Manager.SetTrainHeroAttr("");
        Assert.Equal(defence, Defence(hero));

        int Stride()
        {
            Manager.ActorMove(new Vec2(1, 0));
            Arena.Steps(5);
            int before = hero.GetPosition().x;
            Arena.Steps();
            return hero.GetPosition().x - before;
        }
    }

    [Theory]
    [InlineData("0,0,1501,1,10,0,0,0,0", 0)]
    [InlineData("0,0,9999,1,10,0,0,0,0,", 0)]
    [InlineData("0,0,1501,1,11,0,0,0,0,", 0)]
    [InlineData("7,0,1501,1,10,0,0,0,0,", 0)]
    [InlineData("0,0,straw,1,10,0,0,0,0,", 1)]
    public void AFaultyDescriptionCallsNoMonster(string info, int errors)
    {
        Manager.StartTrain(info);
        Assert.Empty(Living);
        Assert.Equal(errors, Arena.Errors.Count);
    }

    private static int Defence(BattleActor actor) => actor.UnitData.Attr!.GetValue(BATTLE_ATTR_TYPE.HighAttr, (int)BATTLE_HIGH_ATTR.PhyDef).integer;

    private static void Hurt(BattleMonster monster, int damage) =>
        monster.Attr.ChangeHp(-damage, 0, new HPChangeInfo(HP_CHANGE_TYPE.Battle, 0, DAMAGE_TYPE.None), false, true, false);

    private BattleMonster Start(TrainType type, string aids = "0,0,0,0", string changes = "")
    {
        Manager.StartTrain($"{(int)type},30000,{StrawMan},1,10,{aids},{changes}");
        return Living[^1];
    }
}
