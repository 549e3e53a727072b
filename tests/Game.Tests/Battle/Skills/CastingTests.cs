using static Frameward.Game.Tests.Battle.Skills.Stage;

namespace Frameward.Game.Tests.Battle.Skills;

public sealed class CastingTests
{
    private const string Sing = "singTime: 640, singSkillAction: 'Wait', delSingTimeOnHurt: 320";
    private const string Channel = "isGuideSkill: true, guideTime: 640, delGuideTimeOnHurt: 320";
    private const string Charge = """
        isCharge: true, chargingSA: 'Wait', maxChargeFreeTime: 1200, chargeStages: [{ time: 300, sa: 'Weak' }, { time: 600, sa: 'Strong' }]
        """;

    private readonly Stage _stage = new Stage().Timeline("Wait", 4, 4).Timeline("Weak", 3, 3).Timeline("Strong", 3, 3);

    [Theory]
    [InlineData(Sing, 0, false, 20)]
    [InlineData(Sing, 250, false, 15)]
    [InlineData(Sing, 0, true, 25)] // set back to its start, not beyond
    [InlineData(Channel, 0, false, 20)]
    [InlineData(Channel, 0, true, 10)]
    public void ATimedStepLastsAsLongAsReductionsAndHurtsLeaveIt(string skill, int reduction, bool isHurt, int steps)
    {
        var slot = _stage.Skill(A, skill).Slot(A);
        slot.GetAllSkills()[0].ReduceSingCD(reduction);
        int ends = 0;
        _stage.Press(slot, () => ends++);
        var state = _stage.State;
        _stage.Arena.Steps(5);
        if (isHurt)
            _stage.Player.OnHurt();

        Assert.Equal(steps + 1, 5 + _stage.StepsUntil(() => _stage.State != state));
        _stage.Arena.Steps(20);
        Assert.Equal(1, ends);
        _stage.AssertAtRest();
    }

    [Theory]
    [InlineData(8, 0, "Plain")]
    [InlineData(10, 0, "Weak")]
    [InlineData(17, 0, "Weak")]
    [InlineData(17, 100, "Strong")]
    [InlineData(38, 0, "Strong")]
    public void TheTimeHeldChoosesTheTimelineOfACharge(int stepsHeld, int reduction, string expected)
    {
        var slot = _stage.Skill(A, Charge).Slot(A);
        slot.GetAllSkills()[0].ReduceChargeCD(reduction);
        slot.OnPressDown();
        _stage.Press(slot);
        _stage.Arena.Steps(stepsHeld);
        if (stepsHeld * Arena.Step < 1200)
            slot.OnPressUp(0);
        _stage.Arena.Steps();
        Assert.Equal(expected, _stage.Playing);
    }

    [Theory]
    [InlineData("singTime: 640, singSkillAction: 'Empty'", "Plain")]
    [InlineData("isCharge: true, chargingSA: 'Empty', maxChargeFreeTime: 900, chargeStages: [{ time: 300, sa: 'Weak' }]", "Plain")]
    [InlineData("isCharge: true, chargeStages: [{ time: 0, sa: 'Empty' }]", "Plain")]
    [InlineData("", "Far")]
    public void EveryTimelineOfASkillCanLeadToAnother(string skill, string timeline)
    {
        _stage.Timeline("Empty", 10, 15, EmptyGrab("Strong")).Timeline("Far", 10, 15, EmptyGrab("Fork")).Timeline("Fork", 10, 15, """
            { type: 'Combo', comboAction: 'Empty', endFrame: 8, triggerCondition: 'LowerY', intValue: 100, comboFree: 'StopAction' },
            { type: 'Combo', comboAction: 'Weak', endFrame: 8 }
            """);
        var slot = _stage.Skill(A, skill, timeline).Slot(A);
        slot.OnPressDown();
        _stage.Press(slot);
        _stage.Arena.Steps(5);
        slot.OnPressUp(0);
        _stage.StepsUntil(() => _stage.Playing == "Strong");
        _stage.Arena.Steps(30);
        _stage.AssertAtRest();

        static string EmptyGrab(string next) =>
            $"{{ type: 'FrameGrab', endFrame: 8, isEmptyBreak: true, emptyBreakFrame: 2, emptyGrabChangeAction: '{next}' }}";
    }

