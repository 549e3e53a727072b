/*
 * Runs skills in a simulated battle and checks how cast time, channelling, charging, cooldowns,
 * costs and interruptions decide which timeline plays and when a cast ends. A test usually
 * describes a skill in a config string, presses its slot or frees it by id, advances the arena in
 * fixed steps, then compares state, timeline name or cooldown. Battle time moves when steps are
 * run, so a check straight after a press sees the effect of the press alone. The expected numbers
 * fit a step of 32 ms and percentage reductions given in thousandths.
 */
using static Frameward.Game.Tests.Battle.Skills.SkillTestBattle;

namespace Frameward.Game.Tests.Battle.Skills;

public sealed class CastingTests
{
    private const string CastTimeFields = "singTime: 640, singSkillAction: 'Wait', delSingTimeOnHurt: 320";
    private const string ChanneledSkillFields = "isGuideSkill: true, guideTime: 640, delGuideTimeOnHurt: 320";
    /// <summary>
    /// The two stage times split a hold into three results: below 300 ms no stage is reached and
    /// the skill's own timeline plays, from 300 ms "Weak", from 600 ms "Strong".
    /// </summary>
    private const string ChargedSkillFields = """
        isCharge: true, chargingSA: 'Wait', maxChargeFreeTime: 1200, chargeStages: [{ time: 300, sa: 'Weak' }, { time: 600, sa: 'Strong' }]
        """;

    /// <summary>
    /// xUnit builds a new instance of the class for each test case, so timelines, skills and
    /// cooldowns added by one case do not reach another. "Plain" is not added here, yet it is what
    /// plays when AddSkill gets no timeline name.
    /// </summary>
    private readonly SkillTestBattle _battle = new SkillTestBattle().AddTimeline("Wait", 4, 4).AddTimeline("Weak", 3, 3).AddTimeline("Strong", 3, 3);

    /// <summary>
    /// Expected steps are the duration divided by 32 ms: 640 gives 20, and a reduction of 250
    /// thousandths leaves 480, hence 15. The hit comes after 5 steps. It takes 320 ms from a cast
    /// that has gathered 160, so the cast starts over and needs 5 + 20 = 25. A channel instead
    /// loses 320 ms of its length, leaving 10 steps.
    /// </summary>
    [Theory]
    [InlineData(CastTimeFields, 0, false, 20)]
    [InlineData(CastTimeFields, 250, false, 15)]
    [InlineData(CastTimeFields, 0, true, 25)] // the elapsed cast time cannot become negative
    [InlineData(ChanneledSkillFields, 0, false, 20)]
    [InlineData(ChanneledSkillFields, 0, true, 10)]
    public void HitsAndCastTimeReductionsChangeCastDuration(string skill, int reduction, bool isHurt, int steps)
    {
        var slot = _battle.AddSkill(A, skill).CreateSlot(A);
        slot.GetAllSkills()[0].ReduceSingCD(reduction);
        int ends = 0;
        _battle.PressSlot(slot, () => ends++);
        // Read after the press and before any step, so the same test can watch a cast or a channel
        // without naming the state.
        var state = _battle.State;
        _battle.Arena.RunSteps(5);
        if (isHurt)
            _battle.SkillController.OnHurt();

        // The 5 steps already run are added back to the count, and the state changes one step
        // after the full duration.
        Assert.Equal(steps + 1, 5 + _battle.RunUntilAndCountSteps(() => _battle.State != state));
        // Leaves time for the rest of the skill to play out, so a second end callback would also
        // be counted.
        _battle.Arena.RunSteps(20);
        Assert.Equal(1, ends);
        _battle.AssertIdleWithoutErrors();
    }

    [Fact]
    public void AnimationSpeedIsRestoredAfterChannel()
    {
        _battle.AddTimeline("Fast", 10, 10, "{ type: 'Animation', res: 'idle', clipPath: 'humanoid', speed: 2, endFrame: 9 }");
        _battle.PressSlot(_battle.AddSkill(A, ChanneledSkillFields, "Fast").CreateSlot(A));
        _battle.Arena.RunSteps(3);
        Assert.Equal(2, _battle.Hero.AniController!.Speed);
        _battle.RunUntilAndCountSteps(() => _battle.State == ACTION_STATE.Idle);
        Assert.Equal(1, _battle.Hero.AniController!.Speed);
    }

