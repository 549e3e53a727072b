/*
 * Steps a simulated battle to check damage over time, the rage meter, the chaos gauge, marks and
 * runes against exact step counts. Each test builds its own BuffFixture, sets attributes and
 * shared config, acts on one control and advances time with RunSteps. A step lasts 32 ms, so a
 * configured time of 1000 ms is reached in step 32. The helpers at the end prepare a unit that
 * already suffers an effect, or a hero whose meter is full but whose rage has not begun.
 */
using static Frameward.Game.Tests.Battle.Buffs.BuffFixture;

namespace Frameward.Game.Tests.Battle.Buffs;

public class StatusEffectTests
{
    private const int WispMonsterId = 1201;

    [Theory]
    [InlineData(50, false, 20)]
    [InlineData(50, true, 30)]
    [InlineData(-20, false, 44)]
    [InlineData(200, false, 0)]
    public void BleedingDamageDependsOnResistanceAndMovement(int defence, bool isRunning, int damagePerHeartbeat)
    {
        // Resistance 50 leaves 20 per heartbeat, and movement multiplies that by 1.5 to 30. A
        // negative resistance raises the damage, while 200 stops at 0 instead of healing the
        // owner.
        var fixture = CreateFixtureWithDamageOverTime(BATTLE_ABNORMAL_ATTR.BleedingDamRate, defence);
        if (isRunning)
            fixture.Owner.Move(new FFactor(0), true, false);
        // 31 steps are 992 ms, just short of the 1000 ms interval, so the first heartbeat falls in
        // step 32.
        fixture.RunSteps(31);
        Assert.Equal(0, fixture.LostHp);
        fixture.RunSteps();
        Assert.Equal(damagePerHeartbeat, fixture.LostHp);
        fixture.RunSteps(200);
        Assert.Empty(fixture.Owner.AbnormalControl.EffList);
    }

    [Theory]
    [InlineData(3, 1)]
    [InlineData(19, 3)]
    public void ElectricityDamageOnHitHasCooldown(int stepsBetween, int discharges)
    {
        // With 3 steps between them, all four hits fall within 288 ms, and the cooldown of 500 ms
        // lets one discharge through. With 19 steps they are 608 ms apart, but the effect is used
        // up after three discharges. Each deals 200 / 3 = 66, rounded down.
        var fixture = CreateFixtureWithDamageOverTime(BATTLE_ABNORMAL_ATTR.ElectricityDamRate, 0);
        for (int i = 0; i < 4; i++)
        {
            fixture.Owner.AbnormalControl.ActorBeHit(fixture.Arena.Hero);
            fixture.RunSteps(stepsBetween);
        }
        Assert.Equal(discharges * 66, fixture.LostHp);
    }

    [Fact]
    public void InvalidDamageIntervalIsLoggedOnce()
    {
        var fixture = CreateFixtureWithDamageOverTime(BATTLE_ABNORMAL_ATTR.BleedingDamRate, 0, interval: 0);
        // The effect is added a second time to show that the error is not logged again for it.
        fixture.Owner.AbnormalControl.AddAbnormal(fixture.Caster, 1000, DAMAGE_TYPE.Physics);
        fixture.RunSteps(40);
        Assert.Equal((0, 1), (fixture.LostHp, fixture.Arena.Errors.Count));
    }

