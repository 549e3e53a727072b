/*
 * Covers the behaviour specific to single buff types, from periodic damage and healing to crowd
 * control, damage avoidance and reversed controls. Each test hands its buffs to a BuffFixture as
 * JSON, where the position in the text gives the id, adds them to the owner, and runs logic steps
 * until the moment of interest. A buff with the default duration of 1000 is still active after 31
 * steps and gone after 32. Tests with random damage seed the static BattleRandom right before they
 * add a buff.
 */
using static Frameward.Game.Tests.Battle.Buffs.BuffFixture;

namespace Frameward.Game.Tests.Battle.Buffs;

public class BuffTypeTests
{
    [Theory]
    [InlineData(BUFF_TYPE.Bleeding, false, 1, 300)]
    [InlineData(BUFF_TYPE.Bleeding, true, 1, 450)]
    [InlineData(BUFF_TYPE.Bane, true, 1, 300)]
    [InlineData(BUFF_TYPE.Burn, false, 4, 150)]
    [InlineData(BUFF_TYPE.Electricity, false, 1, 0)]
    public void PeriodicDamageDependsOnBuffType(BUFF_TYPE type, bool isRunning, int hpRate, int lostHp)
    {
        // Two intervals of 1000 fit into 2100, so the total of 300 comes from two beats of 150.
        var fixture = new BuffFixture($"{{ buffType: {(int)type}, duration: 2100, heartInterval: 1000, hurt: 100, rate: 50 }}");
        fixture.Owner.Attr.SetOriginProperty((int)BATTLE_ATTR_TYPE.Extra, (int)BATTLE_EXTRA_ATTR.HpRateInt, new FFactor(hpRate * 1000));
        fixture.AddBuff(1);
        // Running raises the bleeding total by half, from 300 to 450, but leaves Bane at 300.
        if (isRunning)
            fixture.Owner.Move(new FFactor(0), true, false);
        // One step short of the first beat. Adding the buff must not deal damage by itself.
        fixture.RunSteps(31);
        Assert.Equal(0, fixture.LostHp);
        fixture.RunSteps(32);
        Assert.Equal(lostHp, fixture.LostHp);
    }

    [Fact]
    public void FlatAttackBonusCanExceedTwoMillion()
    {
        var fixture = new BuffFixture($"{{ {GetAttackBonusJson(3_000_000)} }}");
        fixture.AddBuff(1);
        // The dummy's own attack of 100 is added to the bonus without loss of precision or
        // overflow.
        Assert.Equal(3_000_100, fixture.OwnerAttack);
    }

    [Fact]
    public void BleedingResistanceReducesBleedingDamage()
    {
        var fixture = new BuffFixture("{ buffType: 9, battleEffectId: 10101 }, { buffType: 7, battleEffectId: 10101 }");
        var defence = DataManager.GetContainer<AttributeListingsConfig>().GetBuffDefAttr(BUFF_DEFATTR_TYPE.Damage, BUFF_TYPE.Bleeding)!;
        // The attribute id comes from the configuration, so the test applies the 50 points to
        // whichever attribute guards against bleeding.
        fixture.Owner.Attr.OverlayFix(BATTLE_ATTR_TYPE.Extra, defence.subId, 50);
        BattleRandom.SetSeed(3);
        var bane = fixture.AddAndGetBuff(1);
        // Repeating the seed gives buff 2 the same roll as buff 1, so the two differ only by the
        // resistance. The damage is fixed when the buff is added; calling GetDamage again must not
        // draw a new random number.
        BattleRandom.SetSeed(3);
        // The lower bound of 10 keeps the halved value well above zero, so the comparison below
        // means something.
        Assert.InRange(bane.GetDamage(), 10, MaxHp);
        Assert.Equal((bane.GetDamage() / 2, DAMAGE_TYPE.Physics), (fixture.AddAndGetBuff(2).GetDamage(), bane.DamageType));
    }

