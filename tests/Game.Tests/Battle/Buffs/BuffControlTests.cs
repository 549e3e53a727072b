using static Frameward.Game.Tests.Battle.Buffs.BuffYard;

namespace Frameward.Game.Tests.Battle.Buffs;

public class BuffControlTests
{
    private const BUFF_TYPE Common = BUFF_TYPE.CommonBuff;

    [Theory]
    [InlineData(1000, 32)]
    [InlineData(1024, 33)]
    public void ABuffChangesItsOwnerUntilItsTimeHasPassed(int duration, int steps)
    {
        var yard = new BuffYard($"{{ duration: {duration}, limitAbilitiys: [1], {Adds(30)} }}");
        var heard = Listen(
            yard.Owner, BATTLE_UNIT_EVENT.OnBuffAdd, BATTLE_UNIT_EVENT.OnBuffEnable, BATTLE_UNIT_EVENT.OnBuffDisable, BATTLE_UNIT_EVENT.OnBuffRemoved);
        yard.Add(1);
        yard.Steps(steps - 1);
        Assert.Equal((130, false), (yard.OwnerAttack, yard.Owner.StateController.CanMove()));
        yard.Steps();
        Assert.Equal((100, true, 0), (yard.OwnerAttack, yard.Owner.StateController.CanMove(), yard.Buffs.BuffCount));
        Assert.Equal(["OnBuffEnable", "OnBuffAdd", "OnBuffDisable", "OnBuffRemoved"], heard);
    }

    [Fact]
    public void AUnitHoldsAThousandBuffsAndIsOfferedNoMoreInOneStep()
    {
        var yard = new BuffYard("{ duration: 100000 }");
        foreach (var (offers, held, errors) in ((int, int, int)[])[(400, 400, 0), (300, 700, 0), (250, 950, 0), (60, 1000, 1), (1000, 1000, 2)])
        {
            for (int i = 0; i < offers; i++)
                yard.Add(1);
            Assert.Equal((held, errors), (yard.Buffs.BuffCount, yard.Arena.Errors.Count));
            yard.Steps();
        }
    }

    [Fact]
    public void ACrowdCanBeBornWithManyBuffsEach()
    {
        var yard = new BuffYard("{ duration: 100000 }");
        foreach (var unit in Enumerable.Range(0, 200).Select(_ => yard.Dummy(15)).ToArray())
        {
            for (int i = 0; i < 25; i++)
                BuffControl.TryAddBuff(1, 0, 0, unit, unit, false, null);
            Assert.Equal(25, unit.BuffController.BuffCount);
        }
    }

    [Fact]
    public void AnActorWithoutAttributesTakesNoBuff()
    {
        var pet = new BuffYard("{ buffType: 25 }").Arena.Hero.BattlePet!;
        Assert.Equal(0, BuffControl.TryAddBuff(1, 0, 0, null, pet, false, null));
    }

    [Fact]
    public void OnlyAnOfferThatCouldHoldRollsTheDice()
    {
        var yard = new BuffYard("{ buffType: 11 }, { prob: 0 }, { limitAbilitiys: [99] }");
        yard.Owner.StateController.SetAbilityEnable(UNIT_ABILITY_TYPE.BeStun, false);
        int draws = BattleRandom.GetRandomNum();
        Assert.Equal([0, 0, 0], [yard.Add(1), yard.Add(3), yard.Add(99)]);
        Assert.Equal((draws, 2), (BattleRandom.GetRandomNum(), yard.Arena.Errors.Count));

        Assert.Equal(0, yard.Add(2));
        Assert.Equal(draws + 1, BattleRandom.GetRandomNum());
        Assert.NotEqual(0, yard.Add(2, "{ type: 3, value: 1 }"));
        Assert.Equal(0, BuffControl.TryAddBuff(2, 0, 0, null, yard.Owner, true, ["{ type: 3, value: 1 }"]));
        Assert.Equal(1, yard.Buffs.BuffCount);
    }

    [Fact]
    public void SpiritLowersTheChance()
    {
        var yard = new BuffYard("{ isChange: true, lv: 10 }");
        yard.Owner.Attr.OverlayFix(BATTLE_ATTR_TYPE.BaseAttr, (int)BATTLE_BASE_ATTR.BaseSpirit, 300);
        BattleRandom.SetSeed(5);
        bool[] aQuarter = [.. Enumerable.Range(0, 200).Select(_ => BattleRandom.RandomRate(new FFactor(250)))];
        BattleRandom.SetSeed(5);
        Assert.Equal(aQuarter, aQuarter.Select(_ => yard.Add(1) != 0).ToArray());
    }

