using static Frameward.Game.Tests.Support.CasterStage;

namespace Frameward.Game.Tests.Battle.Skills;

public class SummonElementTests
{
    private const int Helper = 9003;

    private static readonly (string, string)[] Rows =
    [
        ("Monsters", $$"""{ "id": {{Helper}}, "type": 6, "camp": 1, {{Body}} }"""),
        ("Summons", $$"""
            { "id": 901, "relatedId": {{Helper}}, "lvSource": 2, "iniLv": 7, "ownerAttrRates": [{ "mainType": 2, "subType": 0, "rate": 250 }] }
            """),
        ("Summons", string.Join(',', Enumerable.Range(902, 6).Select(id => $$"""{ "id": {{id}}, "relatedId": {{id}} }"""))),
        ("Destructs", """{ "id": 902, "type": 1, "isDestruct": true, "destructHitCount": 2 }"""),
        ("SceneRegions",
        """{ "id": 903, "type": 4, "shapeParams": [9000], "timeLife": -1, "regionNum": 2 }"""),
        ("SceneRegions", """{ "id": 904, "shapeType": 1, "shapeParams": [1] }"""),
        ("UnitCreaters", $$"""
            { "id": 902, "entityType": 1, "entityConfigId": {{DummyId}}, "swapType": 2, "rect": { "width": 20000, "height": 20000 },
              "startDelay": 100, "swapNum": 2, "batchDelay": 320, "batchNum": 3, "batchLimit": 3, "aliveTime": 5000 },
            { "id": 903, "entityType": 3, "swapNum": 1, "batchNum": 9 }, { "id": 904, "entityType": 2, "entityConfigId": 905, "swapNum": 1, "batchNum": 9 },
            { "id": 906, "entityType": 1, "entityConfigId": {{DummyId}}, "swapNum": 1, "batchDelay": 320, "batchNum": 9, "isDeadWhenActorDead": true },
            { "id": 907, "entityType": 1, "entityConfigId": {{DummyId}}, "swapType": 1, "radius": 20000000, "swapNum": 30, "batchNum": 1 }
            """),
    ];

    private static CasterStage Summoning(string frame) => new($$"""{ "type": "Summon", "endFrame": 5, "data": { "2": { {{frame}} } } }""", Rows);

    private static List<BattleMonster> Summoned(CasterStage stage) => stage.Scene.GetAllMonster().FindAll(monster => monster.HasMaster());

    [Fact]
    public void ASummonedHelperBelongsToItsCasterAndGoesWhenItsTimeIsOver()
    {
        var stage = Summoning(
            """ "entityType": "MONSTER", "entityId": 901, "offset": [2, 0, 1], "isDeadByTime": true, "aliveTime": 500, "buffList": [1002] """);
        var (came, went) = (Hear(stage.Caster, BATTLE_UNIT_EVENT.OnSummonMonster), Hear(stage.Caster, BATTLE_UNIT_EVENT.OnSummonMonsterDead));
        stage.Cast(steps: 6);
        var helper = Assert.Single(Summoned(stage));
        Assert.Equal((UNIT_CAMP.Hero, 7, 25_000, new FVector3(12f, 0, 1)), (helper.Camp, helper.GetLevel(), helper.Attr.HP, helper.GetPosition()));
        Assert.True(helper.BuffController.IsExitIdBuff(1002));
        Assert.Equal([helper.EntityIndex, Skill, Helper, Skill], came.Single().Select(arg => arg.Int));

        stage.Arena.Steps(80);
        Assert.Empty(Summoned(stage));
        Assert.Equal(Skill, went.Single()[0].Int);
    }