    [Fact]
    public void BuffAddedDuringRevivalProtectionDealsDamageLater()
    {
        var fixture = new BuffFixture("{ buffType: 9, battleEffectId: 10101 }");
        // Protection is active while the buff is added, which is when its damage is rolled. A roll
        // of 0 would stay with the buff even after the protection has ended.
        fixture.Owner.IsRebirthProtect = true;
        Assert.InRange(fixture.AddAndGetBuff(1).GetDamage(), 1, MaxHp);
    }

    [Fact]
    public void BurnDamagesAlliesWithinRadius()
    {
        var fixture = new BuffFixture("{ buffType: 8, heartInterval2: 320, hurt2: 7, radius: 60000 }");
        // The owner stands at x = 10, so the distances are 5.9 and 6. A radius of 60000
        // corresponds to 6, and a unit exactly at that distance is not hit.
        BattleMonster near = fixture.CreateDummy(15.9f), atRim = fixture.CreateDummy(16);
        int heroHp = fixture.Arena.Hero.Attr.HP;
        fixture.AddBuff(1);
        fixture.RunSteps(20);
        // Two beats of 320 fit into 20 steps, which costs the near dummy 2 * 7 = 14. The owner has
        // no damage of its own configured and loses nothing, and the hero is not an ally.
        Assert.Equal((MaxHp - 14, MaxHp, 0, heroHp), (near.Attr.HP, atRim.Attr.HP, fixture.LostHp, fixture.Arena.Hero.Attr.HP));
    }

    [Theory]
    [InlineData(5249, 10)]
    [InlineData(5250, 11)]
    public void ElectricityHitLimitDependsOnDuration(int duration, int hits)
    {
        var fixture = new BuffFixture($"{{ buffType: 6, duration: {duration}, hurt: 10 }}");
        fixture.AddBuff(1);
        // More hits than either limit allows, so the lost HP reveals the limit. Both cases fit
        // duration / 500 rounded to the nearest integer: 10.498 becomes 10, and 10.5 becomes 11.
        for (int i = 0; i < 15; i++)
        {
            fixture.Buffs.ActorBeHit(fixture.Caster, isDamage: true);
            fixture.RunSteps();
        }
        Assert.Equal(10 * hits, fixture.LostHp);
    }

    [Fact]
    public void RecoverBuffHealsWithoutChangingAttributes()
    {
        // The entries are a fixed amount of 30, a share of 0.05 of the maximum HP, and a value for
        // another attribute that must have no effect.
        var fixture = new BuffFixture("""
            { buffType: 21, isStartHeart: true, attrPropertys: [
                { mainType: 2, subType: 0, value: 30 }, { mainType: 2, subType: 0, value: 0.05, numType: 1 }, { mainType: 2, subType: 2, value: 9 }] }
            """);
        fixture.ChangeHp(-2000);
        fixture.AddBuff(1);
        // 30 + 0.05 * 10000 = 530 HP are restored at once, because isStartHeart is set.
        Assert.Equal((2000 - 530, MaxHp, 100), (fixture.LostHp, fixture.Owner.Attr.GetMaxHp(), fixture.OwnerAttack));
    }

    /// <summary>Otherwise, a buff that is renewed all the time, for example by an aura, would heal each time.</summary>
    [Fact]
    public void RecoverBuffThatReplacesAnotherDoesNotHealImmediately()
    {
        var fixture = new BuffFixture(
            "{ buffType: 21, isStartHeart: true, attrPropertys: [{ mainType: 2, subType: 0, value: 0.05, numType: 1 }] }",
            new BuffFixture.StackingRule(BUFF_TYPE.Recover, BUFF_TYPE.Recover, BUFF_ADDITION_STATUS.Normal, (int)BUFF_COEXIT_TYPE.CoexitOne,
                (int)BUFF_COEXIT_ONE_TYPE.New));
        fixture.ChangeHp(-2000);
        fixture.AddBuff(1);
        fixture.AddBuff(1);
        // One heal of 500 from the first buff. A second one would leave only 1000 lost.
        Assert.Equal(1500, fixture.LostHp);
    }

