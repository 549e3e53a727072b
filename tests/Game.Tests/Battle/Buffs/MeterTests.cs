/*
 * Checks the meters a unit carries: bleeding and electricity, rage, chaos, marks and runes. A test
 * creates a BuffYard, then overwrites static Global settings, config entries or attributes, and
 * advances time with Steps to compare values just before and just after a limit. Wounded prepares
 * the bleeding and electricity tests, and Set gives attributes exact values. Expected step counts
 * rest on 32 ms a step, with a limit taking effect on the first step that reaches it.
 */
using static Frameward.Game.Tests.Battle.Buffs.BuffYard;

namespace Frameward.Game.Tests.Battle.Buffs;

public class MeterTests
{
    /// <summary>
    /// A hit of 1000 at a rate of a fifth makes 200 damage, or 40 for each of five beats. Defence
    /// 50 halves that to 20, and moving raises it by half to 30. Negative defence goes above 40,
    /// and a defence of 200 stops at 0 instead of healing.
    /// </summary>
    [Theory]
    [InlineData(50, false, 20)]
    [InlineData(50, true, 30)]
    [InlineData(-20, false, 44)]
    [InlineData(200, false, 0)]
    public void AHitLeavesBleedingThatDefenceLessensAndMovingWorsens(int defence, bool runs, int aBeat)
    {
        var yard = Wounded(BATTLE_ABNORMAL_ATTR.BleedingDamRate, defence);
        if (runs)
            yard.Owner.Move(new FFactor(0), true, false);
        // 31 steps are 992 ms, just short of the 1000 ms interval, and the next step brings the
        // first beat.
        yard.Steps(31);
        Assert.Equal(0, yard.Lost);
        yard.Steps();
        Assert.Equal(aBeat, yard.Lost);
        yard.Steps(200);
        Assert.Empty(yard.Owner.AbnormalControl.EffList);
    }

    /// <summary>
    /// The 200 damage is split into three discharges of 66. Hits 3 steps (96 ms) apart all fall
    /// within the 500 ms rest after the first. At 19 steps (608 ms) each hit could discharge, but
    /// the fourth finds nothing left.
    /// </summary>
    [Theory]
    [InlineData(3, 1)]
    [InlineData(19, 3)]
    public void ElectricityDischargesOnlyAtHitsAndRestsBetween(int stepsBetween, int discharges)
    {
        var yard = Wounded(BATTLE_ABNORMAL_ATTR.ElectricityDamRate, 0);
        for (int i = 0; i < 4; i++)
        {
            yard.Owner.AbnormalControl.ActorBeHit(yard.Arena.Hero);
            yard.Steps(stepsBetween);
        }
        Assert.Equal(discharges * 66, yard.Lost);
    }

    [Fact]
    public void AnIntervalOfNothingIsReportedOnceAndGivesNoBeats()
    {
        var yard = Wounded(BATTLE_ABNORMAL_ATTR.BleedingDamRate, 0, interval: 0);
        // Adds a second effect to the one from Wounded, so that a report for each effect would be
        // noticed.
        yard.Owner.AbnormalControl.AddAbnormal(yard.Caster, 1000, DAMAGE_TYPE.Physics);
        yard.Steps(40);
        Assert.Equal((0, 1), (yard.Lost, yard.Arena.Errors.Count));
    }