    [Theory]
    [InlineData(7, BUFF_OVERLAY_TYPE.None, 110, 680)]
    [InlineData(7, BUFF_OVERLAY_TYPE.ValueNoneTime, 130, 680)]
    [InlineData(7, BUFF_OVERLAY_TYPE.ValueNewTime, 130, 680 + 160)]
    [InlineData(7, BUFF_OVERLAY_TYPE.NewTime, 110, 680 + 160)]
    [InlineData(51, BUFF_OVERLAY_TYPE.ValueNoneTime, 130, 1000)]
    public void LayersStackUpToTheirLimitWhereOnlyEquipmentStillGainsTime(int type, BUFF_OVERLAY_TYPE how, int attack, int timeLeft)
    {
        var yard = new BuffYard(
            $"{{ buffType: {type}, overlayLimit: 3, hurt: 10, {Adds(10)} }}",
            new Rule((BUFF_TYPE)type, (BUFF_TYPE)type, BUFF_ADDITION_STATUS.Overlay, (int)how));
        var buff = yard.Give(1);
        yard.Steps(5);
        Assert.Equal([0, 0], [yard.Add(1), yard.Add(1)]);
        yard.Steps(5);
        yard.Add(1);
        Assert.Equal((2, attack, attack - 100L, timeLeft), (buff.overlayNum, yard.OwnerAttack, buff.GetDamage(), buff.TimeLeft));

        Assert.NotEqual(0, BuffControl.TryAddBuff(1, 0, 0, yard.Owner, yard.Owner, false, null));
        yard.Buffs.ForceRemoveAllBuffs();
        Assert.Equal(100, yard.OwnerAttack);
    }

    [Theory]
    [InlineData(BUFF_ADDITION_STATUS.None, 110)]
    [InlineData(BUFF_ADDITION_STATUS.Overlay, 110)]
    [InlineData(BUFF_ADDITION_STATUS.Cover, 120)]
    [InlineData(BUFF_ADDITION_STATUS.Normal, 130)]
    public void AHeldBuffRefusesYieldsOrStays(BUFF_ADDITION_STATUS status, int attack)
    {
        var yard = new BuffYard($"{{ {Adds(10)} }}, {{ buffType: 2, {Adds(20)} }}", new Rule(Common, BUFF_TYPE.Fast, status));
        yard.Add(1);
        yard.Add(2);
        Assert.Equal(attack, yard.OwnerAttack);
    }

    [Theory]
    [InlineData(BUFF_ADDITION_STATUS.None)]
    [InlineData(BUFF_ADDITION_STATUS.Overlay)] // refuses too, because common buffs do not stack
    public void EndedBuffDoesNotRefuseItsSuccessor(BUFF_ADDITION_STATUS status)
    {
        var yard = new BuffYard("{ duration: 5000 }", new Rule(Common, Common, status));
        yard.Add(1);
        Assert.Equal(0, yard.Add(1));
        yard.Buffs.SetBuffsDead([1]);
        Assert.NotEqual(0, yard.Add(1));
        Assert.Equal(0, yard.Add(1));
    }

    [Theory]
    [InlineData(BUFF_COEXIT_ONE_TYPE.New, "", 120)]
    [InlineData(BUFF_COEXIT_ONE_TYPE.Old, "", 110)]
    [InlineData(BUFF_COEXIT_ONE_TYPE.None, "", 130)]
    [InlineData(BUFF_COEXIT_ONE_TYPE.None, "enableValue: 1,", 110)]
    [InlineData(BUFF_COEXIT_ONE_TYPE.Attr, "enableParams: [1, 2, 2, 1],", 120)]
    [InlineData(BUFF_COEXIT_ONE_TYPE.Attr, "enableParams: [1, 2, 2, 0],", 110)]
    [InlineData(BUFF_COEXIT_ONE_TYPE.Attr, "", 130)]
    public void OfTwoRivalsOneWorksAndTheOtherWaits(BUFF_COEXIT_ONE_TYPE rule, string fields, int attack)
    {
        var yard = new BuffYard(
            $"{{ duration: 5000, {fields} {Adds(10)} }}, {{ {fields} {Adds(20)} }}",
            new Rule(Common, Common, BUFF_ADDITION_STATUS.Normal, (int)BUFF_COEXIT_TYPE.CoexitOne, (int)rule));
        yard.Add(1);
        yard.Add(2);
        Assert.Equal((attack, 2), (yard.OwnerAttack, yard.Buffs.BuffCount));
        yard.Steps(32);
        Assert.Equal((110, 1), (yard.OwnerAttack, yard.Buffs.BuffCount));
    }

    [Fact]
    public void AnEndedBuffStaysListedAndInTheSnapshotUntilTheNextStep()
    {
        var yard = new BuffYard($"{{ buffType: 52, heartInterval: 100, {Adds(10)} }}");
        int[] hashes = [yard.Add(1), yard.Add(1), yard.Add(1)];
        yard.Steps();
        yard.Buffs.RemoveBuffWithId(1, 2);
        Assert.Equal(130, yard.OwnerAttack);
        Assert.Equal(
            ["RUNNING 52 32 68 968", "DEAD 52 32 68 968", "DEAD 52 32 68 968"],
            yard.Owner.GetSyncData().bcd!.Value.buffList.Select(buff => $"{buff.cbs} {buff.bt} {buff.rt} {buff.hi} {buff.tl}"));
        yard.Steps();
        Assert.Equal([hashes[0]], yard.Buffs.GetAllBuffs().Select(buff => buff.m_HashCode));
    }

