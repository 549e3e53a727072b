/*
 * Checks how a monster reacts to hits, from hit stun and knockback to launch, bounce, lying and
 * getting up. A test typically applies a TestHit to Target, advances the arena in fixed steps, and
 * compares state, position or step counts. A hit changes the state at once, but timers and
 * movement need steps. The expected counts fit a step of 32 ms with durations rounded up, so 300
 * ms takes 10 steps. Attributes count in thousandths and raw positions in ten-thousandths, so
 * distance 500 is 5000 in x, measured from Target's start at 120,000.
 */
using static Frameward.Game.Config.Tables.Skills.BATTLE_EFFECT_ATTR_TYPE;

namespace Frameward.Game.Tests.Battle.Hits;

public class HitReactionTests : TwoMonsterTest
{
    /// <summary>
    /// Each read builds a new hit, so a test may change its Effect without affecting another.
    /// Distance 1000 at speed 4000 moves the unit one whole unit in 250 ms, and canFall turns the
    /// push into a fall.
    /// </summary>
    private static TestHit KnockdownHit => new(1, (ForceDist, 1000), (ForceSpeed, 4000)) { Effect = { canFall = true } };

    /// <summary>
    /// Stun and knockback run side by side and the longer one decides: distance 500 at speed 1000
    /// lasts 500 ms, or 16 steps, against 10 for a stun of 300 ms. At speed 4000 the push takes
    /// only 125 ms, so the stun of 600 ms sets the 19 steps. A negative speed reverses the
    /// direction. A hold comes before the push, so their times add up.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 0, 0, 0, 0)]
    [InlineData(300, 0, 0, 0, 10, 0)]
    [InlineData(300, 0, 500, 1000, 16, 5000)]
    [InlineData(600, 0, 500, 4000, 19, 5000)]
    [InlineData(300, 0, 500, 0, 10, 0)] // a knockback without speed is ignored, because it would never end
    [InlineData(300, 0, 320, -1000, 10, -3200)]
    [InlineData(0, 320, 0, 0, 10, 0)]
    [InlineData(0, 320, 320, 1000, 19, 3200)] // the knockback starts after the hold
    public void HitReactionEndsAfterHitStunAndKnockback(int hitStunMs, int holdMs, int distance, int speed, int steps, int knockbackDistance)
    {
        ApplyHit(new TestHit(1, (HardValue, hitStunMs), (NewHardValue, holdMs), (ForceDist, distance), (ForceSpeed, speed)));
        Assert.Equal(steps, RunUntilStateAndCountSteps(ACTION_STATE.Idle));
        Assert.Equal(120_000 + knockbackDistance, Target.GetPosition().x, tolerance: 20.0);
        Assert.Empty(RunStepsAndGetDisabledAbilities(Target));
    }

    [Theory]
    [InlineData(0, 1)]
    [InlineData(1, -1)]
    public void KnockbackDirectionDependsOnForceType(int forceType, int direction)
    {
        // Puts the attacker to the right of Target, which stands at 12. Type 0 still pushes
        // towards greater x, whereas type 1 pushes away from the attacker.
        Attacker.SetPosition(new FVector3(14f, 0, 0), true);
        // A bonus of 100 doubles the distance: 500 would move the unit by 5000 in x, but 10,000 is
        // expected.
        Attacker.Attr.OverlayFix(BATTLE_ATTR_TYPE.Extra, (int)BATTLE_EXTRA_ATTR.RepelDisEffectInt, 100);
        ApplyHit(new TestHit(1, (ForceDist, 500), (ForceSpeed, 4000)) { Effect = { forceType = forceType } });
        RunUntilStateAndCountSteps(ACTION_STATE.Idle);
        Assert.Equal(120_000 + direction * 10_000, Target.GetPosition().x, tolerance: 20.0);
    }

    [Fact]
    public void KnockbackEndsWhenUnitBecomesImmovable()
    {
        // The push would last 5 s. After 20 steps (640 ms) the stun of 300 ms is over and only the
        // push keeps the unit from Idle, so taking away BePush must end the reaction in the next
        // step.
        ApplyHit(new TestHit(1, (HardValue, 300), (ForceDist, 5000), (ForceSpeed, 1000)));
        Arena.RunSteps(20);
        Target.StateController.SetAbilityEnable(UNIT_ABILITY_TYPE.BePush, false);
        Assert.Equal(1, RunUntilStateAndCountSteps(ACTION_STATE.Idle));
    }