    [Fact]
    public void RageFillsByTimeAndCastsAndWaitsForItsCooldown()
    {
        var yard = new BuffYard();
        var hero = yard.Arena.Hero;
        var rage = hero.AngryControl;
        hero.PlayerData!.heartSourceBattleInfo = [new()];
        Set(hero, BATTLE_ATTR_TYPE.Angry, (BATTLE_ANGRY_ATTR.AngryMaxPointInt, 100), (BATTLE_ANGRY_ATTR.AngryRecoverInt, 600));
        Set(hero, BATTLE_ATTR_TYPE.Angry, (BATTLE_ANGRY_ATTR.AngryTimeInt, 5000), (BATTLE_ANGRY_ATTR.AngryCoolDownInt, 9600));
        int initialId = DataManager.GetContainer<SkillsConfig>().GetData(Slash)!.initialId;
        DataManager.GetContainer<JobSkillsConfig>().getData(hero.UnitData.JobId, initialId)!.skillAngryPoint = 45;
        var heard = Listen(hero, BATTLE_UNIT_EVENT.OnLuaStartAngrying, BATTLE_UNIT_EVENT.OnLuaEndAngrying);

        yard.Steps(33);
        foreach (int cast in new[] { 1, 1, 2, 1 })
            rage.SkillRecoverAngry(Slash, cast);
        // A full gauge doesn't start the rage by itself; that takes the next step.
        Assert.Equal((100, AngryControl.AngryState.RECOVER), (rage.CurAngry.integer, rage.state));
        rage.SkillRecoverAngry(Slash, 3);
        // One step starts the rage, and 156 more make 4992 of its 5000 ms. The step after that
        // ends it and empties the gauge.
        yard.Steps(1 + 156);
        Assert.True(hero.IsAngrying());
        yard.Steps();
        Assert.Equal((false, 0), (hero.IsAngrying(), rage.CurAngry.integer));

        rage.ChangeCurAngry(1001, true);
        // The cooldown of 9600 ms is 300 steps and runs from the start of the rage, not from its
        // end. Even an overfull gauge has to wait for it.
        yard.Steps(300 - 157 - 1);
        Assert.False(hero.IsAngrying());
        yard.Steps();
        Assert.Equal(["OnLuaStartAngrying", "OnLuaEndAngrying", "OnLuaStartAngrying"], heard);
    }

    [Theory]
    [InlineData(BATTLE_LEVEL_TYPE.Mainline, false, 0)]
    [InlineData(BATTLE_LEVEL_TYPE.INSTANCE_85, true, 40)]
    public void WithoutAHeartSourceOnlyALevelBringsRage(BATTLE_LEVEL_TYPE type, bool rages, int boost)
    {
        var yard = new BuffYard();
        var hero = yard.Arena.Hero;
        hero.PlayerData!.heartSourceBattleInfo = [];
        BattleMain.Instance.GetLevelConfig()!.levelType = (int)type;
        Global.commFoundation2s = [new() { minType = 2, subType = PhyAtk, type = 2, velue = 40, levelType = (int)BATTLE_LEVEL_TYPE.INSTANCE_85 }];
        // Read before the first step, so that the level's boost of 40 shows up as a difference.
        // The entry names INSTANCE_85 only, which leaves Mainline without it.
        int before = hero.Attr.GetFixValue(2, PhyAtk).integer;
        yard.Steps(200);
        Assert.Equal((rages, before + boost), (hero.IsAngrying(), hero.Attr.GetFixValue(2, PhyAtk).integer));
    }

    [Fact]
    public void TheChaosGaugeCountsEachAttackerOnceASecondAndRestsAfterChaos()
    {
        var yard = new BuffYard();
        var gauge = yard.Owner.ChaosControl!;
        Set(yard.Arena.Hero, BATTLE_ATTR_TYPE.Element, (BATTLE_ELEMENT_ATTR.DisorderRate, 1));
        Set(yard.Owner, BATTLE_ATTR_TYPE.Element, (BATTLE_ELEMENT_ATTR.DisorderInt, 100), (BATTLE_ELEMENT_ATTR.DisorderTime, 320));
        Set(yard.Owner, BATTLE_ATTR_TYPE.Element, (BATTLE_ELEMENT_ATTR.DisorderCDTime, 1280));
        // Init follows the attribute changes so that the gauge starts from them.
        gauge.Init();
        yard.Steps(32);
        gauge.Hit(1, 55);
        // A second hit by attacker 1 within the same second adds nothing. Attacker 2 then brings
        // the sum to 110, over the maximum of 100.
        gauge.Hit(1, 55);
        Assert.Equal(55, gauge.CurChaos);
        gauge.Hit(2, 55);

        var states = Enumerable.Range(0, 33).Select(_ =>
        {
            yard.Steps();
            return gauge.CurState;
        });
        // Chaos lasts 320 ms, which is 10 steps.
        Assert.Equal(["Chaos 10", "Cd 21", "Prepare 2"], states.CountBy(state => state).Select(run => $"{run.Key} {run.Value}").ToList());
        Assert.Equal(0, gauge.CurChaos);
    }

