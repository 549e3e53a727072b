/*
 * Checks what a hit does besides moving its target: damage and healing, events, buffs, threat,
 * combos, interrupted skills, hit stop and death. Tests set up attributes, buffs or abilities on
 * the units, apply a TestHit and read the results, often without running a step because damage is
 * dealt at once. Target starts with 10,000 HP, so expected values are written as what is left of
 * that. Rates count per mille, so a bonus of 500 adds one half. Tests about combos and statistics
 * use Arena.Hero, whose uid is the key to the statistics.
 */
using static Frameward.Game.Config.Tables.Skills.BATTLE_EFFECT_ATTR_TYPE;

namespace Frameward.Game.Tests.Battle.Hits;

public class HitTests : TwoMonsterTest
{
    /// <summary>
    /// Hits add and remove buffs by id, while HasBuff asks for the type. The tests therefore add
    /// 1010 and look for BUFF_TYPE.Blind.
    /// </summary>
    private const int ClubSkillId = 30100, BlindBuffId = 1010;

    [Theory]
    [InlineData(HIT_OUTPUT_TYPE.DAMAGE, UNIT_CAMP.Hero, true)]
    [InlineData(HIT_OUTPUT_TYPE.DAMAGE, UNIT_CAMP.Enemy, false)] // for example by a confused ally
    [InlineData(HIT_OUTPUT_TYPE.REINFORCE, UNIT_CAMP.Hero, false)]
    public void OnlyDamageByEnemiesIsThreat(HIT_OUTPUT_TYPE output, UNIT_CAMP attackerCamp, bool isThreat)
    {
        Attacker.SetCamp(attackerCamp);
        ApplyHit(new TestHit(100) { Skill = Attacker.GetSkill(ClubSkillId), Effect = { hitOutput = (int)output } });
        // Target has met only one attacker, so rank 1 is either that attacker or empty.
        Assert.Equal(isThreat ? Attacker : null, Target.GetHatredBySortIndex(1));
    }

    /// <summary>
    /// Each entry is an event id with its receiver, a for the attacker and t for the target, in
    /// order of arrival. A disabled BeDamage ability and the avoid buff must look the same from
    /// outside, whereas a disabled BeHit ability stops the hit after two events.
    /// </summary>
    [Theory]
    [InlineData("lands", "t98 a101 a7 a4 t27 a61 t1 t26 a9 a60 t42", ATTACKRESULT_TYPE.Normal)]
    [InlineData("kills", "t98 a101 a7 a4 t27 a61 a19 t1 t26 a9 a19 a8 a53", ATTACKRESULT_TYPE.Normal)]
    [InlineData("heals", "t98 a101 a7 a104 a61 a60", ATTACKRESULT_TYPE.Normal)]
    [InlineData("has no damage", "t98 a101 a7 a4 t27 t28 a29", ATTACKRESULT_TYPE.None)]
    [InlineData("cannot damage", "t98 a101 a7 a4 t27 t28 a65", ATTACKRESULT_TYPE.Avoid)]
    [InlineData("is avoided", "t98 a101 a7 a4 t27 t28 a65", ATTACKRESULT_TYPE.Avoid)]
    [InlineData("cannot hit", "t98 a101", ATTACKRESULT_TYPE.None)]
    [InlineData("hits a dead target", "", ATTACKRESULT_TYPE.None)]
    public void HitEventsAreSentInOrder(string hitCase, string expected, ATTACKRESULT_TYPE result)
    {
        // 10,000 is the full HP of Target, so that one hit kills. The recovery of 50 matters only
        // when the hit heals.
        var punch = new TestHit(hitCase == "kills" ? 10_000 : 100, (RecoverFixedValue, 50)) { Skill = Attacker.GetSkill(ClubSkillId) };
        punch.Effect.hasDamage = hitCase != "has no damage";
        punch.Effect.hitOutput = (int)(hitCase == "heals" ? HIT_OUTPUT_TYPE.REINFORCE : HIT_OUTPUT_TYPE.DAMAGE);
        Target.StateController.SetDisableAbility(UNIT_ABILITY_TYPE.BeDamage, hitCase == "cannot damage");
        Target.StateController.SetDisableAbility(UNIT_ABILITY_TYPE.BeHit, hitCase == "cannot hit");
        if (hitCase == "is avoided")
            AddBuff(Target, BUFF_TYPE.DamageAvoid, 1000);
        if (hitCase == "hits a dead target")
            Target.ForceKill();
        // Recording starts after the setup, so events raised by adding the buff or by the forced
        // kill do not appear in the list.
        List<string> receivedEvents = [];
        // Id 52 is in none of the expected lists, so listening for it checks that it is not sent.
        foreach (int type in new[] { 1, 4, 7, 8, 9, 19, 26, 27, 28, 29, 42, 52, 53, 60, 61, 65, 98, 101, 104 })
        {
            Attacker.EventDispatcher.AddListener(type, (id, _) => receivedEvents.Add($"a{id}"));
            Target.EventDispatcher.AddListener(type, (id, _) => receivedEvents.Add($"t{id}"));
        }

        ApplyHit(punch);

        Assert.Equal(expected, string.Join(' ', receivedEvents));
        // Counts a critical hit as a normal one, so that a critical does not fail the test.
        Assert.Equal(result, Target.BeHitState == ATTACKRESULT_TYPE.Critical ? ATTACKRESULT_TYPE.Normal : Target.BeHitState);
    }

