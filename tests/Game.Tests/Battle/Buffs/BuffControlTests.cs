/*
 * Tests the life of a buff: whether it is accepted, how it meets buffs already held, what it
 * changes and how it ends. BuffFixture turns JSON into buff configurations numbered from 1, and
 * StackingRule entries describe how two buff types meet. AddBuff goes from the fixture's Caster to
 * its Owner; TryAddBuff names both units itself. Both return the hash of a new buff, or 0 if none
 * was created, which includes a stack on an existing buff. Results are read from the owner's
 * attack, normally 100, from buff counts, events and time left. RunSteps advances the time by 32
 * ms per step.
 */
using static Frameward.Game.Tests.Battle.Buffs.BuffFixture;

namespace Frameward.Game.Tests.Battle.Buffs;

public class BuffControlTests
{
    private const BUFF_TYPE Common = BUFF_TYPE.CommonBuff;

    /// <summary>
    /// A buff ends in the first step after its duration is exceeded. 32 steps are 1024 ms, which is
    /// enough for 1000 but only equals 1024, so that buff lasts one step longer.
    /// </summary>
    [Theory]
    [InlineData(1000, 32)]
    [InlineData(1024, 33)]
    public void BuffAffectsOwnerUntilDurationEnds(int duration, int steps)
    {
        var fixture = new BuffFixture($"{{ duration: {duration}, limitAbilitiys: [1], {GetAttackBonusJson(30)} }}");
        var receivedEvents = RecordEvents(
            fixture.Owner, BATTLE_UNIT_EVENT.OnBuffAdd, BATTLE_UNIT_EVENT.OnBuffEnable, BATTLE_UNIT_EVENT.OnBuffDisable, BATTLE_UNIT_EVENT.OnBuffRemoved);
        fixture.AddBuff(1);
        fixture.RunSteps(steps - 1);
        Assert.Equal((130, false), (fixture.OwnerAttack, fixture.Owner.StateController.CanMove()));
        fixture.RunSteps();
        Assert.Equal((100, true, 0), (fixture.OwnerAttack, fixture.Owner.StateController.CanMove(), fixture.Buffs.BuffCount));
        // Effects start before the add event and stop before the remove event, so listeners see
        // the final attributes.
        Assert.Equal(["OnBuffEnable", "OnBuffAdd", "OnBuffDisable", "OnBuffRemoved"], receivedEvents);
    }

    [Fact]
    public void BuffCountIsLimitedPerUnitAndPerStep()
    {
        var fixture = new BuffFixture("{ duration: 100000 }");
        // 950 + 60 would exceed 1000, so ten offers are refused but reported by one error. The
        // next 1000 refusals again add only one.
        foreach (var (offers, held, errors) in ((int, int, int)[])[(400, 400, 0), (300, 700, 0), (250, 950, 0), (60, 1000, 1), (1000, 1000, 2)])
        {
            for (int i = 0; i < offers; i++)
                fixture.AddBuff(1);
            Assert.Equal((held, errors), (fixture.Buffs.BuffCount, fixture.Arena.Errors.Count));
            fixture.RunSteps();
        }
    }

    [Fact]
    public void ManyUnitsCanReceiveManyBuffsInOneStep()
    {
        var fixture = new BuffFixture("{ duration: 100000 }");
        // ToArray creates the 200 units before the first buff is added. No step runs in between,
        // so 5000 buffs fall into one step without reaching a limit.
        foreach (var unit in Enumerable.Range(0, 200).Select(_ => fixture.CreateDummy(15)).ToArray())
        {
            for (int i = 0; i < 25; i++)
                BuffControl.TryAddBuff(1, 0, 0, unit, unit, false, null);
            Assert.Equal(25, unit.BuffController.BuffCount);
        }
    }

    [Fact]
    public void ActorWithoutAttributesGetsNoBuff()
    {
        var pet = new BuffFixture("{ buffType: 25 }").Arena.Hero.BattlePet!;
        // A unit that cannot hold buffs refuses them with 0 instead of throwing.
        Assert.Equal(0, BuffControl.TryAddBuff(1, 0, 0, null, pet, false, null));
    }

