/*
 * Checks what each kind of buff does to its owner: damage over time, healing, crowd control, and
 * reactions to hits. A test describes its buffs as JSON for a BuffYard, adds them by their
 * position in that text, advances the battle by logic steps and compares HP, action state or the
 * buffs that are left. Random damage is made repeatable by seeding the static BattleRandom right
 * before a buff is added.
 */
using static Frameward.Game.Tests.Battle.Buffs.BuffYard;

namespace Frameward.Game.Tests.Battle.Buffs;

public class BuffKindTests
{
    [Theory]
    [InlineData(BUFF_TYPE.Bleeding, false, 1, 300)]
    [InlineData(BUFF_TYPE.Bleeding, true, 1, 450)]
    [InlineData(BUFF_TYPE.Bane, true, 1, 300)]
    [InlineData(BUFF_TYPE.Burn, false, 4, 150)]
    [InlineData(BUFF_TYPE.Electricity, false, 1, 0)]
    public void DamageComesAtEachBeat(BUFF_TYPE type, bool runs, int hpRate, int lost)
    {
        // The duration of 2100 has room for two intervals of 1000, so a total of 300 is 150 for
        // each beat.
        var yard = new BuffYard($"{{ buffType: {(int)type}, duration: 2100, heartInterval: 1000, hurt: 100, rate: 50 }}");
        yard.Owner.Attr.SetOriginProperty((int)BATTLE_ATTR_TYPE.Extra, (int)BATTLE_EXTRA_ATTR.HpRateInt, new FFactor(hpRate * 1000));
        yard.Add(1);
        // Only bleeding reacts to running: its total rises from 300 to 450, while Bane stays at
        // 300.
        if (runs)
            yard.Owner.Move(new FFactor(0), true, false);
        // Nothing is lost so far, so the first beat comes after a full interval and not when the
        // buff is added.
        yard.Steps(31);
        Assert.Equal(0, yard.Lost);
        yard.Steps(32);
        Assert.Equal(lost, yard.Lost);
    }

    [Fact]
    public void ABattleEffectIsRolledOnceAndBleedingIsDefendedAgainst()
    {
        var yard = new BuffYard("{ buffType: 9, battleEffectId: 10101 }, { buffType: 7, battleEffectId: 10101 }");
        var defence = DataManager.GetContainer<AttributeListingsConfig>().GetBuffDefAttr(BUFF_DEFATTR_TYPE.Damage, BUFF_TYPE.Bleeding)!;
        // 50 points of bleeding defence halve the damage, as the division by 2 below expects. Bane
        // is not affected by this attribute.
        yard.Owner.Attr.OverlayFix(BATTLE_ATTR_TYPE.Extra, defence.subId, 50);
        BattleRandom.SetSeed(3);
        var bane = yard.Give(1);
        // The same seed makes both buffs roll the same base damage. This works only if GetDamage
        // returns the value rolled at the start, because the calls on bane below would otherwise
        // use up random numbers before buff 2 is added.
        BattleRandom.SetSeed(3);
        Assert.InRange(bane.GetDamage(), 10, MaxHp);
        Assert.Equal((bane.GetDamage() / 2, DAMAGE_TYPE.Physics), (yard.Give(2).GetDamage(), bane.DamageType));
    }

    [Fact]
    public void FireSpreadsToFriendsInsideItsRadius()
    {
        var yard = new BuffYard("{ buffType: 8, heartInterval2: 320, hurt2: 7, radius: 60000 }");
        // The two dummies stand on either side of the limit: 15.9 is inside the radius, and 16,
        // exactly on the rim, already counts as outside.
        BattleMonster near = yard.Dummy(15.9f), atRim = yard.Dummy(16);
        int heroHp = yard.Arena.Hero.Attr.HP;
        yard.Add(1);
        yard.Steps(20);
        // Twenty steps contain two beats of 320, so the near dummy loses 2 * 7 = 14. The owner
        // itself and the hero, who is no friend of the owner, lose nothing.
        Assert.Equal((MaxHp - 14, MaxHp, 0, heroHp), (near.Attr.HP, atRim.Attr.HP, yard.Lost, yard.Arena.Hero.Attr.HP));
    }

    [Theory]
    [InlineData(5249, 10)]
    [InlineData(5250, 11)]
    public void ElectricityHurtsAtAsManyHitsAsItsDurationAllows(int duration, int hits)
    {
        var yard = new BuffYard($"{{ buffType: 6, duration: {duration}, hurt: 10 }}");
        yard.Add(1);
        // 15 hits exceed both limits, so the total shows where the damage stops. The expected
        // limits fit duration / 500 rounded to the nearest integer: 10.498 gives 10, and 10.5
        // gives 11.
        for (int i = 0; i < 15; i++)
        {
            yard.Buffs.ActorBeHit(yard.Caster);
            yard.Steps();
        }
        Assert.Equal(10 * hits, yard.Lost);
    }

    [Fact]
    public void RecoveryHealsAnAmountAndAShareAndAddsNoAttributes()
    {
        var yard = new BuffYard("""
            { buffType: 21, isStartHeart: true, attrPropertys: [
                { mainType: 2, subType: 0, value: 30 }, { mainType: 2, subType: 0, value: 0.05, numType: 1 }, { mainType: 2, subType: 2, value: 9 }] }
            """);
        yard.Change(-2000);
        yard.Add(1);
        // The heal is 30 plus 5 percent of 10000, so 530 of the 2000 lost HP come back. Maximum HP
        // and attack stay as they were, although the entries have the form of attribute bonuses.
        Assert.Equal((2000 - 530, MaxHp, 100), (yard.Lost, yard.Owner.Attr.GetMaxHp(), yard.OwnerAttack));
    }