    [Theory]
    [InlineData("")]
    [InlineData(Sing)]
    [InlineData(Charge)]
    [InlineData(Channel)]
    public void ABrokenCastEndsOnceFiresNothingAndCanBeCastAgainAtOnce(string skill)
    {
        var slot = _stage.Skill(A, skill).Slot(A);
        slot.OnPressDown();
        Action[] breaks = [_stage.Player.ForceBreak, () => _stage.Hero.ActionStateController.EnterState(ACTION_STATE.Idle, [], true)];
        int ends = 0;
        _stage.Hero.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnLuaSkillFreeFinish, (_, _) => ends++);
        foreach (var interrupt in skill == "" ? breaks[..1] : breaks)
        {
            foreach (int steps in (int[])[0, 3])
            {
                ends = 0;
                _stage.Press(slot);
                _stage.Arena.Steps(steps);
                Assert.True(_stage.Player.IsInSkillState());
                interrupt();
                _stage.Arena.Steps();
                _stage.AssertAtRest();
                _stage.Arena.Steps(50);
                Assert.Equal(1, ends);
            }
        }
    }

    [Fact]
    public void ACastThatBreaksASingIsNotBrokenByIt()
    {
        var hero = _stage.Skill(A, Sing + ", breakSingConditions: [6]").Skill(B, Sing, "Strong").Hero;
        hero.FreeSingleSkillBySkillId(A + 1);
        _stage.Arena.Steps(15);
        hero.FreeSingleSkillBySkillId(B + 1);
        _stage.Arena.Steps(15);
        hero.FreeSingleSkillBySkillId(A + 1); // the second sing gives way to nothing

        Assert.Equal(6, _stage.StepsUntil(() => _stage.State != ACTION_STATE.SingSkill));
        Assert.Equal("Strong", _stage.Playing);
    }

    [Fact]
    public void ACastThatGivesWayBeforeItsFirstFrameEndsAndFreesItsSlot()
    {
        _stage.Timeline("Window", 10, 15, "{ type: 'Combo', comboAction: 'Weak', endFrame: 8 }");
        var slot = _stage.Skill(A, "enterPreIdss: [900200]", "Window").Skill(B, timeline: "Strong").Slot(A);
        bool hasEnded = false;
        _stage.Press(slot, () => hasEnded = true);
        _stage.Press(_stage.Slot(B));
        Assert.Equal(("Strong", true), (_stage.Playing, hasEnded));

        _stage.Arena.Steps(10);
        _stage.Press(slot);
        Assert.Equal("Window", _stage.Playing);
    }

    [Fact]
    public void AListenerToTheEndOfACastCanStartTheNext()
    {
        var hero = _stage.Skill(A).Skill(B, timeline: "Strong").Hero;
        hero.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnLuaSkillFreeFinish, (_, args) =>
        {
            if (args[3].Int == A)
                hero.FreeSingleSkillBySkillId(B + 1);
        });
        hero.FreeSingleSkillBySkillId(A + 1);
        _stage.StepsUntil(() => _stage.Playing != "Plain");
        Assert.Equal("Strong", _stage.Playing);
        _stage.Arena.Steps(10);
        _stage.AssertAtRest();
    }

    [Theory]
    [InlineData(6000, 6200)]
    [InlineData(7000, 7000)]
    public void ReductionsAndModifiersShortenACooldownDownToItsMinimum(int minimum, int expected)
    {
        var skill = _stage.Skill(A, $"cdTime: 10000, minCD: {minimum}").Slot(A).GetAllSkills()[0];
        var modifiers = _stage.Hero.SkillExtraData;
        skill.ReduceCD(200, true, false, 500);
        modifiers.AddSkillExtraData((int)SKILL_EXTRA_TYPE.SkillCDPercentage, 100, -1, [0]);
        modifiers.AddSkillExtraData((int)SKILL_EXTRA_TYPE.SkillCDFix, 300, 1, [A]);
        modifiers.AddSkillExtraData((int)SKILL_EXTRA_TYPE.SkillCDFix, 999, -1, [B, 0]);

        Assert.Equal((expected, Math.Max(6500, minimum)), (skill.GetCdTime(), skill.GetCdTime()));
    }

    [Fact]
    public void AMonstersSkillCoolsDownByItselfAndCanBeCut()
    {
        var monster = _stage.Skill(A, "cdTime: 10000, cost: { hp: 1 }").Dummy(9);
        monster.FreeSingleSkillBySkillId(A + 1);
        _stage.Arena.Steps(125);
        Assert.Equal((false, true), (monster.CanFreeSkill(A + 1, true), monster.CanFreeSkill(A + 1, false)));

        monster.ReduceCD(0, 300, false, true, 0);
        Assert.Equal(5800, monster.GetSkill(A + 1)!.HasCoolTime);
        monster.ReduceCD(A + 1, 0, false, true, 4200);
        Assert.True(monster.CanFreeSkill(A + 1, true));
    }

    [Fact]
    public void ACastTakesHpAndModifiersWithIt()
    {
        var slot = _stage.Skill(A, "cost: { hp: 30 }").Skill(B, "cost: { hp: 99999999 }").Slot(A);
        var skill = slot.GetAllSkills()[0];
        var hp = _stage.Hero.Attr.HP;
        _stage.Hero.SkillExtraData.AddSkillExtraData((int)SKILL_EXTRA_TYPE.FinalDamage, 70, 1, [A]);
        _stage.Press(_stage.Slot(B));
        _stage.Press(slot);
        int first = skill.UniHash;
        Assert.Equal(hp - 30, _stage.Hero.Attr.HP);

        _stage.Arena.Steps(20);
        _stage.Press(slot);
        Assert.Equal((70, 0), (skill.GetSkillExtraDamage(first), skill.GetSkillExtraDamage(skill.UniHash)));
    }

    [Fact]
    public void AMissingItemRefusesTheCastWithATip()
    {
        var skill = _stage.Skill(A, "costItem: { itemId: 77, num: 1 }").Slot(A).GetAllSkills()[0];
        Assert.True(_stage.Hero.CanFreeSkill(skill, out _, true, false));
        Assert.False(_stage.Hero.CanFreeSkill(skill, out string tip, true, true));
        Assert.Equal("skillCostNotEnough", tip);
    }

    [Fact]
    public void ALastStandBreaksTheCastAndEndsWithItsOwnSkill()
    {
        var lastStand = _stage.Skill(A).Skill(B, "featType: 1, featTypeParms: [100, 2]", "Strong").Slot(B).GetAllSkills()[0];
        var hero = _stage.Hero;
        _stage.Press(_stage.Slot(A));
        hero.SetIsGuiXi(true, lastStand);
        Assert.Equal(("", true), (_stage.Playing, hero.IsPrepareFreeGuiXi()));

        hero.FreeGuiXiSkill();
        Assert.Equal(("Strong", false), (_stage.Playing, hero.IsGuiXi));
    }

    [Fact]
    public void CastingAllocatesNothingOnceWarm()
    {
        _stage.Timeline("T", 5, 8, $"{Box(1, "isGroup: true, isSetGrabTag: true, grabTag: 'Prey'")}, {{ type: 'BreakFreer' }}",
            "isEnterAir: true, airForceY: 2000");
        var slot = _stage.Skill(A, Sing + ", preInputDetectTime: 60, comboPreDetectTime: 40", "T").Slot(A);
        var arena = _stage.Arena;
        var dummy = _stage.Dummy(7);
        dummy.StateController.SetAbilityEnable(UNIT_ABILITY_TYPE.BePush, false); // its record of pushes may grow
        for (int i = 0; i < 6; i++)
            Cast();
        Assert.Equal(0, Garbage.Of(Cast));
        Assert.True(dummy.Attr.HP < dummy.Attr.GetMaxHp());

        void Cast()
        {
            dummy.Attr.ChangeHp(dummy.Attr.GetMaxHp(), 0, default, false, false, false);
            _stage.Press(slot);
            Assert.True(_stage.Player.IsInSkillState());
            arena.Steps(60);
        }
    }
}