    [Fact]
    public void BuffRejectedBeforeChanceRollConsumesNoRandomNumber()
    {
        var fixture = new BuffFixture("{ buffType: 11 }, { prob: 0 }, { limitAbilitiys: [99] }");
        fixture.Owner.StateController.SetAbilityEnable(UNIT_ABILITY_TYPE.BeStun, false);
        // GetRandomNum tells how many random numbers have been drawn. The count must not depend on
        // rejected offers, otherwise later random results would shift.
        int draws = BattleRandom.GetRandomNum();
        Assert.Equal([0, 0, 0], [fixture.AddBuff(1), fixture.AddBuff(3), fixture.AddBuff(99)]);
        Assert.Equal((draws, 2), (BattleRandom.GetRandomNum(), fixture.Arena.Errors.Count));

        // A probability of 0 is a normal roll that fails, so it does consume a number.
        Assert.Equal(0, fixture.AddBuff(2));
        Assert.Equal(draws + 1, BattleRandom.GetRandomNum());
        Assert.NotEqual(0, fixture.AddBuff(2, "{ type: 3, value: 1 }"));
        // The modifier that has just forced the buff through has no such effect here, with no
        // caster and the sixth argument set to true. The count therefore stays at 1.
        Assert.Equal(0, BuffControl.TryAddBuff(2, 0, 0, null, fixture.Owner, true, ["{ type: 3, value: 1 }"]));
        Assert.Equal(1, fixture.Buffs.BuffCount);
    }

    /// <summary>
    /// Chances are per thousand. The modifier raises the chance by 600 per thousand of itself, 250
    /// * 1.6 = 400.
    /// </summary>
    [Theory]
    [InlineData("", 250)]
    [InlineData("{ type: 4, value: 600 }", 400)]
    public void SpiritAndModifiersChangeBuffChance(string modifiers, int chance)
    {
        var fixture = new BuffFixture("{ isChange: true, lv: 10 }");
        fixture.Owner.Attr.OverlayFix(BATTLE_ATTR_TYPE.BaseAttr, (int)BATTLE_BASE_ATTR.BaseSpirit, 300);
        BattleRandom.SetSeed(5);
        bool[] expectedResults = [.. Enumerable.Range(0, 200).Select(_ => BattleRandom.RandomRate(new FFactor(chance)))];
        // The same seed replays the rolls computed above. The results match only if each offer
        // draws exactly one number and uses the expected chance.
        BattleRandom.SetSeed(5);
        Assert.Equal(expectedResults, expectedResults.Select(_ => fixture.AddBuff(1, modifiers) != 0).ToArray());
    }

