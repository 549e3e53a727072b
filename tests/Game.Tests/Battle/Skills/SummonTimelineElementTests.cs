using static Frameward.Game.Tests.Support.SkillFixture;

namespace Frameward.Game.Tests.Battle.Skills;

public class SummonTimelineElementTests
{
    private const int SummonedMonsterId = 9003;

    private static readonly (string, string)[] ConfigRows =
    [
        ("Monsters", $$"""{ "id": {{SummonedMonsterId}}, "type": 6, "camp": 1, {{MonsterFields}} }"""),
        ("Summons", $$"""
            { "id": 901, "relatedId": {{SummonedMonsterId}}, "lvSource": 2, "iniLv": 7, "ownerAttrRates": [{ "mainType": 2, "subType": 0, "rate": 250 }] }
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

    private static SkillFixture CreateSummonBattle(string frame) =>
        new($$"""{ "type": "Summon", "endFrame": 5, "data": { "2": { {{frame}} } } }""", ConfigRows);

    private static List<BattleMonster> GetSummonedMonsters(SkillFixture fixture) => fixture.Scene.GetAllMonster().FindAll(monster => monster.HasMaster());

    [Fact]
    public void SummonedMonsterIsAlliedAndExpires()
    {
        var fixture = CreateSummonBattle(
            """ "entityType": "MONSTER", "entityId": 901, "offset": [2, 0, 1], "isDeadByTime": true, "aliveTime": 500, "buffList": [1002] """);
        var (summonEvents, deathEvents) = (RecordEvents(fixture.Caster, BATTLE_UNIT_EVENT.OnSummonMonster),
            RecordEvents(fixture.Caster, BATTLE_UNIT_EVENT.OnSummonMonsterDead));
        fixture.CastSkill(steps: 6);
        var helper = Assert.Single(GetSummonedMonsters(fixture));
        Assert.Equal((UNIT_CAMP.Hero, 7, 25_000, new FVector3(12f, 0, 1)), (helper.Camp, helper.GetLevel(), helper.Attr.HP, helper.GetPosition()));
        Assert.True(helper.BuffController.IsExitIdBuff(1002));
        Assert.Equal([helper.EntityIndex, SkillId, SummonedMonsterId, SkillId], summonEvents.Single().Select(arg => arg.Int));
        helper.Attr.OverlayFix(BATTLE_ATTR_TYPE.HighAttr, (int)BATTLE_HIGH_ATTR.MaxHp, 5000);
        Assert.Equal(30_000, helper.Attr.HP);

        fixture.Arena.RunSteps(80);
        Assert.Empty(GetSummonedMonsters(fixture));
        Assert.Equal(SkillId, deathEvents.Single()[0].Int);
    }

    [Theory]
    [InlineData(""" "ownerAttrRates": [{ "mainType": 2, "subType": 0, "rate": 250 }] """, 25_000)]
    [InlineData(""" "monsterUnitAttrId": 9001 """, 4000)]
    public void BuffsOfSummonedMonsterChangeItsFinalAttributes(string attributes, int maxHp)
    {
        const int buffId = 9101;
        var fixture = new SkillFixture("""{ "type": "Summon", "endFrame": 5, "data": { "2": { "entityType": "MONSTER", "entityId": 911 } } }""",
            ("Monsters", $$"""{ "id": {{SummonedMonsterId}}, "type": 6, "camp": 1, "bornBuffs": [{{buffId}}], {{MonsterFields}} }"""),
            ("Summons", $$"""{ "id": 911, "relatedId": {{SummonedMonsterId}}, {{attributes}} }"""),
            ("MonsterUnitAttrs", """{ "id": 9001, "level": 1, "unitAttrId": 9002 }"""),
            ("UnitAttrs", """{ "id": 9002, "maxHp": 4000 }"""),
            ("Buffs", $$"""{ "id": {{buffId}}, "prob": 1000, "buffType": 3, "duration": 640, "attrPropertys": [{ "mainType": 2, "subType": 0, "value": 0.5, "numType": 1 }] }"""));
        fixture.CastSkill(steps: 6);
        var helper = Assert.Single(GetSummonedMonsters(fixture));
        Assert.Equal(maxHp * 3 / 2, helper.Attr.HP);
        fixture.Arena.RunSteps(30);
        Assert.Equal((maxHp, maxHp), (helper.Attr.HP, helper.Attr.GetMaxHp()));
    }

    [Theory]
    [InlineData(""" "offsetType": "ScenePos", "offset": [3, 0, 2] """, 3f, 2f, 10f)]
    [InlineData(""" "offsetType": "LocatePos", "offsetSubType": 6, "offset": [1, 0, 0] """, 21f, -3f, 10f)]
    [InlineData(""" "offsetType": "TargetPos", "offset": [1, 0, 0] """, 10f, 0f, 10f)] // no target
    [InlineData(""" "offset": [22, 0, 0] """, 10f, 0f, 10f)]
    [InlineData(""" "offset": [22, 0, 0], "isOutSceneMoveActor": true """, 29.95f, 0f, 7.95f)]
    public void SummonPositionDependsOnOffsetAndRoom(string place, float x, float z, float casterX)
    {
        var fixture = CreateSummonBattle($$""" "entityType": "MONSTER", "entityId": 901, "isCustomTagPos": true, "customTag": "Nest", {{place}} """);
        fixture.CreateDummy(20, -3);
        fixture.CastSkill(steps: 6);
        fixture.Caster.GetTagPos("nest", out var tagPosition);
        var expected = new FVector3(x, 0, z);
        Assert.Equal((expected, expected, new FInt(casterX).i),
            (GetSummonedMonsters(fixture).Single().GetPosition(), tagPosition, fixture.Caster.GetPosition().x));
    }

    [Fact]
    public void SummonDoesNotAppearBehindWall()
    {
        var fixture = CreateSummonBattle(""" "entityType": "MONSTER", "entityId": 901, "offset": [5, 0, 0] """);
        fixture.Scene.BlockData.SetBlock(new FVector3(12.25f, 0, 0), 1, 21, true);
        fixture.CastSkill(steps: 6);
        Assert.InRange(GetSummonedMonsters(fixture).Single().GetPosition().vector3.X, 11, 12);
    }

    [Theory]
    [InlineData(""" "entityId": 901, "swapNum": 3 """, 3)]
    [InlineData(""" "entityId": 901, "swapNum": 9 """, 4)] // limited by the skill
    [InlineData(""" "swapNum": 9, "isMultiMode": true, "multiValueList": [{ "Item1": 901, "Item2": 5 }] """, 2)]
    [InlineData(""" "entityId": 901, "isMultiMode": true """, 0)]
    public void SummonCountComesFromTimelineOrSkill(string count, int expected)
    {
        var fixture = CreateSummonBattle($$""" "entityType": "MONSTER", "swapAreaType": "RECT_SWAP", "rect": [4, 2], {{count}} """);
        fixture.CastSkill(steps: 6);
        var places = GetSummonedMonsters(fixture).ConvertAll(monster => monster.GetPosition());
        Assert.Equal(expected, places.Distinct().Count());
        Assert.All(places, place => Assert.True(Math.Abs(place.x - 100_000) <= 20_000 && Math.Abs(place.z) <= 10_000));
    }

    [Fact]
    public void SummonCountBonusAppliesToReplacementSkill()
    {
        const int replacementSkillId = SkillId + 10;
        var fixture = new SkillFixture(
            """{ "type": "Summon", "endFrame": 5, "data": { "2": { "entityType": "MONSTER", "isMultiMode": true, "multiValueList": [{ "Item1": 901, "Item2": 5 }] } } }""",
            [.. ConfigRows, ("Skills",
                $$"""{ "id": {{replacementSkillId}}, "initialId": {{replacementSkillId}}, "skillActon": "Staged", "preConditions": [1], "summonPerCount": 3 }"""),
                ("JobSkills", $$"""{ "skillId": {{replacementSkillId}}, "skillMaxLv": 1 }""")]);
        PandoraSystem.AddSkillExtraData(fixture.Caster.EntityIndex, (int)SKILL_EXTRA_TYPE.SummonOnceMax, 2, -1, [SkillId]);
        PandoraSystem.ChangeSkillRealId(fixture.Caster.EntityIndex, SkillId, replacementSkillId);
        fixture.CastSkill(steps: 6);
        Assert.Equal(3 + 2, GetSummonedMonsters(fixture).Count);
    }

    [Theory]
    [InlineData(""" "entityType": "MONSTER", "entityId": 901, "swapNum": 30, "swapAreaType": "CIRCLE_SWAP", "radius": 20000 """)]
    [InlineData(""" "entityType": "SummonPoint", "entityId": 907 """)]
    public void CircularSummonAreaHasConfiguredRadius(string frame)
    {
        var fixture = CreateSummonBattle(frame);
        fixture.CastSkill(steps: 6);
        Assert.InRange(GetSummonedMonsters(fixture).Max(monster => (monster.GetPosition() - fixture.Caster.GetPosition()).magnitude2D), 15_000, 20_000);
    }

    [Fact]
    public void SummonOfAirborneCasterStandsOnGround()
    {
        var fixture = CreateSummonBattle(""" "entityType": "MONSTER", "entityId": 901 """);
        fixture.Caster.ForceSetPosition(fixture.Caster.GetPosition() + new FVector3(0f, 3, 0), true);
        fixture.CastSkill(steps: 40);
        Assert.Equal(0, GetSummonedMonsters(fixture).Single().GetPosition().y);
    }

    [Fact]
    public void ProxyCasterDoesNotModifyConfigTables()
    {
        var fixture = CreateSummonBattle(
            $$""" "entityType": "SkillFreeMonster", "entityId": {{DummyId}}, "invisibleSkillId": {{SkillId}}, "skillJson": "Caster_Wait" """);
        fixture.CastSkill(steps: 6);
        Assert.Equal("Caster_Wait", GetSummonedMonsters(fixture).Single().GetSkill(SkillId)!.RealSkillConfig!.skillActon);
        Assert.Equal("Staged", DataManager.GetContainer<SkillsConfig>().GetData(SkillId)!.skillActon);
        Assert.Equal(0, DataManager.GetContainer<MonstersConfig>().GetData(DummyId)!.attackSkillID);
    }

    [Fact]
    public void HitByProxyCasterIsCreditedToSummoningSkill()
    {
        const int frostSlotId = 3, frostSkillId = 20401; // from the sample content
        var arena = new Arena(new ArenaSetup { Heroes = ["Lamplighter"] });
        arena.RunSteps(30);
        var dummy = TestHit.CreateDummy(arena, 0);
        dummy.ForceSetPosition(arena.Hero.GetComboSkill(frostSlotId)!.GetInitPos(), true);
        var heard = new List<(int Target, int Skill)>();
        arena.Hero.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnLuaHurtTarget, (_, args) => heard.Add((args[0].Int, args[1].Int)));

        arena.SendCommand(0, new FreeSkillFrame { SkillSlotId = frostSlotId, Action = FREE_SKILL_ACTION.Press });
        arena.RunSteps(60);
        Assert.Equal((dummy.EntityIndex, frostSkillId), heard.Distinct().Single());
    }

    [Fact]
    public void OldestRegionIsRemovedAtLimit()
    {
        var fixture = CreateSummonBattle(""" "entityType": "REGION", "entityId": 903, "swapNum": 3 """);
        fixture.CastSkill(steps: 6);
        Assert.Equal([2, 3], fixture.GetEntities<BattleRegion>().Select(region => region.EntityIndex - fixture.Caster.EntityIndex));
    }

    [Fact]
    public void SummonedDestructibleIsNeutralAndExpires()
    {
        var fixture = CreateSummonBattle(""" "entityType": "DESTRUCTIBLE", "entityId": 902, "swapNum": 2, "isDeadByTime": true, "aliveTime": 300 """);
        fixture.CastSkill(steps: 38);
        Assert.Equal([UNIT_CAMP.Neutral, UNIT_CAMP.Neutral], fixture.Scene.GetAllDestructible().Select(thing => thing.Camp));
        fixture.Arena.RunSteps(10);
        Assert.Empty(fixture.Scene.GetAllDestructible());
    }

    [Fact]
    public void UnitSpawnerIsRemovedAfterLastWave()
    {
        var fixture = CreateSummonBattle(""" "entityType": "SummonPoint", "entityId": 902 """);
        fixture.CastSkill(steps: 4);
        var counts = new List<int>();
        for (int i = 0; i < 4; i++)
        {
            counts.Add(GetSummonedMonsters(fixture).Count);
            fixture.Arena.RunSteps(10);
        }
        Assert.Equal([0, 2, 3, 3], counts);
        Assert.All(GetSummonedMonsters(fixture), monster => Assert.Equal((fixture.Caster.EntityIndex, 5000), (monster.MasterId, monster.Lifetime)));
        Assert.Empty(fixture.GetEntities<BattleUnitCreater>());
    }

    [Theory]
    [InlineData("true", 0)]
    [InlineData("false", 1)]
    public void SummonElementDefinesWhetherUnitSpawnerIsRemovedWhenOwnerDies(string isDeadWhenActorDead, int remaining)
    {
        var fixture = CreateSummonBattle($$""" "entityType": "SummonPoint", "entityId": 906, "isDeadWhenActorDead": {{isDeadWhenActorDead}} """);
        fixture.CastSkill(steps: 20);
        var monsters = GetSummonedMonsters(fixture);
        Assert.Equal(2, monsters.Count);
        fixture.Caster.ForceKill();
        fixture.Arena.RunSteps(20);
        Assert.Equal(remaining, fixture.GetEntities<BattleUnitCreater>().Count);
        Assert.DoesNotContain(monsters, monster => monster.IsAlive());
    }

    [Theory]
    [InlineData("REGION", 904, "RegionConfig param is error! RegionConfig configId: 904")]
    [InlineData("REGION", 905, "Load scene region error:905")]
    [InlineData("SummonPoint", 905, "UnitCreaterConfig 905 not found!")]
    [InlineData("BOX", 901, "The summoned type is not supported:BOX")]
    [InlineData("SummonPoint", 903, "The summoned type is not supported:REGION")]
    [InlineData("SummonPoint", 904, "Summon nonexistent Destructible:905")]
    public void InvalidSummonLogsOneErrorAndCreatesNothing(string type, int id, string expectedError)
    {
        var fixture = CreateSummonBattle($$""" "entityType": "{{type}}", "entityId": {{id}} """);
        int entities = fixture.GetEntities<BattleEntity>().Count;
        fixture.CastSkill(steps: 40);
        Assert.Equal([expectedError], fixture.Arena.Errors);
        Assert.Equal(entities, fixture.GetEntities<BattleEntity>().Count);
    }
}