    [Theory]
    [InlineData(""" "offsetType": "ScenePos", "offset": [3, 0, 2] """, 3f, 2f, 10f)]
    [InlineData(""" "offsetType": "LocatePos", "offsetSubType": 6, "offset": [1, 0, 0] """, 21f, -3f, 10f)]
    [InlineData(""" "offsetType": "TargetPos", "offset": [1, 0, 0] """, 10f, 0f, 10f)] // it has no target
    [InlineData(""" "offset": [22, 0, 0] """, 10f, 0f, 10f)]
    [InlineData(""" "offset": [22, 0, 0], "isOutSceneMoveActor": true """, 29.95f, 0f, 7.95f)]
    public void ASummonAppearsAtItsPlaceOrInsideTheRoom(string place, float x, float z, float casterX)
    {
        var stage = Summoning($$""" "entityType": "MONSTER", "entityId": 901, "isCustomTagPos": true, "customTag": "Nest", {{place}} """);
        stage.Dummy(20, -3);
        stage.Cast(steps: 6);
        stage.Caster.GetTagPos("nest", out var noted);
        var expected = new FVector3(x, 0, z);
        Assert.Equal((expected, expected, new FInt(casterX).i), (Summoned(stage).Single().GetPosition(), noted, stage.Caster.GetPosition().x));
    }

    [Theory]
    [InlineData(""" "entityId": 901, "swapNum": 3 """, 3)]
    [InlineData(""" "entityId": 901, "swapNum": 9 """, 4)] // the skill's limit
    [InlineData(""" "swapNum": 9, "isMultiMode": true, "multiValueList": [{ "Item1": 901, "Item2": 5 }] """, 2)]
    [InlineData(""" "entityId": 901, "isMultiMode": true """, 0)]
    public void TheFileOrTheSkillSaysHowManyAreSpreadAround(string count, int expected)
    {
        var stage = Summoning($$""" "entityType": "MONSTER", "swapAreaType": "RECT_SWAP", "rect": [4, 2], {{count}} """);
        stage.Cast(steps: 6);
        var places = Summoned(stage).ConvertAll(monster => monster.GetPosition());
        Assert.Equal(expected, places.Distinct().Count());
        Assert.All(places, place => Assert.True(Math.Abs(place.x - 100_000) <= 20_000 && Math.Abs(place.z) <= 10_000));
    }

    [Fact]
    public void ABonusOfSummonsGoesWithTheSkillThatAScriptHasChanged()
    {
        const int changed = Skill + 10;
        var stage = new CasterStage(
            """{ "type": "Summon", "endFrame": 5, "data": { "2": { "entityType": "MONSTER", "isMultiMode": true, "multiValueList": [{ "Item1": 901, "Item2": 5 }] } } }""",
            [.. Rows, ("Skills", $$"""{ "id": {{changed}}, "initialId": {{changed}}, "skillActon": "Staged", "preConditions": [1], "summonPerCount": 3 }"""),
                ("JobSkills", $$"""{ "skillId": {{changed}}, "skillMaxLv": 1 }""")]);
        PandoraSystem.AddSkillExtraData(stage.Caster.EntityIndex, (int)SKILL_EXTRA_TYPE.SummonOnceMax, 2, -1, [Skill]);
        PandoraSystem.ChangeSkillRealId(stage.Caster.EntityIndex, Skill, changed);
        stage.Cast(steps: 6);
        Assert.Equal(3 + 2, Summoned(stage).Count);
    }

    [Theory]
    [InlineData(""" "entityType": "MONSTER", "entityId": 901, "swapNum": 30, "swapAreaType": "CIRCLE_SWAP", "radius": 20000 """)]
    [InlineData(""" "entityType": "SummonPoint", "entityId": 907 """)]
    public void ACircleOfTwoMetresHasTheRadiusInTheUnitOfItsField(string frame)
    {
        var stage = Summoning(frame);
        stage.Cast(steps: 6);
        Assert.InRange(Summoned(stage).Max(monster => (monster.GetPosition() - stage.Caster.GetPosition()).magnitude2D), 15_000, 20_000);
    }

    [Fact]
    public void AnUnseenCasterGetsItsOwnCopyOfTheSkill()
    {
        var stage = Summoning($$""" "entityType": "SkillFreeMonster", "entityId": {{DummyId}}, "invisibleSkillId": {{Skill}}, "skillJson": "Caster_Wait" """);
        stage.Cast(steps: 6);
        Assert.Equal("Caster_Wait", Summoned(stage).Single().GetSkill(Skill)!.RealSkillConfig!.skillActon);
        Assert.Equal("Staged", DataManager.GetContainer<SkillsConfig>().GetData(Skill)!.skillActon);
        Assert.Equal(0, DataManager.GetContainer<MonstersConfig>().GetData(DummyId)!.attackSkillID);
    }