    [Theory]
    [InlineData(ACTION_STATE.Hurt)]
    [InlineData(ACTION_STATE.Float)]
    [InlineData(ACTION_STATE.Fall)]
    [InlineData(ACTION_STATE.Sleep)]
    [InlineData(ACTION_STATE.Dead)]
    public void SlowdownDoesNotChangeActionState(ACTION_STATE state)
    {
        // Sleep and Dead are not reached through a hit, so they are set up directly. That leaves
        // Fall as the one tested state for the default arm of the switch below.
        if (state == ACTION_STATE.Sleep)
            AddBuff(Target, BUFF_TYPE.Sleep, 1000);
        else if (state == ACTION_STATE.Dead)
            Target.ForceKill();
        else
            ApplyHit(state switch
            {
                ACTION_STATE.Hurt => new TestHit(1, (HardValue, 300)),
                ACTION_STATE.Float => TestHit.CreateLaunchHit(1, 6000),
                _ => KnockdownHit
            });
        Arena.RunSteps(2);
        PandoraSystem.SetAttenuationValue(Target.EntityIndex, (int)BATTLE_EXTRA_ATTR.MoveSpeedRate, -1, 2, 0, 1);
        Assert.Equal(state, State);
    }

    /// <summary>
    /// The second hit comes after 5 steps (160 ms). A plain stun of 640 ms is cut to the new 160
    /// ms, which is 5 steps. A hold set by NewHardValue keeps its remaining 480 ms, which is 15
    /// steps.
    /// </summary>
    [Theory]
    [InlineData(HardValue, 5)]
    [InlineData(NewHardValue, 15)]
    public void NewHitReplacesHitStunUnlessKnockbackIsPending(BATTLE_EFFECT_ATTR_TYPE first, int steps)
    {
        ApplyHit(new TestHit(1, (first, 640)));
        Arena.RunSteps(5);
        ApplyHit(new TestHit(1, (HardValue, 160)));
        Assert.Equal(steps, RunUntilStateAndCountSteps(ACTION_STATE.Idle));
    }

    /// <summary>Burning ground must not stop a launched unit, and must not keep a unit down or end its hit stun.</summary>
    [Theory]
    [InlineData(ACTION_STATE.Hurt, 0)]
    [InlineData(ACTION_STATE.Float, 0)]
    [InlineData(ACTION_STATE.Float, 200)]
    [InlineData(ACTION_STATE.Lying, 0)]
    public void HitWithoutMatchingForceOnlyDealsDamage(ACTION_STATE state, int hitStunMs)
    {
        // The second monster is the control: both get the same opening hit, but only Target is hit
        // again. Any difference in state or height then comes from the extra hits.
        var other = TestHit.CreateDummy(Arena, 14);
        foreach (var unit in new[] { Target, other })
            (state == ACTION_STATE.Hurt ? new TestHit(1, (HardValue, 640)) : TestHit.CreateLaunchHit(1, 6000)).Apply(Attacker, unit);
        RunUntilStateAndCountSteps(state);
        // The limit of 200 steps ends the loop if the control never gets back to Idle; the check
        // for Idle after the loop then fails for a Target that is stuck with it.
        for (int i = 0; i < 200 && other.GetCurActionStateId() != ACTION_STATE.Idle; i++)
        {
            // Hits only while Target is still in the tested state, so that a unit which has landed
            // or is getting up is not disturbed by a hit meant for the earlier phase.
            if (i % 5 == 4 && State == state)
                ApplyHit(new TestHit(1, (HardValue, hitStunMs)));
            Arena.RunSteps();
            Assert.Equal((other.GetCurActionStateId(), other.GetPosition().y), (State, Target.GetPosition().y));
        }
        Assert.Equal(ACTION_STATE.Idle, State);
        // Proves that the extra hits landed. Without this check, hits that did nothing at all
        // would pass the comparison above.
        Assert.True(Target.Attr.HP < other.Attr.HP);
    }