    /// <summary>
    /// At 32 ms per step, 8 steps are 256 ms (no stage), 10 are 320 and 17 are 544 (first stage). A
    /// reduction of 100 thousandths lowers the second threshold from 600 to 540, so the same 17
    /// steps now reach "Strong".
    /// </summary>
    [Theory]
    [InlineData(8, 0, "Plain")]
    [InlineData(10, 0, "Weak")]
    [InlineData(17, 0, "Weak")]
    [InlineData(17, 100, "Strong")]
    [InlineData(38, 0, "Strong")]
    public void ChargeTimeSelectsTimeline(int stepsHeld, int reduction, string expected)
    {
        var slot = _battle.AddSkill(A, ChargedSkillFields).CreateSlot(A);
        slot.GetAllSkills()[0].ReduceChargeCD(reduction);
        slot.OnPressDown();
        _battle.PressSlot(slot);
        _battle.Arena.RunSteps(stepsHeld);
        // 38 steps are 1216 ms, past maxChargeFreeTime, so the skill must fire by itself; the key
        // is released only in the shorter cases.
        if (stepsHeld * Arena.StepMs < 1200)
            slot.OnPressUp(0);
        _battle.Arena.RunSteps();
        Assert.Equal(expected, _battle.CurrentTimelineName);
    }

    /// <summary>
    /// The missed grab sits in a different place in each case: the cast action, the charging
    /// action, a stage reached at time 0, and the skill's main timeline.
    /// </summary>
    [Theory]
    [InlineData("singTime: 640, singSkillAction: 'Empty'", "Plain")]
    [InlineData("isCharge: true, chargingSA: 'Empty', maxChargeFreeTime: 900, chargeStages: [{ time: 300, sa: 'Weak' }]", "Plain")]
    [InlineData("isCharge: true, chargeStages: [{ time: 0, sa: 'Empty' }]", "Plain")]
    [InlineData("", "Far")]
    public void MissedGrabSwitchesTimelineInEveryCastPhase(string skill, string timeline)
    {
        // "Far" takes the longer route: its miss leads to "Fork", where the first combo has to win
        // over the second for "Empty" to play, and the miss in "Empty" leads to "Strong". Choosing
        // the second combo would play "Weak" instead.
        _battle.AddTimeline("Empty", 10, 15, CreateMissedGrabElement("Strong")).AddTimeline("Far", 10, 15, CreateMissedGrabElement("Fork"))
            .AddTimeline("Fork", 10, 15, """
            { type: 'Combo', comboAction: 'Empty', endFrame: 8, triggerCondition: 'LowerY', intValue: 100, comboFree: 'StopAction' },
            { type: 'Combo', comboAction: 'Weak', endFrame: 8 }
            """);
        var slot = _battle.AddSkill(A, skill, timeline).CreateSlot(A);
        slot.OnPressDown();
        _battle.PressSlot(slot);
        _battle.Arena.RunSteps(5);
        slot.OnPressUp(0);
        _battle.RunUntilAndCountSteps(() => _battle.CurrentTimelineName == "Strong");
        _battle.Arena.RunSteps(30);
        _battle.AssertIdleWithoutErrors();

        static string CreateMissedGrabElement(string next) =>
            $"{{ type: 'FrameGrab', endFrame: 8, isEmptyBreak: true, emptyBreakFrame: 2, emptyGrabChangeAction: '{next}' }}";
    }