    [Theory]
    [InlineData(BUFF_TYPE.Stun, ACTION_STATE.Stun)]
    [InlineData(BUFF_TYPE.CoexistStun, ACTION_STATE.Stun)]
    [InlineData(BUFF_TYPE.Sleep, ACTION_STATE.Sleep)]
    public void CrowdControlChangesActionStateUntilItEnds(BUFF_TYPE type, ACTION_STATE state)
    {
        var fixture = new BuffFixture($"{{ buffType: {(int)type}, limitAbilitiys: [1] }}");
        fixture.AddBuff(1);
        // The last step at which a buff of default length still holds, so the state must not end
        // early.
        fixture.RunSteps(31);
        Assert.Equal(state, fixture.Owner.GetCurActionStateId());
        // The buff is about to end, but the way back to Idle may take additional steps, hence the
        // generous limit.
        Assert.True(fixture.Arena.RunStepsUntil(() => fixture.Owner.GetCurActionStateId() == ACTION_STATE.Idle, 100));
    }

    [Theory]
    [InlineData(BUFF_TYPE.Stun, true)]
    [InlineData(BUFF_TYPE.Stone, true)]
    [InlineData(BUFF_TYPE.Frozen, true)]
    [InlineData(BUFF_TYPE.Sleep, true)]
    [InlineData(BUFF_TYPE.Constraint, false)]
    public void AllCrowdControlExceptConstraintInterruptsSkill(BUFF_TYPE type, bool isSkillInterrupted)
    {
        var fixture = new BuffFixture($"{{ buffType: {(int)type} }}");
        var hero = fixture.Arena.Hero;
        // Lets the hero complete a logic step before the cast; the step after the cast puts the
        // skill into action.
        fixture.RunSteps();
        hero.FreeSkillBySlotId((int)SKILL_SLOT.Normal, 0, null);
        fixture.RunSteps();
        // Without this check, a cast that never started would look like an interrupted one.
        Assert.True(hero.SkillController.IsInSkillAction());
        BuffControl.TryAddBuff(1, 0, 0, fixture.Caster, hero, false, null);
        Assert.Equal(!isSkillInterrupted, hero.SkillController.IsInSkillAction());
    }

    [Fact]
    public void AnimationResumesAfterLastFreezeBuff()
    {
        var fixture = new BuffFixture("{ buffType: 13, duration: 300 }, { buffType: 12 }");
        // The pause of two frames runs out while both buffs are active. The animation must not
        // resume at that point.
        fixture.Owner.PauseFrame(2);
        fixture.AddBuff(1);
        fixture.AddBuff(2);
        fixture.RunSteps(20);
        // The first buff lasts only 300, so one buff is left, and it alone must keep the animation
        // stopped.
        Assert.Equal((1, 0f), (fixture.Buffs.BuffCount, fixture.Owner.AniController!.Speed));
        fixture.RunSteps(20);
        Assert.Equal(1, fixture.Owner.AniController.Speed);
    }

    [Theory]
    [InlineData(27, true)]
    [InlineData(15, false)]
    public void FreezeStopsAnimationOfAttackingUnit(int frame, bool isHit)
    {
        var fixture = new BuffFixture("{ buffType: 13, duration: 1000 }");
        fixture.Owner.FreeSkillBySkillId(30100, 0, null);
        // Freezes the owner at a chosen frame of its skill. The step limit makes the test fail
        // instead of running forever if the frame is not reached.
        Assert.True(fixture.Arena.RunStepsUntil(() => fixture.Owner.SkillController.m_CurLogicFrame >= frame, 60));
        // In this case the owner is also struck just before the freeze, so a hit reaction competes
        // for control of the animation.
        if (isHit)
            new TestHit(1, (BATTLE_EFFECT_ATTR_TYPE.HardValue, 300)).Apply(fixture.Caster, fixture.Owner);
        fixture.AddBuff(1);
        // The speed is checked before each step, starting right after the buff was added, so even
        // a single moving frame is noticed.
        for (int step = 0; step < 20; step++)
        {
            Assert.Equal(0, fixture.Owner.AniController!.Speed);
            fixture.RunSteps();
        }
        fixture.RunSteps(20);
        Assert.Equal(1, fixture.Owner.AniController!.Speed);
    }