    [Fact]
    public void ChangeOfMaxHpIsReportedAsCausedByOwner()
    {
        var fixture = new BuffFixture("{ duration: 50, attrPropertys: [{ mainType: 2, subType: 0, value: 500 }] }");
        var (owner, master) = (fixture.Owner, fixture.Caster);
        owner.SetMasterId(master.EntityIndex, ENTITY_TYPE.Monster);
        owner.SetMaxHpChangeEnable(true);
        var changes = new List<(int, int)>();
        master.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnLuaHpChangeToMaster, (_, args) => changes.Add((args[0].Int, args[1].Int)));
        fixture.AddBuff(1);
        fixture.RunSteps(3);
        // The buff lasts 50 ms and ends within three steps. Its end is reported as a loss of 500,
        // with the same owner as source.
        Assert.Equal([(owner.EntityIndex, 500), (owner.EntityIndex, -500)], changes);
    }

    /// <summary>
    /// The first buff has 1000 - 10 * 32 = 680 ms left if its time is never renewed. Renewal after
    /// five steps gives 840. The offer beyond the stack limit renews the time only for type 51,
    /// back to 1000.
    /// </summary>
    [Theory]
    [InlineData(7, BUFF_OVERLAY_TYPE.None, 110, 680)]
    [InlineData(7, BUFF_OVERLAY_TYPE.ValueNoneTime, 130, 680)]
    [InlineData(7, BUFF_OVERLAY_TYPE.ValueNewTime, 130, 680 + 160)]
    [InlineData(7, BUFF_OVERLAY_TYPE.NewTime, 110, 680 + 160)]
    [InlineData(51, BUFF_OVERLAY_TYPE.ValueNoneTime, 130, 1000)]
    public void OnlyEquipmentBuffRefreshesDurationAtStackLimit(int type, BUFF_OVERLAY_TYPE overlayType, int attack, int timeLeft)
    {
        var fixture = new BuffFixture(
            $"{{ buffType: {type}, overlayLimit: 3, hurt: 10, {GetAttackBonusJson(10)} }}",
            new StackingRule((BUFF_TYPE)type, (BUFF_TYPE)type, BUFF_ADDITION_STATUS.Overlay, (int)overlayType));
        var buff = fixture.AddAndGetBuff(1);
        fixture.RunSteps(5);
        // Stacking onto the existing buff returns 0, because no new buff is created.
        Assert.Equal([0, 0], [fixture.AddBuff(1), fixture.AddBuff(1)]);
        fixture.RunSteps(5);
        fixture.AddBuff(1);
        // overlayNum counts the layers on top of the first, so 2 means three layers. It grows even
        // if the overlay type leaves the values alone. With stacked values attack and damage both
        // rise by 3 * 10.
        Assert.Equal((2, attack, attack - 100L, timeLeft), (buff.overlayNum, fixture.OwnerAttack, buff.GetDamage(), buff.TimeLeft));

        // The same buff from another caster does not join the stack but becomes a buff of its own.
        Assert.NotEqual(0, BuffControl.TryAddBuff(1, 0, 0, fixture.Owner, fixture.Owner, false, null));
        fixture.Buffs.ForceRemoveAllBuffs();
        Assert.Equal(100, fixture.OwnerAttack);
    }

    /// <summary>
    /// The rule names the held type first and the new type second. None and Overlay refuse the new
    /// buff, Cover replaces the old one (100 + 20), and Normal keeps both (100 + 10 + 20).
    /// </summary>
    [Theory]
    [InlineData(BUFF_ADDITION_STATUS.None, 110)]
    [InlineData(BUFF_ADDITION_STATUS.Overlay, 110)]
    [InlineData(BUFF_ADDITION_STATUS.Cover, 120)]
    [InlineData(BUFF_ADDITION_STATUS.Normal, 130)]
    public void StackingRuleDecidesWhichBuffsRemain(BUFF_ADDITION_STATUS status, int attack)
    {
        var fixture = new BuffFixture($"{{ {GetAttackBonusJson(10)} }}, {{ buffType: 2, {GetAttackBonusJson(20)} }}",
            new StackingRule(Common, BUFF_TYPE.Fast, status));
        fixture.AddBuff(1);
        fixture.AddBuff(2);
        Assert.Equal(attack, fixture.OwnerAttack);
    }

    /// <summary>Fire ends a freeze, even if the unit was already burning before it was frozen.</summary>
    [Fact]
    public void AnotherStackReplacesBuffsLikeNewBuff()
    {
        var fixture = new BuffFixture("{ buffType: 8, heartInterval: 500 }, { buffType: 13 }",
            new StackingRule(BUFF_TYPE.Burn, BUFF_TYPE.Burn, BUFF_ADDITION_STATUS.Overlay, (int)BUFF_OVERLAY_TYPE.ValueNewTime),
            new StackingRule(BUFF_TYPE.Frozen, BUFF_TYPE.Burn, BUFF_ADDITION_STATUS.Cover));
        fixture.AddBuff(1);
        // No rule covers a freeze that meets a burn, so both are held at this point.
        fixture.AddBuff(2);
        Assert.True(fixture.Buffs.HasBuff((int)BUFF_TYPE.Frozen));
        fixture.AddBuff(1);
        Assert.False(fixture.Buffs.HasBuff((int)BUFF_TYPE.Frozen));
    }

    [Theory]
    [InlineData(BUFF_ADDITION_STATUS.None)]
    [InlineData(BUFF_ADDITION_STATUS.Overlay)] // also rejected, because common buffs do not stack
    public void EndedBuffDoesNotBlockNewBuff(BUFF_ADDITION_STATUS status)
    {
        var fixture = new BuffFixture("{ duration: 5000 }", new StackingRule(Common, Common, status));
        fixture.AddBuff(1);
        Assert.Equal(0, fixture.AddBuff(1));
        // The ended buff is still in the list until the next step, but it may no longer count when
        // a rule looks for a held buff.
        fixture.Buffs.SetBuffsDead([1]);
        Assert.NotEqual(0, fixture.AddBuff(1));
        Assert.Equal(0, fixture.AddBuff(1));
    }

    /// <summary>
    /// 110 means that only the first buff is active, 120 only the second and 130 both. With Attr, a
    /// last parameter of 1 favours the larger bonus and 0 the smaller; without parameters both stay
    /// active.
    /// </summary>
    [Theory]
    [InlineData(BUFF_COEXIT_ONE_TYPE.New, "", 120)]
    [InlineData(BUFF_COEXIT_ONE_TYPE.Old, "", 110)]
    [InlineData(BUFF_COEXIT_ONE_TYPE.None, "", 130)]
    [InlineData(BUFF_COEXIT_ONE_TYPE.None, "enableValue: 1,", 110)]
    [InlineData(BUFF_COEXIT_ONE_TYPE.Attr, "enableParams: [1, 2, 2, 1],", 120)]
    [InlineData(BUFF_COEXIT_ONE_TYPE.Attr, "enableParams: [1, 2, 2, 0],", 110)]
    [InlineData(BUFF_COEXIT_ONE_TYPE.Attr, "", 130)]
    public void CoexistenceRuleDecidesWhichBuffsAreActive(BUFF_COEXIT_ONE_TYPE rule, string fields, int attack)
    {
        var fixture = new BuffFixture(
            $"{{ duration: 5000, {fields} {GetAttackBonusJson(10)} }}, {{ {fields} {GetAttackBonusJson(20)} }}",
            new StackingRule(Common, Common, BUFF_ADDITION_STATUS.Normal, (int)BUFF_COEXIT_TYPE.CoexitOne, (int)rule));
        fixture.AddBuff(1);
        fixture.AddBuff(2);
        Assert.Equal((attack, 2), (fixture.OwnerAttack, fixture.Buffs.BuffCount));
        // The second buff has the default duration of 1000 ms and ends here. The first must become
        // active again even if it had been suppressed.
        fixture.RunSteps(32);
        Assert.Equal((110, 1), (fixture.OwnerAttack, fixture.Buffs.BuffCount));
    }

    [Fact]
    public void EndedBuffStaysInListUntilNextStep()
    {
        var fixture = new BuffFixture($"{{ buffType: 52, heartInterval: 100, {GetAttackBonusJson(10)} }}");
        int[] hashes = [fixture.AddBuff(1), fixture.AddBuff(1), fixture.AddBuff(1)];
        fixture.RunSteps();
        fixture.Buffs.RemoveBuffWithId(1, 2);
        // Removal only marks the buffs. Their bonus counts until the next step.
        Assert.Equal(130, fixture.OwnerAttack);
        // After one step of 32 ms, 68 of 100 ms remain to the next heartbeat and 968 of 1000 ms to
        // the end. The oldest buff is the one that survives.
        Assert.Equal(
            ["RUNNING 52 32 68 968", "DEAD 52 32 68 968", "DEAD 52 32 68 968"],
            fixture.Owner.GetSyncData().bcd!.Value.buffList.Select(buff => $"{buff.cbs} {buff.bt} {buff.rt} {buff.hi} {buff.tl}"));
        fixture.RunSteps();
        Assert.Equal([hashes[0]], fixture.Buffs.GetAllBuffs().Select(buff => buff.m_HashCode));
    }

    [Fact]
    public void AttributeConversionEndsWhenCasterDies()
    {
        var fixture = new BuffFixture(
            $"{{ isDeadWithCaster: true, propTranss: [{{ srcType: 2, srcSubType: 0, tType: 2, tSubType: {PhyAtk}, srcTransValue: 200000 }}] }}");
        fixture.AddBuff(1);
        Assert.Equal(150, fixture.OwnerAttack);
        fixture.Caster.ForceKill();
        // The death of the caster is noticed when the buff is next updated, so a step is needed.
        fixture.RunSteps();
        Assert.Equal(100, fixture.OwnerAttack);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void LethalBuffDamageRemovesAllBuffs(bool startsImmediately)
    {
        var fixture = new BuffFixture(
            $"{{ buffType: 9, hurt: {MaxHp}, heartInterval: 10, isStartHeart: {(startsImmediately ? "true" : "false")}, limitAbilitiys: [1], {GetAttackBonusJson(5)} }}," +
            $"{{ {GetAttackBonusJson(10)} }}");
        // The listener offers a new buff for each one removed. A dying unit has to refuse it,
        // otherwise its list would never become empty.
        fixture.Owner.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnBuffRemoved, (_, _) => fixture.AddBuff(2));
        fixture.AddBuff(2);
        // With isStartHeart the damage falls while the buff is still being added, without it
        // during the next step. Both ways must also undo the attack bonuses and the movement lock.
        fixture.AddBuff(1);
        fixture.RunSteps();
        Assert.Equal((true, 0, 100, true), (fixture.Owner.IsDead(), fixture.Buffs.BuffCount, fixture.OwnerAttack, fixture.Owner.StateController.CanMove()));
    }

    /// <summary>
    /// Type 1 adds milliseconds, 3000 + 300 + 200, and accepts numbers written as strings. Type 2
    /// adds per thousand, 3000 * 1.5. Type 5 changes the attack bonus by 20 percent (150 to 180) or
    /// by 20 points (170), depending on valueType. Arguments that cannot be read, or lack
    /// valueType, are skipped without spoiling the others.
    /// </summary>
    [Theory]
    [InlineData(3500, 150, "{ type: 1, value: 300 }", "not json", 7, "[{ type: '1', value: '200' }, 5, { type: 1, value: 'x' }]")]
    [InlineData(4500, 150, "{ type: 2, value: 500 }")]
    [InlineData(3000, 180, "{ type: 5, value: { mainType: 2, subType: 2, value: 20, valueType: 1 } }")]
    [InlineData(3000, 170, "{ type: 5, value: { mainType: 2, subType: 2, value: 20, valueType: 0 } }")]
    [InlineData(3000, 150, "{ type: 5, value: { mainType: 2, subType: 2, value: 20 } }", "{ type: 5, value: 1 }")]
    public void BuffArgumentsChangeDurationAndAttributes(int duration, int attack, params object[] args)
    {
        var fixture = new BuffFixture($"{{ duration: 3000, {GetAttackBonusJson(150)} }}");
        Assert.Equal((duration, 100 + attack), (fixture.AddAndGetBuff(1, args).duration, fixture.OwnerAttack));
    }

    [Fact]
    public void CasterAndSkillModifiersApplyToBuff()
    {
        var fixture = new BuffFixture($"{{ hurt: 100, rate: 100, {GetAttackBonusJson(10)} }}");
        var skill = DataManager.GetContainer<SkillsConfig>().GetData(SlashSkillId)!;
        fixture.Caster.BuffController.AddCasterExtraDamage((int)Common, 30);
        // The bonus is stored under the skill's initialId, while the buff is added with its id.
        // The lookup has to lead from one to the other.
        fixture.Buffs.AddSkillBuffExtData(skill.initialId, 2, PhyAtk, 5, 0);
        int hash = BuffControl.TryAddBuff(1, skill.id, 0, fixture.Caster, fixture.Owner, false, ["{ type: 7, value: 20 }"]);
        // The increases of 30 and 20 are added before they are applied, so a damage of 200 becomes
        // 300 and not 312. The skill adds 5 to the attack bonus of 10.
        Assert.Equal((300, 115), (fixture.Buffs.GetBuffWithHash(hash)!.GetDamage(), fixture.OwnerAttack));
    }

    [Fact]
    public void RecycledBuffsDoNotAllocate()
    {
        var fixture = new BuffFixture(
            $"{{ duration: 200, icon: 'a', {GetAttackBonusJson(10)} }}, {{ buffType: 8, duration: 100, hurt: 1, heartInterval: 50, radius: 200000, {GetAttackBonusJson(1)} }}," +
            "{ buffType: 501, duration: 150, radius: 200000, haloAddBuffs: [1] }, { buffType: 24, duration: 64 }, { buffType: 11, duration: 40 }",
            new StackingRule(Common, Common, BUFF_ADDITION_STATUS.Normal, (int)BUFF_COEXIT_TYPE.CoexitOne, (int)BUFF_COEXIT_ONE_TYPE.New),
            new StackingRule(BUFF_TYPE.Burn, BUFF_TYPE.Burn, BUFF_ADDITION_STATUS.Overlay, (int)BUFF_OVERLAY_TYPE.ValueNoneTime));
        fixture.Caster.BuffController.AddCasterExtraDamage((int)BUFF_TYPE.Burn, 10);
        fixture.Caster.Attr.OverlayFix(BATTLE_ATTR_TYPE.Abnormal, (int)BATTLE_ABNORMAL_ATTR.BleedingDamRate, FFactor.half);
        Global.AbnormalBleedings = [2, 300, 150];
        // Long enough for the five buff types to start and end many times, so that pools and lists
        // have reached their full size before the count starts.
        RunBuffs(600);
        Assert.Equal(0, AllocationCounter.CountAllocatedBytes(() => RunBuffs(200)));
        // Shows that damage was really dealt and that the owner survived. A dead unit refuses
        // buffs, and the allocation check would then prove nothing.
        Assert.InRange(fixture.LostHp, 100, MaxHp - 1);

        void RunBuffs(int steps)
        {
            for (int i = 0; i < steps; i++)
            {
                // The first offer cycles through five buffs and the second alternates between the
                // first two, so stacking, coexistence and expiry overlap in changing combinations.
                BuffControl.TryAddBuff(1 + i % 5, 0, 0, fixture.Caster, fixture.Owner, false, null);
                BuffControl.TryAddBuff(1 + i % 2, 0, 0, fixture.Caster, fixture.Owner, false, null);
                fixture.Owner.AbnormalControl.AddAbnormal(fixture.Caster, 4, DAMAGE_TYPE.Physics);
                fixture.RunSteps();
            }
        }
    }
}