    [Theory]
    [InlineData("")]
    [InlineData(CastTimeFields)]
    [InlineData(ChargedSkillFields)]
    [InlineData(ChanneledSkillFields)]
    public void InterruptedCastEndsOnce(string skill)
    {
        var slot = _battle.AddSkill(A, skill).CreateSlot(A);
        // Pressed once and never released, so the charged skill is still charging when it is
        // interrupted.
        slot.OnPressDown();
        Action[] breaks = [_battle.SkillController.ForceBreak, () => _battle.Hero.ActionStateController.EnterState(ACTION_STATE.Idle, [], true)];
        int ends = 0;
        _battle.Hero.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnLuaSkillFreeFinish, (_, _) => ends++);
        foreach (var interrupt in skill == "" ? breaks[..1] : breaks)
        {
            // Zero steps interrupts the cast before its first update, three steps interrupts it
            // while it is under way.
            foreach (int steps in (int[])[0, 3])
            {
                // The listener stays registered through all rounds, so the count has to start
                // again for each.
                ends = 0;
                _battle.PressSlot(slot);
                _battle.Arena.RunSteps(steps);
                Assert.True(_battle.SkillController.IsInSkillState());
                interrupt();
                _battle.Arena.RunSteps();
                _battle.AssertIdleWithoutErrors();
                // Runs longer than the 20 steps of an uninterrupted cast, so a finish event left
                // over from the broken cast would raise the count to 2.
                _battle.Arena.RunSteps(50);
                Assert.Equal(1, ends);
            }
        }
    }

    [Fact]
    public void SkillInterruptsOnlyInterruptibleCast()
    {
        // Only the first skill has breakSingConditions, so it can give way to the second, but not
        // the other way round.
        var hero = _battle.AddSkill(A, CastTimeFields + ", breakSingConditions: [6]").AddSkill(B, CastTimeFields, "Strong").Hero;
        hero.FreeSingleSkillBySkillId(A + 1);
        _battle.Arena.RunSteps(15);
        hero.FreeSingleSkillBySkillId(B + 1);
        _battle.Arena.RunSteps(15);
        hero.FreeSingleSkillBySkillId(A + 1); // the third cast does not interrupt the second one

        // The second cast has used 15 steps of its 20, and one more passes before the state
        // changes, leaving 6. Had the third cast taken over, the wait would be longer and "Plain"
        // would follow.
        Assert.Equal(6, _battle.RunUntilAndCountSteps(() => _battle.State != ACTION_STATE.SingSkill));
        Assert.Equal("Strong", _battle.CurrentTimelineName);
    }

    [Fact]
    public void SlotIsReleasedIfCastIsReplacedBeforeFirstFrame()
    {
        _battle.AddTimeline("Window", 10, 15, "{ type: 'Combo', comboAction: 'Weak', endFrame: 8 }");
        var slot = _battle.AddSkill(A, "enterPreIdss: [900200]", "Window").AddSkill(B, timeline: "Strong").CreateSlot(A);
        bool hasEnded = false;
        _battle.PressSlot(slot, () => hasEnded = true);
        // No step runs between the two presses, so the first cast is replaced before it is ever
        // updated; its end callback must still have fired by the next line.
        _battle.PressSlot(_battle.CreateSlot(B));
        Assert.Equal(("Strong", true), (_battle.CurrentTimelineName, hasEnded));

        // Lets "Strong" finish first, so the second press shows that the slot accepts a new cast.
        _battle.Arena.RunSteps(10);
        _battle.PressSlot(slot);
        Assert.Equal("Window", _battle.CurrentTimelineName);
    }

    [Fact]
    public void SkillFinishListenerCanStartNextCast()
    {
        var hero = _battle.AddSkill(A).AddSkill(B, timeline: "Strong").Hero;
        hero.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnLuaSkillFreeFinish, (_, args) =>
        {
            // The second skill raises the same event when it finishes; without this check it would
            // start itself again and the battle would not become idle.
            if (args[3].Int == A)
                hero.FreeSingleSkillBySkillId(B + 1);
        });
        hero.FreeSingleSkillBySkillId(A + 1);
        _battle.RunUntilAndCountSteps(() => _battle.CurrentTimelineName != "Plain");
        Assert.Equal("Strong", _battle.CurrentTimelineName);
        _battle.Arena.RunSteps(10);
        _battle.AssertIdleWithoutErrors();
    }

    /// <summary>
    /// All reductions are taken from the configured 10,000: 200 thousandths is 2000, the fixed part
    /// 500, the percentage modifier 1000 and the single-use modifier 300, which gives 6200. A
    /// minimum of 7000 overrides that result.
    /// </summary>
    [Theory]
    [InlineData(6000, 6200)]
    [InlineData(7000, 7000)]
    public void CooldownReductionsRespectMinimum(int minimum, int expected)
    {
        var skill = _battle.AddSkill(A, $"cdTime: 10000, minCD: {minimum}").CreateSlot(A).GetAllSkills()[0];
        var modifiers = _battle.Hero.SkillExtraData;
        skill.ReduceCD(200, true, false, 500);
        modifiers.AddSkillExtraData((int)SKILL_EXTRA_TYPE.SkillCDPercentage, 100, -1, [0]);
        modifiers.AddSkillExtraData((int)SKILL_EXTRA_TYPE.SkillCDFix, 300, 1, [A]);
        // Must have no effect: if this modifier counted, the result would fall by another 999.
        modifiers.AddSkillExtraData((int)SKILL_EXTRA_TYPE.SkillCDFix, 999, -1, [B, 0]);

        // GetCdTime is not a pure read. The first call uses up the modifier with one use, so the
        // second loses its 300 and gives 6500, while the modifiers added with -1 remain.
        Assert.Equal((expected, Math.Max(6500, minimum)), (skill.GetCdTime(), skill.GetCdTime()));
    }

    [Fact]
    public void ReductionByConfiguredCooldownKeepsLimitedModifiers()
    {
        var skill = _battle.AddSkill(A, "cdTime: 10000").CreateSlot(A).GetAllSkills()[0];
        _battle.Hero.SkillExtraData.AddSkillExtraData((int)SKILL_EXTRA_TYPE.SkillCDPercentage, 500, 1, [A]);
        // No cooldown is running, so this one-time reduction must neither consume the limited
        // modifier nor linger. The first read is then 5000 thanks to the modifier, the second the
        // full 10,000.
        skill.ReduceCD(100, isConfigCd: true, once: true, 0);
        Assert.Equal((5000, 10_000), (skill.GetCdTime(), skill.GetCdTime()));
    }

    [Fact]
    public void MonsterSkillCooldownCanBeReduced()
    {
        var monster = _battle.AddSkill(A, "cdTime: 10000, cost: { hp: 1 }").CreateDummy(9);
        monster.FreeSingleSkillBySkillId(A + 1);
        _battle.Arena.RunSteps(125);
        // The second argument decides whether the cooldown is taken into account.
        Assert.Equal((false, true), (monster.CanFreeSkill(A + 1, true), monster.CanFreeSkill(A + 1, false)));

        monster.ReduceCD(0, 300, false, true, 0);
        // HasCoolTime counts elapsed time: 125 steps give 4000, and 300 thousandths of the
        // remaining 6000 add 1800. The flat 4200 below then completes the 10,000.
        Assert.Equal(5800, monster.GetSkill(A + 1)!.HasCoolTime);
        monster.ReduceCD(A + 1, 0, false, true, 4200);
        Assert.True(monster.CanFreeSkill(A + 1, true));
    }

    [Fact]
    public void CastConsumesHpAndSingleUseModifier()
    {
        var slot = _battle.AddSkill(A, "cost: { hp: 30 }").AddSkill(B, "cost: { hp: 99999999 }").CreateSlot(A);
        var skill = slot.GetAllSkills()[0];
        var hp = _battle.Hero.Attr.HP;
        _battle.Hero.SkillExtraData.AddSkillExtraData((int)SKILL_EXTRA_TYPE.FinalDamage, 70, 1, [A]);
        // This cost exceeds the hero's HP, so the press must be refused; otherwise the HP check
        // below would not find exactly 30 missing.
        _battle.PressSlot(_battle.CreateSlot(B));
        _battle.PressSlot(slot);
        // UniHash differs from cast to cast, so it is saved before the next press replaces it. The
        // bonus of 70 stays tied to the first cast, and the second gets 0.
        int first = skill.UniHash;
        Assert.Equal(hp - 30, _battle.Hero.Attr.HP);

        _battle.Arena.RunSteps(20);
        _battle.PressSlot(slot);
        Assert.Equal((70, 0), (skill.GetSkillExtraDamage(first), skill.GetSkillExtraDamage(skill.UniHash)));
    }

    [Fact]
    public void CastWithoutRequiredItemIsRejected()
    {
        var skill = _battle.AddSkill(A, "costItem: { itemId: 77, num: 1 }").CreateSlot(A).GetAllSkills()[0];
        // The same skill passes when the last argument is false, so the refusal below comes from
        // the item check and not from cooldown or state.
        Assert.True(_battle.Hero.CanFreeSkill(skill, out _, true, false));
        Assert.False(_battle.Hero.CanFreeSkill(skill, out string tip, true, true));
        Assert.Equal("skillCostNotEnough", tip);
    }

    [Fact]
    public void CooldownOfZeroEndsInNextStep()
    {
        _battle.AddSkill(A, "cdTime: 10000");
        var monster = _battle.CreateDummy(9);
        // The reduction is larger than the whole 10,000 cooldown, and it is added before the cast
        // so that it applies when the cooldown starts.
        monster.SkillExtraData.AddSkillExtraData((int)SKILL_EXTRA_TYPE.SkillCDFix, 99_999, 1, [A]);
        monster.FreeSingleSkillBySkillId(A + 1);
        _battle.Arena.RunSteps(2);
        Assert.False(monster.GetSkill(A + 1)!.IsCoolDowning);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void ReductionOfSlotCooldownIsFractionOfRemainingTime(bool once)
    {
        var slot = _battle.AddSkill(A, "cdTime: 10000").CreateSlot(A);
        _battle.PressSlot(slot);
        _battle.Arena.RunSteps(125);
        int remaining = slot.GetCdLeftTime();
        slot.GetAllSkills()[0].ReduceCD(300, false, once, 0);
        // After 4000 ms about 6000 remain, and 300 thousandths of that leaves about 4200. The
        // tolerance of 1 covers integer rounding.
        Assert.Equal(remaining - remaining * 3 / 10, slot.GetCdLeftTime(), 1.0);
    }

    [Fact]
    public void CastTimeReturnsWhenReductionIsRemoved()
    {
        var slot = _battle.AddSkill(A, CastTimeFields).CreateSlot(A);
        var skill = slot.GetAllSkills()[0];
        // 1000 thousandths removes the whole cast time, so the skill state is reached within three
        // steps. Casting twice shows that the reduction is not used up by a cast.
        skill.ReduceSingCD(1000);
        for (int cast = 0; cast < 2; cast++)
        {
            _battle.PressSlot(slot);
            _battle.Arena.RunSteps(3);
            Assert.Equal(ACTION_STATE.Skill, _battle.State);
            _battle.RunUntilAndCountSteps(() => _battle.State == ACTION_STATE.Idle);
        }
        skill.ClearExtraSingCD();
        _battle.PressSlot(slot);
        _battle.Arena.RunSteps(3);
        Assert.Equal(ACTION_STATE.SingSkill, _battle.State);
    }

    [Fact]
    public void InputWindowDependsOnFollowUpTimeline()
    {
        var slot = _battle.AddTimeline("Long", 20, 25).AddSkill(A).CreateSlot(A);
        _battle.PressSlot(slot);
        // Read before the switch, because GetStopInputTime follows the timeline that is playing;
        // under "Long" it must be twice as large.
        int opensAt = slot.GetAllSkills()[0].GetStopInputTime(false);
        slot.GetAllSkills()[0].FreeComboSkillAction("Long");
        Assert.Equal(("Long", 2 * opensAt), (_battle.CurrentTimelineName, slot.GetAllSkills()[0].GetStopInputTime(false)));
    }

    [Fact]
    public void LastStandInterruptsCastAndEndsWithLastStandSkill()
    {
        var lastStand = _battle.AddSkill(A).AddSkill(B, "featType: 1, featTypeParms: [100, 2]", "Strong").CreateSlot(B).GetAllSkills()[0];
        var hero = _battle.Hero;
        _battle.PressSlot(_battle.CreateSlot(A));
        hero.SetIsGuiXi(true, lastStand);
        // Checked without running a step: the current cast stops at once, and the last-stand skill
        // waits for FreeGuiXiSkill.
        Assert.Equal(("", true), (_battle.CurrentTimelineName, hero.IsPrepareFreeGuiXi()));

        hero.FreeGuiXiSkill();
        Assert.Equal(("Strong", false), (_battle.CurrentTimelineName, hero.IsGuiXi));
    }

    [Fact]
    public void CastingDoesNotAllocateAfterWarmUp()
    {
        _battle.AddTimeline("T", 5, 8, $"{CreateAttackBoxJson(1, "isGroup: true, isSetGrabTag: true, grabTag: 'Prey'")}, {{ type: 'BreakFreer' }}",
            "isEnterAir: true, airForceY: 2000");
        var slot = _battle.AddSkill(A, CastTimeFields + ", preInputDetectTime: 60, comboPreDetectTime: 40", "T").CreateSlot(A);
        var arena = _battle.Arena;
        var dummy = _battle.CreateDummy(7);
        dummy.StateController.SetAbilityEnable(UNIT_ABILITY_TYPE.BePush, false); // otherwise its list of pushes may grow and allocate
        // Warm-up casts let caches and lists reach their final size, so that the measured cast
        // shows the steady state.
        for (int i = 0; i < 6; i++)
            Cast();
        Assert.Equal(0, AllocationCounter.CountAllocatedBytes(Cast));
        // Shows that the measured cast really hit the dummy, so the damage path was part of the
        // measurement.
        Assert.True(dummy.Attr.HP < dummy.Attr.GetMaxHp());

        void Cast()
        {
            // Restores full HP before each cast, so damage does not add up over the repeated
            // casts.
            dummy.Attr.ChangeHp(dummy.Attr.GetMaxHp(), 0, default, false, false, false);
            _battle.PressSlot(slot);
            Assert.True(_battle.SkillController.IsInSkillState());
            arena.RunSteps(60);
        }
    }
}