    [Fact]
    public void MarksAreCountedByCasterAndGoOnceWithTheirBuff()
    {
        var yard = new BuffYard("{ duration: 10 }");
        var marks = yard.Owner.MarkControl;
        foreach (var (caster, cooldown) in new[] { (1, 0), (1, 0), (1, 1000), (2, 1000), (3, 0) })
            marks.AddMark(7, caster, cooldown);
        // Caster 1 keeps two marks, as its third came within the cooldown of 1000, while caster 2
        // has a cooldown of its own. Taking 5 from the single mark of caster 3 stops at zero, so 2
        // + 1 remain.
        marks.DelMarkByIdAndCasterId(7, 3, 5);
        Assert.Equal((3, 2), (marks.GetMarkNumById(7), marks.GetMarkNumByIdAndCasterId(7, 1)));

        // Ties the marks to the end of buff 1, which lasts less than a step. The tie works once:
        // the first round clears the marks of all casters, and in the second the new mark stays.
        marks.AddMarkClearByBuff(7, 1);
        foreach (int left in new[] { 0, 1 })
        {
            marks.AddMark(7, 1, 0);
            yard.Add(1);
            yard.Steps();
            Assert.Equal(left, marks.GetMarkNumById(7));
        }
    }

    /// <summary>
    /// Payment takes the dearest entry that can be afforded: 4 runes pay four, 3 pay two and 1 pays
    /// nothing. Asking for 9 runs into the limit of 6.
    /// </summary>
    [Theory]
    [InlineData(9, 1)]
    [InlineData(3, 1)]
    [InlineData(1, 1)]
    [InlineData(4, 0)]
    public void RunesPayForTheLastEntryTheyCanAndFadeInTime(int added, int left)
    {
        const int fire = (int)RUNE_TYPE.AttrFire, ice = (int)RUNE_TYPE.AttrIce;
        var yard = new BuffYard();
        var runes = yard.Owner.RuneControl;
        (Global.runeMaxNum, Global.runeLifeTimes) = (6, [0, 0, 3000, 9000]);
        runes.TryCreateRune((int)RUNE_TYPE.AttrDark, 1);
        Assert.Single(yard.Arena.Errors);

        runes.TryCreateRune(ice, 1);
        runes.TryCreateRune(fire, added);
        runes.ExpendRuneByExpendId(1, 0, 0);
        // 93 steps are 2976 ms, so the runes outlive them and fade on the next, at 3008 of 3000
        // ms.
        yard.Steps(93);
        Assert.Equal((left, 1), (runes.GetRuneCountByType(fire), runes.GetRuneCountByType(ice)));
        yard.Steps();
        Assert.Equal(0, runes.GetRuneCountByType(ice));
    }

    /// <summary>The owner after a hit of 1000 by a caster with a rate of a fifth.</summary>
    private static BuffYard Wounded(BATTLE_ABNORMAL_ATTR rate, int defence, int interval = 1000)
    {
        var yard = new BuffYard();
        (Global.AbnormalBleedings, Global.AbnormalElectricitys) = ([5, 5100, 150], [3, 9000]);
        (Global.AbnormalInterval, Global.AbnormalBeHitCD) = (interval, 500);
        // The defence against an effect is the attribute right after its rate, so this relies on
        // the enum's order. It is marked as possibly negative before the overlay, for the case of
        // -20.
        DataManager.GetContainer<AttributeListingsConfig>().GetData((int)BATTLE_ATTR_TYPE.Abnormal, (int)rate + 1)!.isNegative = true;
        yard.Caster.Attr.OverlayFix(BATTLE_ATTR_TYPE.Abnormal, (int)rate, new FFactor(200));
        yard.Owner.Attr.OverlayFix(BATTLE_ATTR_TYPE.Abnormal, (int)rate + 1, defence);
        yard.Owner.AbnormalControl.AddAbnormal(yard.Caster, 1000, DAMAGE_TYPE.Physics);
        return yard;
    }

    private static void Set(BattleActor actor, BATTLE_ATTR_TYPE main, params (Enum Sub, int Value)[] values)
    {
        foreach (var (sub, value) in values)
        {
            // An overlay adds to what is there, so the old value is cleared first.
            actor.UnitData.Attr!.ClearAttr((int)main, Convert.ToInt32(sub));
            actor.UnitData.Attr.OverlayFix(main, Convert.ToInt32(sub), value);
        }
    }
}
