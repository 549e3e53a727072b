using static Frameward.Game.Config.Tables.Skills.BATTLE_EFFECT_ATTR_TYPE;

namespace Frameward.Game.Tests.Battle.Hits;

public class ReactionTests : Duel
{
    private static Punch Felling => new(1, (ForceDist, 1000), (ForceSpeed, 4000)) { Effect = { canFall = true } };

    [Theory]
    [InlineData(0, 0, 0, 0, 0, 0)]
    [InlineData(300, 0, 0, 0, 10, 0)]
    [InlineData(300, 0, 500, 1000, 16, 5000)]
    [InlineData(600, 0, 500, 4000, 19, 5000)]
    [InlineData(300, 0, 500, 0, 10, 0)] // a push without speed would never end
    [InlineData(300, 0, 320, -1000, 10, -3200)]
    [InlineData(0, 320, 0, 0, 10, 0)]
    [InlineData(0, 320, 320, 1000, 19, 3200)] // a stop comes before its push
    public void AStaggerLastsUntilStiffnessAndPushAreOver(int hard, int stop, int distance, int speed, int steps, int way)
    {
        Strike(new Punch(1, (HardValue, hard), (NewHardValue, stop), (ForceDist, distance), (ForceSpeed, speed)));
        Assert.Equal(steps, StepsTo(ACTION_STATE.Idle));
        Assert.Equal(120_000 + way, Target.GetPosition().x, tolerance: 20.0);
        Assert.Empty(LostAbilities(Target));
    }

    [Theory]
    [InlineData(0, 1)]
    [InlineData(1, -1)]
    public void APushGoesWithTheBlowOrAwayFromIt(int forceType, int direction)
    {
        Attacker.SetPosition(new FVector3(14f, 0, 0), true);
        Attacker.Attr.OverlayFix(BATTLE_ATTR_TYPE.Extra, (int)BATTLE_EXTRA_ATTR.RepelDisEffectInt, 100);
        Strike(new Punch(1, (ForceDist, 500), (ForceSpeed, 4000)) { Effect = { forceType = forceType } });
        StepsTo(ACTION_STATE.Idle);
        Assert.Equal(120_000 + direction * 10_000, Target.GetPosition().x, tolerance: 20.0);
    }

    [Fact]
    public void WhoCanNoLongerBePushedSlidesNoLongerThanHeIsStiff()
    {
        Strike(new Punch(1, (HardValue, 300), (ForceDist, 5000), (ForceSpeed, 1000)));
        Arena.Steps(20);
        Target.StateController.SetAbilityEnable(UNIT_ABILITY_TYPE.BePush, false);
        Assert.Equal(1, StepsTo(ACTION_STATE.Idle));
    }

    [Theory]
    [InlineData(ACTION_STATE.Hurt)]
    [InlineData(ACTION_STATE.Float)]
    [InlineData(ACTION_STATE.Fall)]
    [InlineData(ACTION_STATE.Sleep)]
    [InlineData(ACTION_STATE.Dead)]
    public void AScriptThatSlowsAUnitDoesNotPutItOnItsFeet(ACTION_STATE state)
    {
        if (state == ACTION_STATE.Sleep)
            AddBuff(Target, BUFF_TYPE.Sleep, 1000);
        else if (state == ACTION_STATE.Dead)
            Target.ForceKill();
        else
            Strike(state switch { ACTION_STATE.Hurt => new Punch(1, (HardValue, 300)), ACTION_STATE.Float => Punch.Launch(1, 6000), _ => Felling });
        Arena.Steps(2);
        PandoraSystem.SetAttenuationValue(Target.EntityIndex, (int)BATTLE_EXTRA_ATTR.MoveSpeedRate, -1, 2, 0, 1);
        Assert.Equal(state, State);
    }