    [Fact]
    public void HeroReactsToHitDuringRevivalProtection()
    {
        var hero = Arena.Hero;
        int maxHp = hero.Attr.HP, events = 0;
        hero.IsRebirthProtect = true;
        hero.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnLuaHurted, (_, _) => events++);
        // The hit still counts as landed: it returns true, stuns, adds its buff and raises the
        // hurt event once. Only the loss of HP is suppressed.
        Assert.True(new TestHit(100, (HardValue, 500)) { EffectAttributes = { buffIds = [BlindBuffId] } }.Apply(Attacker, hero));
        Assert.Equal((maxHp, 1, ACTION_STATE.Hurt, true),
            (hero.Attr.HP, events, hero.GetCurActionStateId(), hero.BuffController.HasBuff((int)BUFF_TYPE.Blind)));
        Assert.Equal(0, BattleMain.Instance.Statistics!.GetBeHitCount(hero.GetUid())); // hits that cost no HP are neither counted nor shown
    }

    /// <summary>The attacker misses every second hit on average.</summary>
    [Fact]
    public void MissedHitAddsNeitherBuffsNorCombo()
    {
        int landed = 0, combos = 0;
        AddAttributeBonus(Target, BATTLE_HIGH_ATTR.DodgeRate, 1000);
        Arena.Hero.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnComboRefresh, (_, _) => combos++);
        for (int i = 0; i < 40; i++)
        {
            var punch = new TestHit(1) { EffectAttributes = { buffIds = [BlindBuffId] } };
            bool hasLanded = punch.Apply(Arena.Hero, Target);
            landed += hasLanded ? 1 : 0;
            Assert.Equal(hasLanded, Target.BeHitState is ATTACKRESULT_TYPE.Normal or ATTACKRESULT_TYPE.Critical);
            Assert.Equal(hasLanded, Target.BuffController.HasBuff((int)BUFF_TYPE.Blind));
            // Clears the buff before the next try; otherwise one landed hit would make the
            // following misses look as if they had added it.
            Target.BuffController.RemoveBuffWithIds([BlindBuffId]);
        }
        // Makes sure that both outcomes occurred, as otherwise half of the checks in the loop
        // would prove nothing. At even odds, 40 equal results in a row are practically impossible.
        Assert.InRange(landed, 1, 39);
        Assert.Equal(landed, combos);
    }

    /// <summary>Such effects exist only for their buffs.</summary>
    [Fact]
    public void HitWithoutDamageAddsBuffs()
    {
        Assert.True(new TestHit(1) { Effect = { hasDamage = false }, EffectAttributes = { buffIds = [BlindBuffId] } }.Apply(Attacker, Target));
        Assert.True(Target.BuffController.HasBuff((int)BUFF_TYPE.Blind));
    }

    [Fact]
    public void HealingHitWorksOnDodgingTargetAndTriggersNoElectricity()
    {
        // Takes 1000 HP first, because healing would not show at full HP. The electricity buff is
        // added afterwards, so this hit cannot set it off.
        ApplyHit(new TestHit(1000));
        AddBuff(Target, BUFF_TYPE.Electricity, 5000, """{ "type": 2, "value": 100 }""");
        Target.StateController.SetDisableAbility(UNIT_ABILITY_TYPE.BeDamage, true);
        ApplyHit(new TestHit(1, (RecoverFixedValue, 50)) { Effect = { hitOutput = (int)HIT_OUTPUT_TYPE.REINFORCE } });
        // Repeats the heal with damage allowed again, so that nothing but the kind of hit keeps
        // the electricity from firing. 9000 plus two heals of 50 gives 9100.
        Target.StateController.SetDisableAbility(UNIT_ABILITY_TYPE.BeDamage, false);
        ApplyHit(new TestHit(1, (RecoverFixedValue, 50)) { Effect = { hitOutput = (int)HIT_OUTPUT_TYPE.REINFORCE } });
        Assert.Equal(9100, Target.Attr.HP);
    }

    /// <summary>
    /// Target stands at 12 and faces left, so an attacker at 14 hits its back. The rates are added
    /// and not multiplied: 1000 * (1 + 0.25 + 0.5) = 1750 from the front, where multiplying would
    /// give 1875, and 1000 * (1 + 0.25 + 1) = 2250 from behind.
    /// </summary>
    [Theory]
    [InlineData(10, 1750)]
    [InlineData(12, 1750)] // at the same x, the attacker counts as being on the left
    [InlineData(14, 2250)]
    public void FrontAndBackHitsUseSeparateDamageRates(float attackerX, int expected)
    {
        Attacker.SetPosition(new FVector3(attackerX, 0, 0), true);
        AddAttributeBonus(Attacker, BATTLE_HIGH_ATTR.AtkRate, 250);
        AddAttributeBonus(Target, BATTLE_HIGH_ATTR.FaceDamageRate, 500);
        AddAttributeBonus(Target, BATTLE_HIGH_ATTR.BackDamageRate, 1000);
        ApplyHit(new TestHit(1000));
        Assert.Equal(10_000 - expected, Target.Attr.HP);
    }

    [Fact]
    public void FixedDamageAndHealingAreDividedByHpDisplayScale()
    {
        // Sets the scale to 3, as 3000 stands for 3.0. The hit of 301 then costs 100 HP with the
        // fraction dropped, and the face rate of -900 does not lessen it.
        Target.Attr.SetOriginProperty((int)BATTLE_ATTR_TYPE.Extra, (int)BATTLE_EXTRA_ATTR.HpRateInt, new FFactor(3000));
        AddAttributeBonus(Target, BATTLE_HIGH_ATTR.FaceDamageRate, -900);
        ApplyHit(new TestHit(301));
        Assert.Equal(9900, Target.Attr.HP);

        // Healing by rate is not divided: 5 per mille of 10,000 is 50. The fixed 32 is divided by
        // 3 and gives 10, so 9900 becomes 9960.
        Target.RecoverRateHp(5, 0);
        Target.RecoverHp(32, 0);
        Assert.Equal(9960, Target.Attr.HP);
    }

    [Fact]
    public void ExtraDamageAppliesOnlyToNextHit()
    {
        // The attacker deals half as much again, so each hit costs 150. The extra 7 is not raised
        // by this rate and is used up by the first hit: 150 + 7 + 150 = 307.
        Attacker.Attr.OverlayFix(BATTLE_ATTR_TYPE.Abnormal, (int)BATTLE_ABNORMAL_ATTR.AddDamageRate, FFactor.half);
        Attacker.AddAttackTargetExtraDamageRate(Target.EntityIndex, 7);
        ApplyHit(new TestHit(100));
        ApplyHit(new TestHit(100));
        Assert.Equal(10_000 - 307, Target.Attr.HP);
    }

    [Fact]
    public void ExtraDamageAddedWhileItIsDealtAppliesToNextHit()
    {
        Attacker.AddAttackTargetExtraDamageRate(Target.EntityIndex, 7);
        // Reacts to the extra damage itself, while it is being dealt. The new 11 must neither join
        // the current hit nor be wiped when the old 7 is cleared: the first hit costs 107 and the
        // second 111, together 218.
        Target.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnLuaHpChange, (_, args) =>
        {
            if (args[0].Int == -7)
                Attacker.AddAttackTargetExtraDamageRate(Target.EntityIndex, 11);
        });
        ApplyHit(new TestHit(100));
        Assert.Equal(10_000 - 107, Target.Attr.HP);
        ApplyHit(new TestHit(100));
        Assert.Equal(10_000 - 218, Target.Attr.HP);
    }

    [Fact]
    public void LinkedDamageIsCountedInDisplayedHp()
    {
        var hero = Arena.Hero;
        var partner = TestHit.CreateDummy(Arena, 14);
        // One HP of the partner counts as four displayed ones. The statistics must therefore add
        // its loss times 4 to the loss of Target, whose scale is left alone.
        partner.Attr.SetOriginProperty((int)BATTLE_ATTR_TYPE.Extra, (int)BATTLE_EXTRA_ATTR.HpRateInt, new FFactor(4000));
        AddBuff(Target, BUFF_TYPE.DamageJump, 1000, $$"""{ "type": 6, "value": {{partner.EntityIndex}} }""");
        hero.AddAttackTargetExtraDamageRate(partner.EntityIndex, 10);
        int partnerHp = partner.Attr.HP;
        new TestHit(1000).Apply(hero, Target);
        Assert.Equal(10_000 - Target.Attr.HP + 4L * (partnerHp - partner.Attr.HP), BattleMain.Instance.Statistics!.GetHurtAmount(hero.GetUid()));
        // More than the 10 extra must be lost, which shows that the linked damage reached the
        // partner as well.
        Assert.True(partner.Attr.HP < partnerHp - 10);
    }

    [Fact]
    public void HitAlsoDamagesUnitLinkedByDamageJumpBuff()
    {
        var hero = Arena.Hero;
        TestHit.SetMaxAndCurrentHp(hero, 10_000);
        Arena.RunSteps();
        int before = hero.Attr.HP;
        AddBuff(hero, BUFF_TYPE.DamageJump, 1000, $$"""{ "type": 6, "value": {{Target.EntityIndex}} }""");
        AddAttributeBonus(Attacker, BATTLE_HIGH_ATTR.DexRate, 1000);

        new TestHit(1000, (HardValue, 300)).Apply(Attacker, hero);

        // The damage is not shared out: the hero and the linked monster lose the full 1000 each.
        // The hero also stays in Idle although the hit carries a stun of 300 ms.
        Assert.Equal((1000, 9000, ACTION_STATE.Idle), (before - hero.Attr.HP, Target.Attr.HP, hero.GetCurActionStateId()));
    }

    /// <summary>
    /// Only a hit with stun time, on a unit whose BeFaceHurt ability is enabled, breaks the skill.
    /// In the other two cases the skill must go on as if nothing had happened.
    /// </summary>
    [Theory]
    [InlineData(300, true, ACTION_STATE.Hurt)]
    [InlineData(0, true, ACTION_STATE.Skill)]
    [InlineData(300, false, ACTION_STATE.Skill)]
    public void HitStunInterruptsSkillUnlessFrontIsProtected(int hitStunMs, bool isUnprotected, ACTION_STATE expected)
    {
        Target.StateController.SetDisableAbility(UNIT_ABILITY_TYPE.BeFaceHurt, !isUnprotected);
        // The skill runs for two steps first, so that the hit meets it in progress.
        Target.FreeSkillBySkillId(ClubSkillId, 0, null);
        Arena.RunSteps(2);
        ApplyHit(new TestHit(1, (HardValue, hitStunMs)));
        Assert.Equal((expected, expected == ACTION_STATE.Skill), (State, Target.SkillController.IsInSkillAction()));
    }

    [Fact]
    public void KnockdownInterruptsAttackerAndFellsIt()
    {
        Target.FreeSkillBySkillId(ClubSkillId, 0, null);
        Arena.RunSteps(2);
        // Carries stun, push and fall together, so the result also shows that the fall takes
        // precedence over Hurt.
        ApplyHit(new TestHit(1, (HardValue, 300), (ForceDist, 1000), (ForceSpeed, 4000)) { Effect = { canFall = true } });
        Assert.Equal(ACTION_STATE.Fall, State);
    }

    [Theory]
    [InlineData(300, 3)]
    [InlineData(0, 0)]
    public void HitStopRequiresHitStun(int hitStunMs, int stoppedSteps)
    {
        ApplyHit(new TestHit(1, (HardValue, hitStunMs)) { HaltFrame = 2 });
        Arena.RunSteps(5);
        // AliveTime stands still during hit stop. With a HaltFrame of 2, three of the five steps
        // are lost, so both units have aged by 2 steps. Without stun, HaltFrame has no effect and
        // all five count.
        Assert.All([Attacker, Target], unit => Assert.Equal((5 - stoppedSteps) * Arena.StepMs, unit.AliveTime));
    }

    [Fact]
    public void HighDamageKillsAirborneUnitImmediately()
    {
        var other = TestHit.CreateDummy(Arena, 14);
        // Leaves Target 100 HP, which the later hit of 200 uses up. Target is then only marked for
        // death and dies after landing, so its last state before Dead is Lying. The other unit
        // takes 10,000 in one hit and dies in the air.
        ApplyHit(TestHit.CreateLaunchHit(9900, 6000));
        TestHit.CreateLaunchHit(1, 6000).Apply(Attacker, other);
        Arena.RunSteps(2);
        ApplyHit(new TestHit(200));
        new TestHit(10_000).Apply(Attacker, other);

        Assert.True(other.IsDead());
        Assert.True(Target.IsAlive() && Target.IsReadyDead());
        RunUntilStateAndCountSteps(ACTION_STATE.Dead);
        Assert.Equal(ACTION_STATE.Lying, Target.ActionStateController.GetLastStateId());
    }

    [Fact]
    public void UnitWithZeroHpDiesEvenIfKeptAirborne()
    {
        ApplyHit(TestHit.CreateLaunchHit(9900, 6000));
        Arena.RunSteps(2);
        ApplyHit(new TestHit(200));
        // Launches the body again every 20 steps, which would keep it from landing for good if
        // death waited for the ground alone. It must die within 20 launches.
        for (int i = 0; i < 20 && Target.IsAlive(); i++)
        {
            ApplyHit(TestHit.CreateLaunchHit(1, 6000));
            Arena.RunSteps(20);
        }
        Assert.True(Target.IsDead());
    }

    [Fact]
    public void AttackersWithoutUidAreCountedSeparately()
    {
        BattleMonster[] summons = [TestHit.CreateDummy(Arena, 14), TestHit.CreateDummy(Arena, 16)];
        foreach (var summon in summons)
        {
            // Both attackers share uid 0. If they were told apart by uid, the second would be
            // taken for the first, and removing one would remove both.
            summon.monsterData.uid = 0;
            Target.AddAttacker(summon);
        }
        int type = summons[0].monsterData.config.attDis;
        Assert.Equal(2, Target.GetAttackerNum(type));
        Target.RemoveAttacker(summons[0]);
        Assert.Equal(1, Target.GetAttackerNum(type));
    }

    [Fact]
    public void SummonDiesWithOwnerOnlyIfConfigured()
    {
        // Both summons have the same master, so the live link is the only difference that can
        // decide which of them dies.
        BattleMonster linked = TestHit.CreateDummy(Arena, 14), free = TestHit.CreateDummy(Arena, 16);
        linked.SetLiveLink(true);
        linked.MasterId = free.MasterId = Target.EntityIndex;
        Target.ForceKill();
        Assert.Equal((true, false), (linked.IsDead(), free.IsDead()));
    }

    [Fact]
    public void HeroComboCountResetsAfterInterval()
    {
        List<int> combos = [];
        Arena.Hero.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnComboRefresh, (_, args) => combos.Add(args[0].Int));
        foreach (int wait in new[] { 0, 0, 0, Global.battleComboInterval })
        {
            // Runs at least one step between hits. The division rounds down, so the extra step
            // also carries the last wait past the whole interval, which resets the count to 0.
            Arena.RunSteps(wait / Arena.StepMs + 1);
            new TestHit(1).Apply(Arena.Hero, Target);
        }
        Assert.Equal([0, 1, 2, 0], combos);
    }

    [Fact]
    public void TimelineHurtBoxReplacesDefaultHurtBox()
    {
        var own = Target.GetWorldHurtBox();
        var ducking = new SkillActionHurtBoxItem { hurtBoxes = new() { [0] = new() { Offset = [1, 0.25f, 0], Size = [1, 0.5f, 1] } } };
        Target.PlaySkillAction(new SkillActionData(new SkillActionDataBase { logicTotalFrame = 4, totalFrame = 4, elementList = [ducking] }));
        Arena.RunSteps();
        // Target faces left, so the offset of 1 is mirrored and the center lies at 12 - 1 = 11.
        Assert.Equal(new FVector3(11f, 0.25f, 0), Target.GetWorldHurtBox().GetCenter());
        Arena.RunSteps(2);
        Assert.Equal(own, Target.GetWorldHurtBox());
        // Compares the height of the default box with the config, to three decimal places.
        Assert.Equal(Target.monsterData.config.staticHurtBoxSizes![1], own.GetSize().fy, 3);
    }
}