    [Fact]
    public void RageStartsWhenMeterIsFullAndCooldownEnds()
    {
        var fixture = new BuffFixture();
        var hero = fixture.Arena.Hero;
        var rage = hero.AngryControl;
        // Without an entry here, the level type would decide whether the hero can rage, as a later
        // test shows.
        hero.PlayerData!.heartSourceBattleInfo = [new()];
        SetAttributes(hero, BATTLE_ATTR_TYPE.Angry, (BATTLE_ANGRY_ATTR.AngryMaxPointInt, 100), (BATTLE_ANGRY_ATTR.AngryRecoverInt, 600));
        SetAttributes(hero, BATTLE_ATTR_TYPE.Angry, (BATTLE_ANGRY_ATTR.AngryTimeInt, 5000), (BATTLE_ANGRY_ATTR.AngryCoolDownInt, 9600));
        // Points are configured per job under the initial id of a skill, so the entry is looked up
        // through initialId.
        int initialId = DataManager.GetContainer<SkillsConfig>().GetData(SlashSkillId)!.initialId;
        DataManager.GetContainer<JobSkillsConfig>().getData(hero.UnitData.JobId, initialId)!.skillAngryPoint = 45;
        var receivedEvents = RecordEvents(hero, BATTLE_UNIT_EVENT.OnLuaStartAngrying, BATTLE_UNIT_EVENT.OnLuaEndAngrying);

        fixture.RunSteps(33);
        // The four calls carry two different cast ids, so 45 points count twice. Those 90 and the
        // 10 recovered during the 33 steps make 100, which does not start rage yet.
        foreach (int cast in new[] { 1, 1, 2, 1 })
            rage.SkillRecoverAngry(SlashSkillId, cast);
        Assert.Equal((100, AngryControl.AngryState.RECOVER), (rage.CurAngry.integer, rage.state));
        rage.SkillRecoverAngry(SlashSkillId, 3);
        // Rage begins in the first step and lasts 5000 ms, or 157 steps after rounding up. It is
        // still active after 1 + 156 steps, and the next one ends it.
        fixture.RunSteps(1 + 156);
        Assert.True(hero.IsAngrying());
        fixture.RunSteps();
        Assert.Equal((false, 0), (hero.IsAngrying(), rage.CurAngry.integer));

        // The meter is full again, but the cooldown of 9600 ms, or 300 steps, counts from the
        // start of the rage. 158 steps have passed since cast 3, so 142 more reach step 300, and
        // rage returns in step 301.
        rage.ChangeCurAngry(1001, true);
        fixture.RunSteps(300 - 157 - 1);
        Assert.False(hero.IsAngrying());
        fixture.RunSteps();
        Assert.Equal(["OnLuaStartAngrying", "OnLuaEndAngrying", "OnLuaStartAngrying"], receivedEvents);
    }

    [Fact]
    public void RageBonusesAffectSpeedAndHpAtOnce()
    {
        var fixture = CreateFixtureWithFullRageMeter();
        var hero = fixture.Arena.Hero;
        hero.Attr.OverlayAngryProp((int)BATTLE_ATTR_TYPE.HighAttr, (int)BATTLE_HIGH_ATTR.MaxHp, ATTR_OVERLAY_TYPE.AngryRateAdd, FFactor.one);
        hero.Attr.OverlayAngryProp((int)BATTLE_ATTR_TYPE.Extra, (int)BATTLE_EXTRA_ATTR.MoveSpeedRate, ATTR_OVERLAY_TYPE.AngryFixNumAdd, FFactor.half);
        // Half HP tells scaling in proportion to the new maximum apart from a complete refill.
        hero.Attr.SetHp(hero.Attr.GetMaxHp() / 2);
        int hp = hero.Attr.HP;
        DataManager.GetContainer<MonstersConfig>().GetData(WispMonsterId)!.type = (int)MONSTER_TYPE.Summon;
        var wisp = fixture.Arena.CreateMonster(WispMonsterId, 8);
        wisp.SetMasterId(hero.EntityIndex, ENTITY_TYPE.Hero);
        wisp.Attr.OverlayAngryProp((int)BATTLE_ATTR_TYPE.HighAttr, (int)BATTLE_HIGH_ATTR.MaxHp, ATTR_OVERLAY_TYPE.AngryRateAdd, FFactor.one);
        int wispHp = wisp.Attr.HP;
        hero.Move(new FFactor(90_000), true, false);
        fixture.RunSteps(2);
        Assert.True(hero.IsAngrying());
        Assert.InRange(hero.Attr.HP, hp * 2 - 2, hp * 2 + 2);
        Assert.Equal(wispHp * 2, wisp.Attr.HP); // summoned monsters share the rage of their hero
        int speed = GetDistancePerStep();
        hero.AngryControl.EmptyMeter();
        Assert.InRange(hero.Attr.HP, hp - 2, hp + 2);
        Assert.Equal(wispHp, wisp.Attr.HP);
        // Losing a bonus of one half leaves about two thirds of the raging speed, which is below
        // the limit of three quarters. The lower bound of 1 shows that the hero still moves.
        Assert.InRange(GetDistancePerStep(), 1, speed * 3 / 4);

        int GetDistancePerStep()
        {
            int x = hero.GetPosition().x;
            fixture.RunSteps();
            return hero.GetPosition().x - x;
        }
    }