    [Theory]
    [InlineData(HardValue, 5)]
    [InlineData(NewHardValue, 15)]
    public void AFurtherHitReplacesAStaggerButNotAStop(BATTLE_EFFECT_ATTR_TYPE first, int steps)
    {
        Strike(new Punch(1, (first, 640)));
        Arena.Steps(5);
        Strike(new Punch(1, (HardValue, 160)));
        Assert.Equal(steps, StepsTo(ACTION_STATE.Idle));
    }

    [Theory]
    [InlineData(BUFF_TYPE.Stun, "Hurt Stun Idle")]
    [InlineData(BUFF_TYPE.Sleep, "Hurt Lying Idle")]
    [InlineData(BUFF_TYPE.Stone, "Hurt Idle")]
    public void AHitOnADisabledUnitLeadsThroughItsOwnStates(BUFF_TYPE buff, string expected)
    {
        AddBuff(Target, buff, 1000);
        List<ACTION_STATE> states = [];
        Target.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnLuaExitActionState, (_, args) => states.Add((ACTION_STATE)args[0].Int));
        Strike(new Punch(1, (HardValue, 100), (ForceDist, 100), (ForceSpeed, 1000)));
        Arena.Steps(80);

        Assert.Equal(expected, string.Join(' ', states.Skip(1).Where(state => state != ACTION_STATE.Idle).Distinct().Append(State)));
        Assert.Equal(buff == BUFF_TYPE.Stun, Target.GetPosition().x > 120_000);
    }

    [Fact]
    public void AHitThatDoesNotStaggerWakesASleeperToo()
    {
        AddBuff(Target, BUFF_TYPE.Sleep, 60_000);
        Strike(new Punch(1) { Effect = { hitOutput = (int)HIT_OUTPUT_TYPE.REINFORCE } });
        Assert.Equal(ACTION_STATE.Lying, State);
    }

    [Theory]
    [InlineData(6000, false, 2)]
    [InlineData(0, false, 2)]
    [InlineData(6000, true, 1)]
    public void AThrownUnitBouncesOnceUnlessItsHpIsLocked(int speed, bool isLocked, int expectedLandings)
    {
        int landings = 0;
        Target.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnHitGround, (_, _) => landings++);
        Target.SetLockHp(isLocked);
        Strike(Punch.Launch(1, speed, (HitFloatXForce, 3000), (FallBackBounceForceX, 1000)));
        StepsTo(ACTION_STATE.Lying);

        Assert.Equal(expectedLandings, landings);
        Assert.True(Target.GetPosition().x > 120_000);
        Assert.Equal(Global.getUpDurations!.Sum(time => (time + Arena.Step - 1) / Arena.Step), StepsTo(ACTION_STATE.Idle), tolerance: 1.0);
        Assert.Empty(LostAbilities(Target));
    }

    [Theory]
    [InlineData(40, true)]
    [InlineData(400, false)]
    public void AThrownUnitWithoutWeightWaitsForItButNotForGood(int weightlessSteps, bool flies)
    {
        Target.StateController.SetAbilityEnable(UNIT_ABILITY_TYPE.Gravity, false);
        Strike(Punch.Launch(1, 6000));
        Arena.Steps(weightlessSteps);
        Target.StateController.SetAbilityEnable(UNIT_ABILITY_TYPE.Gravity, true);
        Arena.Steps(2);
        Assert.Equal((flies, flies ? ACTION_STATE.Float : ACTION_STATE.Idle), (Target.IsAboveBirthY(), State));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void TheFirstBlowDecidesWhetherAUnitCanBeJuggled(bool canContinue)
    {
        var launch = Punch.Launch(1, 6000);
        launch.Effect.canContinueFloat = canContinue;
        Strike(launch);
        Arena.Steps(5);
        Strike(Punch.Launch(1, 9000));
        Assert.Equal(canContinue, Target.GetJumpSpeed() == 9);
    }

    [Fact]
    public void AHoldKeepsAUnitInTheAirAndThenThrowsItOn()
    {
        Strike(Punch.Launch(1, 6000));
        Arena.Steps(5);
        var held = Target.GetPosition();
        Strike(Punch.Launch(1, 2000, (BreakFloatDuration, 400)));
        Arena.Steps(13);
        Assert.Equal((held, new FFactor(2000)), (Target.GetPosition(), Target.GetJumpSpeed()));
    }

    [Fact]
    public void ASlamReboundsWithoutUsingUpTheBounce()
    {
        List<int> rebounds = [];
        Strike(Punch.Launch(1, 6000));
        Arena.Steps(5);
        Target.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnHitGround, (_, _) => rebounds.Add(Target.GetJumpSpeed().integer));
        Strike(new Punch(1, (HitFloatYForce2, -9000), (HitFloatYForce3, 7000), (FallBackBounceForceY2, 3000)) { Effect = { canPatGround = true } });
        StepsTo(ACTION_STATE.Lying);
        Assert.Equal([7, 3, 0], rebounds);
    }

    [Fact]
    public void AFelledUnitSlidesIsKeptDownByHitsAndRisesUntouchable()
    {
        Strike(Felling);
        Assert.Equal((Global.fallTime + Arena.Step - 1) / Arena.Step, StepsTo(ACTION_STATE.Lying));
        Assert.Equal(130_000, Target.GetPosition().x, tolerance: 20.0);

        var lying = Target.ActionStateController.GetCurState<LyingActionState>()!;
        Assert.True(Arena.StepsUntil(() => lying.GetCurLyingStatus() == LyingStatus.Crouch));
        Strike(new Punch(1, (SweepFloorYForce, 2000), (SweepFloorXForce, 3000)) { Effect = { canSweep = true } });
        Assert.Equal(LyingStatus.BeHurt, lying.GetCurLyingStatus());

        Assert.True(Arena.StepsUntil(() => lying.GetCurLyingStatus() == LyingStatus.Standup));
        Assert.True(Target.GetPosition().x > 132_000);
        Assert.False(Target.CanBeGrabbed() || Attacker.CanAttackTarget(Target, HIT_OUTPUT_TYPE.DAMAGE));
    }

    [Fact]
    public void AMonsterPlaysDeadUntilItIsToldToRise()
    {
        List<bool> told = [];
        Target.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnUnitFakeDeadStatus, (_, args) => told.Add(args[0].Bool));
        Target.SetFakeDead(true);
        Strike(Felling);
        Arena.Steps(200);
        Assert.Equal(ACTION_STATE.Lying, State);

        Target.SetFakeDead(false);
        Target.ExitLyingFakeDead();
        StepsTo(ACTION_STATE.Idle);
        Assert.Equal([true, false], told);
    }

    [Fact]
    public void AnyMixOfBlowsEndsOnTheFeetWithEveryAbilityAndWithoutGarbage()
    {
        Punch[] blows =
        [
            new(1, (HardValue, 200), (ForceDist, 100), (ForceSpeed, 2000)) { HaltFrame = 1 }, new(1, (NewHardValue, 100)), Felling,
            Punch.Launch(1, 5000), Punch.Launch(1, 3000, (NewHardValue, 100)), Punch.Launch(1, 1000, (BreakFloatDuration, 150)),
            new(1, (HitFloatYForce2, -9000), (HitFloatYForce3, 4000), (SweepFloorYForce, 1000)) { Effect = { canPatGround = true, canSweep = true } },
        ];
        var dice = new Random(7);
        Target.m_UpdateDistList.Capacity = Target.m_LeftPushDis.Capacity = 4000;
        Fight();
        Assert.Equal(0, Garbage.Of(Fight));
        Assert.Equal(ACTION_STATE.Idle, State);
        Assert.Empty(LostAbilities(Target));
        Assert.Empty(Arena.Errors);

        void Fight()
        {
            for (int series = 0; series < 40; series++)
            {
                for (int i = 0; i < 4; i++)
                {
                    Strike(blows[dice.Next(blows.Length)]);
                    Arena.Steps(dice.Next(12));
                }
                Arena.Steps(130);
            }
        }
    }
}