    [Theory]
    [InlineData(HardValue, true)]
    [InlineData(ForceDist, true)]
    [InlineData(ForceSpeed, false)] // has no effect without a distance
    public void AirborneUnitFlinchesIfHitStunsOrPushes(BATTLE_EFFECT_ATTR_TYPE type, bool isFlinching)
    {
        ApplyHit(TestHit.CreateLaunchHit(1, 6000));
        Arena.RunSteps(2);
        // Makes sure that the launch itself left no callback, so one found after the second hit
        // must come from that hit.
        Assert.Null(Target.AniController!.complete);
        ApplyHit(new TestHit(1, (type, 200)));
        Assert.Equal((ACTION_STATE.Float, isFlinching), (State, Target.AniController!.complete != null)); // only the hit clip has a callback
    }

    [Fact]
    public void UnitIsLaunchedEvenIfListenerOfExitEventStunsIt()
    {
        int exits = 0;
        Target.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnLuaExitActionState, (_, _) =>
        {
            // Stuns on the first exit only. The launch has to leave Stun again to reach Float, and
            // a stun on that exit too would work against the very change under test.
            if (exits++ == 0)
                Target.ActionStateController.EnterState(ACTION_STATE.Stun, [], true);
        });
        ApplyHit(TestHit.CreateLaunchHit(1, 6000));
        Assert.Equal(ACTION_STATE.Float, State);
    }

    /// <summary>
    /// The stun keeps running out during the freeze, but the unit stays in Hurt until the freeze
    /// ends. Of 1600 ms, the 10 frozen steps use up 320, and the remaining 1280 ms take 40 steps. A
    /// stun of 100 ms is long over by then, so the unit leaves Hurt almost at once.
    /// </summary>
    [Theory]
    [InlineData(100, 2)]
    [InlineData(1600, 40)]
    public void HitStunContinuesNormallyWhenFreezeEndsEarly(int hitStunMs, int expectedSteps)
    {
        ApplyHit(new TestHit(1, (HardValue, hitStunMs)));
        AddBuff(Target, BUFF_TYPE.Stone, 2500);
        Arena.RunSteps(10);
        Assert.Equal(ACTION_STATE.Hurt, State);
        // Removal goes by buff id, which here is 1000 plus the buff type.
        Target.BuffController.RemoveBuffWithIds([1000 + (int)BUFF_TYPE.Stone]);
        Assert.Equal(expectedSteps, RunUntilStateAndCountSteps(ACTION_STATE.Idle), tolerance: 1.0);
    }

    [Fact]
    public void BodyOnGroundDiesDespiteFurtherHits()
    {
        // Leaves 100 of 10,000 HP, so the next hit of 200 uses up the rest while the unit is in
        // the air. Death is then still pending when the body reaches the ground.
        ApplyHit(TestHit.CreateLaunchHit(9900, 6000));
        Arena.RunSteps(2);
        ApplyHit(new TestHit(200));
        RunUntilStateAndCountSteps(ACTION_STATE.Lying);
        // Alternates stuns and launches every 8 steps, since either could restart the reaction and
        // put death off. Five hits are the limit within which the unit must die.
        for (int i = 0; i < 5 && Target.IsAlive(); i++)
        {
            ApplyHit(i % 2 == 0 ? new TestHit(1, (HardValue, 300)) : TestHit.CreateLaunchHit(1, 6000));
            Arena.RunSteps(8);
        }
        Assert.True(Target.IsDead());
    }

    [Fact]
    public void AnimationRunsForwardsAfterWalkingBackwards()
    {
        foreach (var state in new[] { ACTION_STATE.Run, ACTION_STATE.Walk })
        {
            Target.ActionStateController.EnterState(state, [true], true);
            // Entering the same state again must keep the speed negative. If each entry flipped
            // the sign, the second one would make the animation run forwards.
            Target.ActionStateController.EnterState(state, [true], true);
            Assert.True(Target.AniController!.Speed < 0);
            Target.ActionStateController.EnterState(ACTION_STATE.Idle, [], true);
            Assert.Equal(1, Target.AniController.Speed);
        }
    }

    [Theory]
    [InlineData(BUFF_TYPE.Stun, "Hurt Stun Idle")]
    [InlineData(BUFF_TYPE.Sleep, "Hurt Lying Idle")]
    [InlineData(BUFF_TYPE.Stone, "Hurt Idle")]
    public void HitReactionDependsOnCrowdControl(BUFF_TYPE buff, string expected)
    {
        AddBuff(Target, buff, 1000);
        List<ACTION_STATE> states = [];
        // The first argument is the state being left, so the list shows the path of the unit in
        // order.
        Target.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnLuaExitActionState, (_, args) => states.Add((ACTION_STATE)args[0].Int));
        ApplyHit(new TestHit(1, (HardValue, 100), (ForceDist, 100), (ForceSpeed, 1000)));
        Arena.RunSteps(80);

        // Skips the state in which the hit found the unit, drops Idle and repeats, and appends the
        // final state. For Stun the exits are Stun, Hurt, Stun, which gives "Hurt Stun Idle". The
        // 80 steps (2560 ms) outlast the buff of 1000 ms.
        Assert.Equal(expected, string.Join(' ', states.Skip(1).Where(state => state != ACTION_STATE.Idle).Distinct().Append(State)));
        // Only the stunned unit is pushed; a sleeping or petrified one stays in place.
        Assert.Equal(buff == BUFF_TYPE.Stun, Target.GetPosition().x > 120_000);
    }

    [Fact]
    public void NonDamagingHitWakesSleepingUnit()
    {
        // The buff lasts a minute and no step runs before the check, so Lying can only come from
        // the hit and not from the buff running out.
        AddBuff(Target, BUFF_TYPE.Sleep, 60_000);
        ApplyHit(new TestHit(1) { Effect = { hitOutput = (int)HIT_OUTPUT_TYPE.REINFORCE } });
        Assert.Equal(ACTION_STATE.Lying, State);
    }

    /// <summary>
    /// An ordinary launch touches the ground twice, once before and once after the bounce, even if
    /// its upward speed is zero. With locked HP the first landing is final.
    /// </summary>
    [Theory]
    [InlineData(6000, false, 2)]
    [InlineData(0, false, 2)]
    [InlineData(6000, true, 1)]
    public void LaunchedUnitBouncesOnceUnlessHpIsLocked(int speed, bool isLocked, int expectedLandings)
    {
        int landings = 0;
        Target.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnHitGround, (_, _) => landings++);
        Target.SetLockHp(isLocked);
        ApplyHit(TestHit.CreateLaunchHit(1, speed, (HitFloatXForce, 3000), (FallBackBounceForceX, 1000)));
        RunUntilStateAndCountSteps(ACTION_STATE.Lying);

        Assert.Equal(expectedLandings, landings);
        Assert.True(Target.GetPosition().x > 120_000);
        // Rounds each phase up to whole steps before adding, because a phase ends on a step. With
        // steps of 32 ms, a phase of 100 ms counts as 4. Rounding the total instead would give too
        // few steps.
        Assert.Equal(Global.getUpDurations!.Sum(time => (time + Arena.StepMs - 1) / Arena.StepMs), RunUntilStateAndCountSteps(ACTION_STATE.Idle),
            tolerance: 1.0);
        Assert.Empty(RunStepsAndGetDisabledAbilities(Target));
    }

    /// <summary>
    /// A launch survives 40 steps (1.28 s) without gravity and goes on as Float. After 400 steps
    /// (12.8 s) it has been given up, and the unit is back on the ground in Idle.
    /// </summary>
    [Theory]
    [InlineData(40, true)]
    [InlineData(400, false)]
    public void LaunchIsCancelledIfGravityStaysDisabled(int weightlessSteps, bool isAirborne)
    {
        Target.StateController.SetAbilityEnable(UNIT_ABILITY_TYPE.Gravity, false);
        ApplyHit(TestHit.CreateLaunchHit(1, 6000));
        Arena.RunSteps(weightlessSteps);
        Target.StateController.SetAbilityEnable(UNIT_ABILITY_TYPE.Gravity, true);
        Arena.RunSteps(2);
        Assert.Equal((isAirborne, isAirborne ? ACTION_STATE.Float : ACTION_STATE.Idle), (Target.IsAboveBirthY(), State));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void FirstLaunchDecidesWhetherUnitCanBeJuggled(bool canContinue)
    {
        var launch = TestHit.CreateLaunchHit(1, 6000);
        launch.Effect.canContinueFloat = canContinue;
        ApplyHit(launch);
        Arena.RunSteps(5);
        ApplyHit(TestHit.CreateLaunchHit(1, 9000));
        // No step runs after the second launch, so gravity has not yet reduced its speed: 9000
        // reads as exactly 9 if the launch was accepted.
        Assert.Equal(canContinue, Target.GetJumpSpeed() == 9);
    }

    [Fact]
    public void HitPausesAirborneUnitForConfiguredDuration()
    {
        ApplyHit(TestHit.CreateLaunchHit(1, 6000));
        Arena.RunSteps(5);
        var pausedPosition = Target.GetPosition();
        ApplyHit(TestHit.CreateLaunchHit(1, 2000, (BreakFloatDuration, 400)));
        // A pause of 400 ms covers 12.5 steps and so fills 13. Until then the unit keeps its
        // position, and the new launch speed of 2 waits unspent.
        Arena.RunSteps(13);
        Assert.Equal((pausedPosition, new FFactor(2000)), (Target.GetPosition(), Target.GetJumpSpeed()));
    }

    [Fact]
    public void SlammedUnitBouncesTwice()
    {
        List<int> rebounds = [];
        ApplyHit(TestHit.CreateLaunchHit(1, 6000));
        Arena.RunSteps(5);
        // The event arrives when the rebound speed is already set, so each entry is the speed
        // after a landing: 7 from HitFloatYForce3, 3 from FallBackBounceForceY2, and 0 when the
        // unit stays down.
        Target.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnHitGround, (_, _) => rebounds.Add(Target.GetJumpSpeed().integer));
        ApplyHit(new TestHit(1, (HitFloatYForce2, -9000), (HitFloatYForce3, 7000), (FallBackBounceForceY2, 3000)) { Effect = { canPatGround = true } });
        RunUntilStateAndCountSteps(ACTION_STATE.Lying);
        Assert.Equal([7, 3, 0], rebounds);
    }

    [Fact]
    public void UnitIsInvulnerableWhileGettingUp()
    {
        ApplyHit(KnockdownHit);
        Assert.Equal((Global.fallTime + Arena.StepMs - 1) / Arena.StepMs, RunUntilStateAndCountSteps(ACTION_STATE.Lying));
        Assert.Equal(130_000, Target.GetPosition().x, tolerance: 20.0);

        var lying = Target.ActionStateController.GetCurState<LyingActionState>()!;
        Assert.True(Arena.RunStepsUntil(() => lying.GetCurLyingStatus() == LyingStatus.Crouch));
        // Hits during Crouch, while the unit can still be swept along the ground. The sweep
        // carries it on from 13 to beyond 13.2 before it stands up.
        ApplyHit(new TestHit(1, (SweepFloorYForce, 2000), (SweepFloorXForce, 3000)) { Effect = { canSweep = true } });
        Assert.Equal(LyingStatus.BeHurt, lying.GetCurLyingStatus());

        Assert.True(Arena.RunStepsUntil(() => lying.GetCurLyingStatus() == LyingStatus.Standup));
        Assert.True(Target.GetPosition().x > 132_000);
        Assert.False(Target.CanBeGrabbed() || Attacker.CanAttackTarget(Target, HIT_OUTPUT_TYPE.DAMAGE));
    }

    [Fact]
    public void MonsterStaysDownUntilFakeDeathEnds()
    {
        List<bool> fakeDeathEvents = [];
        Target.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnUnitFakeDeadStatus, (_, args) => fakeDeathEvents.Add(args[0].Bool));
        // Set before the knockdown, so that the unit is already playing dead when it lands. It
        // must then outlast 200 steps (6.4 s) in Lying and get up only once the flag is cleared
        // and the exit is requested.
        Target.SetFakeDead(true);
        ApplyHit(KnockdownHit);
        Arena.RunSteps(200);
        Assert.Equal(ACTION_STATE.Lying, State);

        Target.SetFakeDead(false);
        Target.ExitLyingFakeDead();
        RunUntilStateAndCountSteps(ACTION_STATE.Idle);
        Assert.Equal([true, false], fakeDeathEvents);
    }

    [Fact]
    public void MonsterThatPlaysDeadOnGroundDoesNotGetUpFirst()
    {
        // The limit of 200 per mille is 2000 of 10,000 HP. The ten hits below take 5000 in total,
        // which would normally make the unit rise with the buff, but playing dead must suppress
        // both.
        Target.LyingProtectData = new LyingProtectData(200, 1000 + (int)BUFF_TYPE.Bless, null);
        ApplyHit(TestHit.CreateLaunchHit(1000, 6000));
        RunUntilStateAndCountSteps(ACTION_STATE.Lying);
        Target.SetFakeDead(true);
        for (int i = 0; i < 10; i++)
        {
            ApplyHit(new TestHit(500));
            Arena.RunSteps(12);
            Assert.NotEqual(LyingStatus.Standup, Target.ActionStateController.GetCurState<LyingActionState>()?.GetCurLyingStatus());
        }
        Assert.False(Target.BuffController.HasBuff((int)BUFF_TYPE.Bless));
    }

    [Fact]
    public void CrouchEventsArePaired()
    {
        List<int> events = [];
        foreach (int type in new[] { (int)BATTLE_UNIT_EVENT.OnEnterLyingCrouch, (int)BATTLE_UNIT_EVENT.OnExitLyingCrouch })
            Target.EventDispatcher.AddListener(type, (id, _) => events.Add(id));
        ApplyHit(KnockdownHit);
        RunUntilStateAndCountSteps(ACTION_STATE.Lying);
        Assert.True(Arena.RunStepsUntil(() => events.Count > 0));
        // Cuts the crouch short with a launch. The exit event must come at once even though the
        // crouch did not end by itself.
        ApplyHit(TestHit.CreateLaunchHit(1, 6000));
        Assert.Equal([(int)BATTLE_UNIT_EVENT.OnEnterLyingCrouch, (int)BATTLE_UNIT_EVENT.OnExitLyingCrouch], events);
    }

    [Fact]
    public void RandomHitsDoNotAllocate()
    {
        // The hits are built once, up front, so that creating them does not count as allocation
        // during the fight. Each deals 1 damage, so Target survives both rounds.
        TestHit[] punches =
        [
            new(1, (HardValue, 200), (ForceDist, 100), (ForceSpeed, 2000)) { HaltFrame = 1 }, new(1, (NewHardValue, 100)), KnockdownHit,
            TestHit.CreateLaunchHit(1, 5000), TestHit.CreateLaunchHit(1, 3000, (NewHardValue, 100)),
                TestHit.CreateLaunchHit(1, 1000, (BreakFloatDuration, 150)),
            new(1, (HitFloatYForce2, -9000), (HitFloatYForce3, 4000), (SweepFloorYForce, 1000)) { Effect = { canPatGround = true, canSweep = true } },
        ];
        var random = new Random(7);
        // Reserves room in advance, because a list that grew during the measured round would
        // allocate.
        Target.m_UpdateDistList.Capacity = Target.m_LeftPushDis.Capacity = 4000;
        // The first round is a warm-up that fills whatever is created on first use; only the
        // second is measured. The fixed seed makes both rounds repeatable, though the second draws
        // different hits.
        Fight();
        Assert.Equal(0, AllocationCounter.CountAllocatedBytes(Fight));
        Assert.Equal(ACTION_STATE.Idle, State);
        Assert.Empty(RunStepsAndGetDisabledAbilities(Target));
        Assert.Empty(Arena.Errors);

        void Fight()
        {
            for (int series = 0; series < 40; series++)
            {
                for (int i = 0; i < 4; i++)
                {
                    ApplyHit(punches[random.Next(punches.Length)]);
                    Arena.RunSteps(random.Next(12));
                }
                // Gives the unit 130 steps (about 4 s) to recover before the next series, which is
                // also why Idle can be expected at the end.
                Arena.RunSteps(130);
            }
        }
    }
}