    [Fact]
    public void LosingRagePointsPreventsWaitingRage()
    {
        // STARTCAST lasts until a step runs, so points taken away before that can still cancel the
        // rage. 1020 - 10 keeps the state, and another 500 drops it back to RECOVER.
        var fixture = CreateFixtureWithFullRageMeter();
        var rage = fixture.Arena.Hero.AngryControl;
        rage.ChangeCurAngry(10, false);
        Assert.Equal(AngryControl.AngryState.STARTCAST, rage.state); // still above the maximum
        rage.ChangeCurAngry(500, false);
        fixture.RunSteps(2);
        Assert.Equal((AngryControl.AngryState.RECOVER, false), (rage.state, fixture.Arena.Hero.IsAngrying()));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void RageEndsEvenIfScriptAddsAndRemovesPoints(bool isMeterEmptied)
    {
        var fixture = CreateFixtureWithFullRageMeter();
        var hero = fixture.Arena.Hero;
        SetAttributes(hero, BATTLE_ATTR_TYPE.Angry, (BATTLE_ANGRY_ATTR.AngryCoolDownInt, 0));
        fixture.RunSteps();
        Assert.True(hero.IsAngrying());
        hero.AngryControl.ChangeCurAngry(1020, true);
        if (isMeterEmptied)
            hero.AngryControl.EmptyMeter();
        else
            hero.AngryControl.ChangeCurAngry(2000, false);
        // EmptyMeter ends the running rage immediately, whereas taking away more points than were
        // added leaves it to end in a later step.
        Assert.Equal(!isMeterEmptied, hero.IsAngrying());
        Assert.True(fixture.Arena.RunStepsUntil(() => !hero.IsAngrying()));
    }

    [Theory]
    [InlineData(BATTLE_LEVEL_TYPE.Mainline, false, 0)]
    [InlineData(BATTLE_LEVEL_TYPE.INSTANCE_85, true, 40)]
    public void HeroWithoutHeartSourceEntersRageOnlyInSomeLevelTypes(BATTLE_LEVEL_TYPE type, bool isInRage, int boost)
    {
        // No points are added here: in INSTANCE_85 the hero enters rage by himself within 6400 ms.
        // The boost of 40 comes from the commFoundation2s entry, whose level type matches in that
        // case only.
        var fixture = new BuffFixture();
        var hero = fixture.Arena.Hero;
        hero.PlayerData!.heartSourceBattleInfo = [];
        BattleMain.Instance.GetLevelConfig()!.levelType = (int)type;
        Global.commFoundation2s = [new() { minType = 2, subType = PhyAtk, type = 2, velue = 40, levelType = (int)BATTLE_LEVEL_TYPE.INSTANCE_85 }];
        int previousAttack = hero.Attr.GetFixValue(2, PhyAtk).integer;
        fixture.RunSteps(200);
        Assert.Equal((isInRage, previousAttack + boost), (hero.IsAngrying(), hero.Attr.GetFixValue(2, PhyAtk).integer));
    }

    [Fact]
    public void FullChaosGaugeStartsChaosThenCooldown()
    {
        var fixture = new BuffFixture();
        var chaosControl = fixture.Owner.ChaosControl!;
        SetAttributes(fixture.Arena.Hero, BATTLE_ATTR_TYPE.Element, (BATTLE_ELEMENT_ATTR.DisorderRate, 1));
        SetAttributes(fixture.Owner, BATTLE_ATTR_TYPE.Element, (BATTLE_ELEMENT_ATTR.DisorderInt, 100), (BATTLE_ELEMENT_ATTR.DisorderTime, 320));
        SetAttributes(fixture.Owner, BATTLE_ATTR_TYPE.Element, (BATTLE_ELEMENT_ATTR.DisorderCDTime, 1280));
        chaosControl.Init();
        fixture.RunSteps(32);
        // Two hits with the same id 1 count once, hence 55. Id 2 raises the sum to 110, which
        // exceeds the 100 needed.
        chaosControl.Hit(1, 55);
        chaosControl.Hit(1, 55);
        Assert.Equal(55, chaosControl.CurChaos);
        chaosControl.Hit(2, 55);

        // The query is lazy and each element runs a step, so it must be enumerated exactly once.
        // CountBy does that below, and CurChaos is checked afterwards. The 320 ms of chaos give
        // its 10 steps.
        var states = Enumerable.Range(0, 33).Select(_ =>
        {
            fixture.RunSteps();
            return chaosControl.CurState;
        });
        Assert.Equal(["Chaos 10", "Cd 21", "Prepare 2"], states.CountBy(state => state).Select(run => $"{run.Key} {run.Value}").ToList());
        Assert.Equal(0, chaosControl.CurChaos);
    }

    [Fact]
    public void MarksAreCountedPerCaster()
    {
        // The third mark of caster 1 is refused because its cooldown has not passed since the
        // previous one, while caster 2 has no earlier mark and succeeds. Deleting 5 marks of
        // caster 3, who has one, must not touch the others: 2 + 1 = 3.
        var marks = new BuffFixture().Owner.MarkControl;
        foreach (var (caster, cooldown) in new[] { (1, 0), (1, 0), (1, 1000), (2, 1000), (3, 0) })
            marks.AddMark(7, caster, cooldown);
        marks.DelMarkByIdAndCasterId(7, 3, 5);
        Assert.Equal((3, 2), (marks.GetMarkNumById(7), marks.GetMarkNumByIdAndCasterId(7, 1)));
    }

    [Fact]
    public void MarksAreClearedWhenBuffEnds()
    {
        var fixture = new BuffFixture("{ duration: 10 }");
        var marks = fixture.Owner.MarkControl;
        marks.AddMark(7, 1, 0);
        marks.AddMark(7, 2, 0);
        marks.AddMarkClearByBuff(7, 1);
        // The buff lasts less than a step and clears the marks of both casters when it ends.
        // AddMarkClearByBuff counts for one buff, so the mark added in the second round survives.
        foreach (int remaining in new[] { 0, 1 })
        {
            marks.AddMark(7, 1, 0);
            fixture.AddBuff(1);
            fixture.RunSteps();
            Assert.Equal(remaining, marks.GetMarkNumById(7));
        }
    }

    [Theory]
    [InlineData(9, 1)]
    [InlineData(3, 1)]
    [InlineData(1, 1)]
    [InlineData(4, 0)]
    public void HighestAffordableRuneCostIsPaid(int added, int remaining)
    {
        const int fireRune = (int)RUNE_TYPE.AttrFire, iceRune = (int)RUNE_TYPE.AttrIce;
        // Three runes pay 2 and leave 1, four pay 4 and leave 0, and a single one pays nothing.
        // Nine are cut down by runeMaxNum before the cost is paid.
        var runes = new BuffFixture().Owner.RuneControl;
        (Global.runeMaxNum, Global.runeLifeTimes) = (6, [0, 0, 3000, 9000]);
        runes.TryCreateRune(iceRune, 1);
        runes.TryCreateRune(fireRune, added);
        runes.ExpendRuneByExpendId(1, 0, 0);
        Assert.Equal((remaining, 1), (runes.GetRuneCountByType(fireRune), runes.GetRuneCountByType(iceRune)));
    }

    [Fact]
    public void UnusedRunesExpire()
    {
        const int iceRune = (int)RUNE_TYPE.AttrIce;
        var fixture = new BuffFixture();
        var runes = fixture.Owner.RuneControl;
        (Global.runeMaxNum, Global.runeLifeTimes) = (6, [0, 0, 3000, 9000]);
        runes.TryCreateRune((int)RUNE_TYPE.AttrDark, 1);
        Assert.Single(fixture.Arena.Errors);

        runes.TryCreateRune(iceRune, 1);
        // 93 steps are 2976 ms, and step 94 passes the 3000 ms that runeLifeTimes holds for ice.
        fixture.RunSteps(93);
        Assert.Equal(1, runes.GetRuneCountByType(iceRune));
        fixture.RunSteps();
        Assert.Equal(0, runes.GetRuneCountByType(iceRune));
    }

    /// <summary>Creates a fixture whose owner takes a total of 200 damage over time, before resistance.</summary>
    private static BuffFixture CreateFixtureWithDamageOverTime(BATTLE_ABNORMAL_ATTR rate, int defence, int interval = 1000)
    {
        var fixture = new BuffFixture();
        (Global.AbnormalBleedings, Global.AbnormalElectricitys) = ([5, 5100, 150], [3, 9000]);
        (Global.AbnormalInterval, Global.AbnormalBeHitCD) = (interval, 500);
        // In the enum, the value after a rate is the resistance against it, hence rate + 1.
        DataManager.GetContainer<AttributeListingsConfig>().GetData((int)BATTLE_ATTR_TYPE.Abnormal, (int)rate + 1)!.isNegative = true;
        fixture.Caster.Attr.OverlayFix(BATTLE_ATTR_TYPE.Abnormal, (int)rate, new FFactor(200));
        fixture.Owner.Attr.OverlayFix(BATTLE_ATTR_TYPE.Abnormal, (int)rate + 1, defence);
        fixture.Owner.AbnormalControl.AddAbnormal(fixture.Caster, 1000, DAMAGE_TYPE.Physics);
        return fixture;
    }

    /// <summary>
    /// Returns before a step has run with the full meter, so rage is still waiting. Callers can
    /// change attributes or points first and then start the rage with RunSteps.
    /// </summary>
    private static BuffFixture CreateFixtureWithFullRageMeter()
    {
        var fixture = new BuffFixture();
        var hero = fixture.Arena.Hero;
        hero.PlayerData!.heartSourceBattleInfo = [new()];
        SetAttributes(hero, BATTLE_ATTR_TYPE.Angry, (BATTLE_ANGRY_ATTR.AngryMaxPointInt, 100), (BATTLE_ANGRY_ATTR.AngryTimeInt, 5000));
        hero.SetMaxHpChangeEnable(true); // SetAttributes switches this off
        fixture.RunSteps(33);
        hero.AngryControl.ChangeCurAngry(1020, true);
        return fixture;
    }

    private static void SetAttributes(BattleActor actor, BATTLE_ATTR_TYPE main, params (Enum Sub, int Value)[] values)
    {
        foreach (var (sub, value) in values)
        {
            // Clearing first makes the attribute equal to the given value instead of adding to
            // what is there.
            actor.UnitData.Attr!.ClearAttr((int)main, Convert.ToInt32(sub));
            actor.UnitData.Attr.OverlayFix(main, Convert.ToInt32(sub), value);
        }
    }
}