    [Fact]
    public void AHitFromTheCursorTellsScriptsTheSkillThatWasAimed()
    {
        const int frostSlot = 3, frost = 20401; // of the sample
        var arena = new Arena(new ArenaSetup { Heroes = ["Lamplighter"] });
        arena.Steps(30);
        var dummy = Punch.Dummy(arena, 0);
        dummy.ForceSetPosition(arena.Hero.GetComboSkill(frostSlot)!.GetInitPos(), true);
        var heard = new List<(int Target, int Skill)>();
        arena.Hero.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnLuaHurtTarget, (_, args) => heard.Add((args[0].Int, args[1].Int)));

        arena.Command(0, new FreeSkillFrame { SkillSlotId = frostSlot, Action = FREE_SKILL_ACTION.Press });
        arena.Steps(60);
        Assert.Equal((dummy.EntityIndex, frost), heard.Distinct().Single());
    }

    [Fact]
    public void TheOldestRegionGivesWayAtTheLimitOfItsKind()
    {
        var stage = Summoning(""" "entityType": "REGION", "entityId": 903, "swapNum": 3 """);
        stage.Cast(steps: 6);
        Assert.Equal([2, 3], stage.All<BattleRegion>().Select(region => region.EntityIndex - stage.Caster.EntityIndex));
    }

    [Fact]
    public void ASummonedDestructibleIsNobodysFriendAndCrumblesWithItsTime()
    {
        var stage = Summoning(""" "entityType": "DESTRUCTIBLE", "entityId": 902, "swapNum": 2, "isDeadByTime": true, "aliveTime": 300 """);
        stage.Cast(steps: 38);
        Assert.Equal([UNIT_CAMP.Neutral, UNIT_CAMP.Neutral], stage.Scene.GetAllDestructible().Select(thing => thing.Camp));
        stage.Arena.Steps(10);
        Assert.Empty(stage.Scene.GetAllDestructible());
    }

    [Fact]
    public void ACreatorSpawnsItsBatchesUpToItsLimitAndThenLeaves()
    {
        var stage = Summoning(""" "entityType": "SummonPoint", "entityId": 902 """);
        stage.Cast(steps: 4);
        var counts = new List<int>();
        for (int i = 0; i < 4; i++)
        {
            counts.Add(Summoned(stage).Count);
            stage.Arena.Steps(10);
        }
        Assert.Equal([0, 2, 3, 3], counts);
        Assert.All(Summoned(stage), monster => Assert.Equal((stage.Caster.EntityIndex, 5000), (monster.MasterId, monster.Lifetime)));
        Assert.Empty(stage.All<BattleUnitCreater>());
    }

    [Fact]
    public void ACreatorEndsWithItsMaster()
    {
        var stage = Summoning(""" "entityType": "SummonPoint", "entityId": 906 """);
        stage.Cast(steps: 20);
        Assert.Equal(2, Summoned(stage).Count);
        stage.Caster.ForceKill();
        stage.Arena.Steps(20);
        Assert.Empty(stage.All<BattleUnitCreater>());
        Assert.DoesNotContain(Summoned(stage), monster => monster.IsAlive());
    }

    [Theory]
    [InlineData("REGION", 904, "RegionConfig param is error! RegionConfig configId: 904")]
    [InlineData("REGION", 905, "Load scene region error:905")]
    [InlineData("SummonPoint", 905, "UnitCreaterConfig 905 not found!")]
    [InlineData("BOX", 901, "The summoned type is not supported:BOX")]
    [InlineData("SummonPoint", 903, "The summoned type is not supported:REGION")]
    [InlineData("SummonPoint", 904, "Summon nonexistent Destructible:905")]
    public void WhatCannotBeMadeCostsOneLineAndLeavesNothing(string type, int id, string line)
    {
        var stage = Summoning($$""" "entityType": "{{type}}", "entityId": {{id}} """);
        int entities = stage.All<BattleEntity>().Count;
        stage.Cast(steps: 40);
        Assert.Equal([line], stage.Arena.Errors);
        Assert.Equal(entities, stage.All<BattleEntity>().Count);
    }
}