    [Fact]
    public void ABuffCanGoWithItsCasterAndMakeOneAttributeFromAnother()
    {
        var yard = new BuffYard(
            $"{{ isDeadWithCaster: true, propTranss: [{{ srcType: 2, srcSubType: 0, tType: 2, tSubType: {PhyAtk}, srcTransValue: 200000 }}] }}");
        yard.Add(1);
        Assert.Equal(150, yard.OwnerAttack);
        yard.Caster.ForceKill();
        yard.Steps();
        Assert.Equal(100, yard.OwnerAttack);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void ABeatThatKillsLeavesNothingOnTheOwnerWhateverListenersOffer(bool atOnce)
    {
        var yard = new BuffYard(
            $"{{ buffType: 9, hurt: {MaxHp}, heartInterval: 10, isStartHeart: {(atOnce ? "true" : "false")}, limitAbilitiys: [1], {Adds(5)} }}," +
            $"{{ {Adds(10)} }}");
        yard.Owner.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnBuffRemoved, (_, _) => yard.Add(2));
        yard.Add(2);
        yard.Add(1);
        yard.Steps();
        Assert.Equal((true, 0, 100, true), (yard.Owner.IsDead(), yard.Buffs.BuffCount, yard.OwnerAttack, yard.Owner.StateController.CanMove()));
    }

    [Theory]
    [InlineData(3500, 150, "{ type: 1, value: 300 }", "not json", 7, "[{ type: '1', value: '200' }, 5, { type: 1, value: 'x' }]")]
    [InlineData(4500, 150, "{ type: 2, value: 500 }")]
    [InlineData(3000, 180, "{ type: 5, value: { mainType: 2, subType: 2, value: 20, valueType: 1 } }")]
    [InlineData(3000, 170, "{ type: 5, value: { mainType: 2, subType: 2, value: 20, valueType: 0 } }")]
    [InlineData(3000, 150, "{ type: 5, value: { mainType: 2, subType: 2, value: 20 } }", "{ type: 5, value: 1 }")]
    public void ExtraArgumentsChangeOneApplication(int duration, int attack, params object[] args)
    {
        var yard = new BuffYard($"{{ duration: 3000, {Adds(150)} }}");
        Assert.Equal((duration, 100 + attack), (yard.Give(1, args).duration, yard.OwnerAttack));
    }

    [Fact]
    public void CasterAndSkillAddToEveryBuffOfTheirs()
    {
        var yard = new BuffYard($"{{ hurt: 100, rate: 100, {Adds(10)} }}");
        var skill = DataManager.GetContainer<SkillsConfig>().GetData(Slash)!;
        yard.Caster.BuffController.AddCasterExtraDamage((int)Common, 30);
        yard.Buffs.AddSkillBuffExtData(skill.initialId, 2, PhyAtk, 5, 0);
        int hash = BuffControl.TryAddBuff(1, skill.id, 0, yard.Caster, yard.Owner, false, ["{ type: 7, value: 20 }"]);
        Assert.Equal((300, 115), (yard.Buffs.GetBuffWithHash(hash)!.GetDamage(), yard.OwnerAttack));
    }

    [Fact]
    public void BuffsThatComeStackAndGoAllocateNothingOnceWarm()
    {
        var yard = new BuffYard(
            $"{{ duration: 200, icon: 'a', {Adds(10)} }}, {{ buffType: 8, duration: 100, hurt: 1, heartInterval: 50, radius: 200000, {Adds(1)} }}," +
            "{ buffType: 501, duration: 150, radius: 200000, haloAddBuffs: [1] }, { buffType: 24, duration: 64 }, { buffType: 11, duration: 40 }",
            new Rule(Common, Common, BUFF_ADDITION_STATUS.Normal, (int)BUFF_COEXIT_TYPE.CoexitOne, (int)BUFF_COEXIT_ONE_TYPE.New),
            new Rule(BUFF_TYPE.Burn, BUFF_TYPE.Burn, BUFF_ADDITION_STATUS.Overlay, (int)BUFF_OVERLAY_TYPE.ValueNoneTime));
        yard.Caster.BuffController.AddCasterExtraDamage((int)BUFF_TYPE.Burn, 10);
        yard.Caster.Attr.OverlayFix(BATTLE_ATTR_TYPE.Abnormal, (int)BATTLE_ABNORMAL_ATTR.BleedingDamRate, FFactor.half);
        Global.AbnormalBleedings = [2, 300, 150];
        Play(600);
        Assert.Equal(0, Garbage.Of(() => Play(200)));
        Assert.InRange(yard.Lost, 100, MaxHp - 1);

        void Play(int steps)
        {
            for (int i = 0; i < steps; i++)
            {
                BuffControl.TryAddBuff(1 + i % 5, 0, 0, yard.Caster, yard.Owner, false, null);
                BuffControl.TryAddBuff(1 + i % 2, 0, 0, yard.Caster, yard.Owner, false, null);
                yard.Owner.AbnormalControl.AddAbnormal(yard.Caster, 4, DAMAGE_TYPE.Physics);
                yard.Steps();
            }
        }
    }
}