    [Theory]
    [InlineData(BUFF_TYPE.Stun, ACTION_STATE.Stun)]
    [InlineData(BUFF_TYPE.CoexistStun, ACTION_STATE.Stun)]
    [InlineData(BUFF_TYPE.Sleep, ACTION_STATE.Sleep)]
    public void ControlPutsTheOwnerIntoItsStateAndLetsItOutAgain(BUFF_TYPE type, ACTION_STATE state)
    {
        var yard = new BuffYard($"{{ buffType: {(int)type}, limitAbilitiys: [1] }}");
        yard.Add(1);
        yard.Steps(31);
        Assert.Equal(state, yard.Owner.GetCurActionStateId());
        // Leaving the state may take longer than the buff itself, so the test allows up to 100
        // steps to reach Idle.
        Assert.True(yard.Arena.StepsUntil(() => yard.Owner.GetCurActionStateId() == ACTION_STATE.Idle, 100));
    }

    [Theory]
    [InlineData(BUFF_TYPE.Stun, true)]
    [InlineData(BUFF_TYPE.Stone, true)]
    [InlineData(BUFF_TYPE.Frozen, true)]
    [InlineData(BUFF_TYPE.Sleep, true)]
    [InlineData(BUFF_TYPE.Constraint, false)]
    public void ControlBreaksACast(BUFF_TYPE type, bool breaks)
    {
        var yard = new BuffYard($"{{ buffType: {(int)type} }}");
        var hero = yard.Arena.Hero;
        yard.Steps();
        hero.FreeSkillBySlotId((int)SKILL_SLOT.Normal, 0, null);
        yard.Steps();
        // Makes sure that a cast is running; otherwise the cases that expect an interruption would
        // pass without one.
        Assert.True(hero.SkillController.IsInSkillAction());
        BuffControl.TryAddBuff(1, 0, 0, yard.Caster, hero, false, null);
        Assert.Equal(!breaks, hero.SkillController.IsInSkillAction());
    }

    [Fact]
    public void TheClipStandsUntilNeitherIceNorStoneHoldsEvenPastAHitStop()
    {
        var yard = new BuffYard("{ buffType: 13, duration: 300 }, { buffType: 12 }");
        // This short pause ends while the buffs still hold the animation, and its end must not set
        // the speed back to 1.
        yard.Owner.PauseFrame(2);
        yard.Add(1);
        yard.Add(2);
        yard.Steps(20);
        // The first buff, with a duration of 300, is over after 20 steps. The remaining one must
        // keep the speed at 0.
        Assert.Equal((1, 0f), (yard.Buffs.BuffCount, yard.Owner.AniController!.Speed));
        yard.Steps(20);
        Assert.Equal(1, yard.Owner.AniController.Speed);
    }

    [Theory]
    [InlineData(5, 94, 400)]
    [InlineData(6, 1, 0)]
    public void StoneShattersUnlessItIsPressedAway(int presses, int steps, int lost)
    {
        var yard = new BuffYard("{ buffType: 12, duration: 3000, hurt: 400 }");
        // With a coefficient of 2 and a duration of 3 seconds, the sixth press frees the owner: 3
        // * 2 = 6. Five presses leave the buff to run out and deal its 400 damage.
        Global.stoneBuffCoefficient = 2;
        var stone = (StoneBuff)yard.Give(1);
        for (int i = 0; i < presses; i++)
            stone.StoneClick(false);
        yard.Steps(steps);
        Assert.Equal((0, lost), (yard.Buffs.BuffCount, yard.Lost));
    }

    [Fact]
    public void HitsEndSleepInvisibilityAndAvoidance()
    {
        var yard = new BuffYard("{ buffType: 14 }, { buffType: 24 }, { buffType: 27, intValue: 2 }");
        BaseBuff[] buffs = [yard.Give(1), yard.Give(2), yard.Give(3)];
        Assert.False(yard.Owner.Avatar.IsShow);
        yard.Buffs.ActorBeHit(yard.Caster);
        // Ends the invisibility or the sleep only together with the hit above: the test sends both
        // signals and then checks the buffs at once.
        yard.Owner.EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnHurted);
        yard.Buffs.GetDamageAvoidBuff()!.AvoidDamage();
        // The third buff has two charges and has used one, so it is still alive.
        Assert.Equal([true, true, false], buffs.Select(buff => buff.IsDead));

        yard.Buffs.GetDamageAvoidBuff()!.AvoidDamage();
        // A dead buff leaves the list during a logic step, so BuffCount is checked only after one.
        yard.Steps();
        Assert.Equal((0, true), (yard.Buffs.BuffCount, yard.Owner.Avatar.IsShow));
    }

    [Fact]
    public void DamageJumpsToTheFirstTargetNamed()
    {
        var yard = new BuffYard("{ buffType: 29, intValue: 300 }");
        // The first argument is an array and is passed over. Of the two objects after it, the
        // first one names the target by its entity index.
        yard.Add(1, "[{ type: 6, value: 5 }]", $"{{ type: 6, value: {yard.Caster.EntityIndex} }}", "{ type: 6, value: 9 }");
        Assert.Equal((yard.Caster, 300), (yard.Buffs.GetDamageJumpTarget(), yard.Buffs.GetDamageJumpHurtRate()));
    }
}