    [Theory]
    [InlineData(5, 94, 400)]
    [InlineData(6, 1, 0)]
    public void StoneBuffDealsDamageUnlessPlayerBreaksFree(int presses, int steps, int lostHp)
    {
        var fixture = new BuffFixture("{ buffType: 12, duration: 3000, hurt: 400 }");
        // Three seconds times a coefficient of 2 make six presses. Five are not enough, and the
        // buff deals its damage when it runs out after 94 steps.
        Global.stoneBuffCoefficient = 2;
        var stone = (StoneBuff)fixture.AddAndGetBuff(1);
        for (int i = 0; i < presses; i++)
            stone.StoneClick(false);
        fixture.RunSteps(steps);
        Assert.Equal((0, lostHp), (fixture.Buffs.BuffCount, fixture.LostHp));
    }

    [Fact]
    public void SleepInvisibilityAndDamageAvoidanceEndWhenHit()
    {
        var fixture = new BuffFixture("{ buffType: 14 }, { buffType: 24 }, { buffType: 27, intValue: 2 }");
        BaseBuff[] buffs = [fixture.AddAndGetBuff(1), fixture.AddAndGetBuff(2), fixture.AddAndGetBuff(3)];
        Assert.False(fixture.Owner.Avatar.IsShow);
        // Sleep and invisibility end through the hit and the event below, while avoidance only
        // ends when its charges are used up.
        fixture.Buffs.ActorBeHit(fixture.Caster, isDamage: true);
        fixture.Owner.EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnHurted);
        fixture.Buffs.GetDamageAvoidBuff()!.AvoidDamage();
        // One of two charges is used, so the third buff is not dead yet.
        Assert.Equal([true, true, false], buffs.Select(buff => buff.IsDead));

        fixture.Buffs.GetDamageAvoidBuff()!.AvoidDamage();
        // Dead buffs are taken off the list in the next step, which also makes the owner visible
        // again.
        fixture.RunSteps();
        Assert.Equal((0, true), (fixture.Buffs.BuffCount, fixture.Owner.Avatar.IsShow));
    }

    [Fact]
    public void AddingDamageBuffUsesNoChargeOfDamageAvoidance()
    {
        // The second buff gets its damage from a battle effect that is calculated when it is
        // added. That calculation must not count as a hit, or the single charge would be gone.
        var fixture = new BuffFixture($"{{ buffType: 27, intValue: 1 }}, {{ battleEffectId: 20101 }}");
        fixture.AddBuff(1);
        Assert.NotEqual(0, fixture.AddAndGetBuff(2).GetDamage());
        Assert.NotNull(fixture.Buffs.GetDamageAvoidBuff());
    }

    [Fact]
    public void ControlsStayReversedIfConfusionIsRenewed()
    {
        var fixture = new BuffFixture("{ buffType: 15 }");
        var old = fixture.AddAndGetBuff(1);
        // The old buff is dead but still in the list when the new one starts. Its cleanup in the
        // next step must not undo the reversal that the new buff needs.
        old.SetDead(false);
        fixture.AddBuff(1);
        fixture.RunSteps();
        // 180 degrees means reversed movement. One buff is left, so the old one has already been
        // cleaned up.
        Assert.Equal((1, 180), (fixture.Buffs.BuffCount, fixture.Owner.GetMovePositiveAngle()));
        fixture.RunSteps(40);
        Assert.Equal(0, fixture.Owner.GetMovePositiveAngle());
    }

    [Fact]
    public void DamageJumpTargetIsReadFromFirstObjectArgument()
    {
        var fixture = new BuffFixture("{ buffType: 29, intValue: 300 }");
        // The array in front is skipped, the first object names the caster by its entity index,
        // and the object after it is ignored.
        fixture.AddBuff(1, "[{ type: 6, value: 5 }]", $"{{ type: 6, value: {fixture.Caster.EntityIndex} }}", "{ type: 6, value: 9 }");
        Assert.Equal((fixture.Caster, 300), (fixture.Buffs.GetDamageJumpTarget(), fixture.Buffs.GetDamageJumpHurtRate()));
    }
}
