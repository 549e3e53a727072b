using static Frameward.Game.Tests.Battle.Slots.SkillSlotTestBattle;

namespace Frameward.Game.Tests.Battle.Slots;

public sealed class SkillSlotTests
{
    private const string ComboWindowFields = """ "comboPreDetectTime": 99, "comboAftDetectTime": 221, """;
    private const string ChannelFields = """ "isGuideSkill": true, "guideTime": 1000, """;
    private const string AimedSkillFields = """ "isJoystick": true, "skillFreeBtnState": 1 """;
    private const string CursorElement =
        """{ "type": "Joystick", "joystickType": "Cursor", "moveSpeed": 10, "moveRang": 2, "initDistance": 3, "isMovingDontTurn": true }""";

    [Fact]
    public void SkillIsCastWhenFrameCommandExecutes()
    {
        var battle = new SkillSlotTestBattle().AddSkill(A).Start([A]);

        InputManager.Instance.Active = false;
        BattleManager.Instance.FreeSkill(SKILL_SLOT.Slot1, InputStatus.Down, 0);
        InputManager.Instance.Active = true;
        BattleManager.Instance.FreeSkill(SKILL_SLOT.Slot1, InputStatus.LongPress, 0);
        battle.Arena.RunSteps(3);
        BattleManager.Instance.FreeSkill(SKILL_SLOT.Slot1, InputStatus.Down, 45);
        Assert.Equal("", battle.CurrentTimelineName);

        battle.Arena.RunSteps(2);
        Assert.Equal(($"{A}", 45), (battle.CurrentTimelineName, battle.Hero.SkillController.CurFreeAngle));
    }

    [Fact]
    public void HpCostIsConvertedFromDisplayedHpAndEndsWithReplacement()
    {
        var battle = new SkillSlotTestBattle().AddSkill(A, """ "cost": { "hp": 30 } """).AddSkill(B).Start([A]);
        var attributes = battle.Hero.Attr;
        attributes.OverlayFix(BATTLE_ATTR_TYPE.Extra, (int)BATTLE_EXTRA_ATTR.HpRateInt, FFactor.one * 3 - attributes.GetHpRateIntF());
        attributes.SetHp(25);
        battle.TapSlot();
        Assert.Equal((15, $"{A}"), (attributes.HP, battle.CurrentTimelineName));

        battle.Arena.RunSteps(40);
        int hp = attributes.HP;
        battle.Hero.ChangeSkillRealId(A, B, out _);
        battle.TapSlot();
        Assert.Equal((hp, $"{B}"), (attributes.HP, battle.CurrentTimelineName));
    }

    [Fact]
    public void ReplacedLastStandSkillNoLongerTriggersLastStand()
    {
        var battle = new SkillSlotTestBattle().AddSkill(A, """ "featType": 1, "featTypeParms": [100, -1] """).AddSkill(B).Start([A]);
        var (hero, skill) = (battle.Hero, battle.GetSlot().GetAllSkills()[0]);
        Assert.Same(skill, hero.GetGuiXiSkill());
        hero.SetIsGuiXi(true, skill);
        hero.ChangeSkillRealId(A, B, out _);
        Assert.Equal((false, false), (hero.IsGuiXi, skill == hero.GetGuiXiSkill()));
        skill.ResetSkillToActiveId();
        Assert.Same(skill, hero.GetGuiXiSkill());
    }

    [Fact]
    public void SkillChainUsesLongestCooldown()
    {
        var battle = new SkillSlotTestBattle().AddSkill(A, ComboWindowFields + """ "cdTime": 3200 """).AddSkill(B, """ "cdTime": 1000 """).Start([A, 0, B]);
        var heard = RecordEvents(LOGICEVENT_TYPE.Skill_CDEnter, LOGICEVENT_TYPE.Skill_CDUpdate, LOGICEVENT_TYPE.Skill_CDFinish);

        battle.TapSlot();
        battle.TapSlot();
        Assert.Equal(0, battle.GetSlot().FreePhase);
        battle.StepToFrame(17);
        battle.TapSlot();
        Assert.Equal(($"{B}", A + 1), (battle.CurrentTimelineName, battle.GetSlot().CurCdSkill));

        battle.Hero.ReduceCD(B, 0, true, true, 500);
        battle.Hero.ReduceCD(A, 0, true, true, 1600);
        battle.Arena.RunSteps(49);
        Assert.True(battle.GetSlot().m_IsCoolDown);
        battle.Arena.RunSteps();
        Assert.Equal(["Skill_CDEnter 1 3200", "Skill_CDUpdate 1 3200 1600", "Skill_CDFinish 1"], heard);
        Assert.Empty(battle.Arena.Errors);
    }

    [Fact]
    public void ExpiredComboWindowStartsCooldown()
    {
        var battle = new SkillSlotTestBattle().AddSkill(A, ComboWindowFields + """ "cdTime": 1000 """).AddSkill(B, """ "cdTime": 9000 """).Start([A, B]);
        battle.TapSlot();
        battle.StepToFrame(17);

        battle.Arena.RunSteps(8);
        Assert.True(battle.GetSlot().m_ComboChecking);
        battle.Arena.RunSteps();

        Assert.Equal((true, -1, 1000 - 32), (battle.GetSlot().m_IsCoolDown, battle.GetSlot().FreePhase, battle.GetSlot().GetCdLeftTime()));
    }

    [Theory]
    [InlineData("true", true)]
    [InlineData("false", false)]
    public void InterruptionDuringCastTimeStartsCooldownOnlyWhenConfigured(string startsCooldown, bool isCoolingDown)
    {
        var battle = new SkillSlotTestBattle().AddSkill(A,
            $""" "singTime": 900, "singSkillAction": "Sing", "cdTime": 5000, "isBreakSingCd": {startsCooldown} """)
            .AddTimeline("Sing").Start([A]);
        battle.TapSlot();
        battle.Arena.RunSteps(3);

        battle.Hero.SkillController.ForceBreak();

        Assert.Equal((isCoolingDown, -1), (battle.GetSlot().m_IsCoolDown, battle.GetSlot().FreePhase));
    }

    [Theory]
    [InlineData("moves", true)]
    [InlineData("breaks", true)]
    [InlineData("casts", true)]
    [InlineData("dies", false)]
    public void InterruptedChainStartsCooldownUnlessHeroDies(string interruption, bool isCoolingDown)
    {
        // The combo window extends past the end of the timeline, so it stays open until the cast ends.
        const string Window = """{ "type": "Combo", "comboAction": "930000", "startFrame": 2, "endFrame": 99 }""";
        var battle = new SkillSlotTestBattle().AddSkill(A, """ "comboPreDetectTime": 900 """).AddSkill(B, """ "cdTime": 4000 """, Window)
            .AddSkill(C, $""" "interruptSkills": [{B}] """).Start([A, B], [C]);
        battle.TapSlot();
        battle.Arena.RunSteps(3);
        battle.TapSlot();
        Assert.Equal(($"{B}", 1), (battle.CurrentTimelineName, battle.GetSlot().FreePhase));
        battle.Arena.RunSteps(3);

        switch (interruption)
        {
            case "moves":
                battle.Hero.InterruptSkillAndResumeMovement();
                break;
            case "breaks":
                battle.Hero.SkillController.Break(false);
                break;
            case "casts":
                battle.TapSlot(2);
                break;
            default:
                battle.Hero.ForceKill();
                break;
        }
        Assert.Equal((isCoolingDown, -1), (battle.GetSlot().m_IsCoolDown, battle.GetSlot().FreePhase));
    }

    [Theory]
    [InlineData(""" "singTime": 300 """)]
    [InlineData(""" "singTime": 300, "breakSingConditions": [6] """)] // can be interrupted by other skills
    [InlineData("")]
    public void RepeatedPressesCastComboSkillsInOrder(string first)
    {
        const string TimingFields = """ "comboPreDetectTime": 300, "comboAftDetectTime": 300, "cdTime": 4000 """;
        var battle = new SkillSlotTestBattle().AddSkill(A, $"{TimingFields}, {first}").AddSkill(B, $""" "interruptSkills": [{A}], {TimingFields} """)
            .Start([A, B]);
        var casts = new List<int>();
        battle.Hero.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnLuaFreeSkill, (_, args) => casts.Add(args[0].Int - 1));
        for (int i = 0; i < 30 && !battle.GetSlot().m_IsCoolDown; i++)
        {
            battle.TapSlot();
            battle.Arena.RunSteps(2);
        }
        Assert.Equal([A, B], casts);
    }

    [Theory]
    [InlineData(true, false)]
    [InlineData(false, true)]
    public void CastDoesNotEnableButtonThatScriptHasDisabled(bool isDisabled, bool isUpdated)
    {
        var scripts = new SceneObject("Application").Add<TestScriptHost>();
        var battle = new SkillSlotTestBattle().AddSkill(A).AddSkill(B, $""" "interruptSkills": [{A}] """).Start([A], [B]);
        scripts.CreateLua().DoString("function CsharpBridge.UpdateSlotSkillStatus(slots) for i = 0, slots.Count - 1 do note(slots[i]) end end");
        PandoraSystem.ChangeUnitSkillStatus(battle.Hero.EntityIndex, B, !isDisabled);
        scripts.TakeRecordedCalls();
        battle.TapSlot();
        battle.StepToFrame(10);
        Assert.Equal(isUpdated, scripts.TakeRecordedCalls().Contains('2'));
    }

    [Fact]
    public void CastInterruptedBySameSlotSendsBreakEvent()
    {
        var battle = new SkillSlotTestBattle().AddSkill(A, $""" {ComboWindowFields} "interruptSkills": [{B}] """).AddSkill(B).Start([A, B]);
        var broken = new List<int>();
        battle.Hero.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnLuaSkillBreak, (_, args) => broken.Add(args[0].Int));
        foreach (int steps in (int[])[22, 5, 0])
        {
            battle.TapSlot();
            battle.Arena.RunSteps(steps);
        }
        Assert.Equal($"{A}", battle.CurrentTimelineName);
        Assert.Equal([B + 1], broken);
    }

    [Fact]
    public void PressIsIgnoredIfListenerHasAlreadyCastSkill()
    {
        var battle = new SkillSlotTestBattle().AddTimeline("Sing").AddSkill(A)
            .AddSkill(B, $""" "singTime": 300, "singSkillAction": "Sing", "interruptSkills": [{A}] """).Start([A], [B]);
        battle.Hero.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnLuaSkillFreeFinish, (_, args) =>
        {
            if (args[2].Int == A + 1)
                battle.Hero.FreeSkillBySlotId(2, 0, null);
        });
        battle.TapSlot();
        battle.Arena.RunSteps(3);
        battle.TapSlot(2);
        Assert.Equal((ACTION_STATE.SingSkill, "Sing"), (battle.Hero.GetCurActionStateId(), battle.CurrentTimelineName));
        battle.Arena.RunSteps(60);
        Assert.Equal(("", true), (battle.CurrentTimelineName, battle.Hero.StateController.CanChangeDirection()));
    }

    [Fact]
    public void SkillIsCastOnceIfListenerAlsoCastsIt()
    {
        const string CastTimeFields = """ "singTime": 300, "singSkillAction": "Sing", "breakSingConditions": [6] """;
        var battle = new SkillSlotTestBattle().AddTimeline("Sing").AddSkill(A, CastTimeFields).AddSkill(B, CastTimeFields).AddSkill(C).Start([A], [B, C]);
        bool hasAnswered = false;
        List<int> cast = [];
        battle.Hero.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnLuaFreeSkill, (_, args) => cast.Add(args[0].Int));
        battle.Hero.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnLuaSkillSingEnd, (_, _) =>
        {
            if (hasAnswered)
                return;
            hasAnswered = true;
            battle.Hero.FreeSkillBySlotId(2, 0, null);
        });
        battle.TapSlot();
        battle.Arena.RunSteps(3);
        battle.TapSlot(2);
        battle.Arena.RunSteps(60);
        Assert.Equal([A + 1, B + 1], cast);
        Assert.Equal(("", true), (battle.CurrentTimelineName, battle.Hero.StateController.CanChangeDirection()));
    }

    [Fact]
    public void InterruptedSkillWithQteCanBeCastAgain()
    {
        var battle = new SkillSlotTestBattle().AddSkill(A, $""" "qteSkillId": {B} """).AddSkill(B, """ "isQteSkill": true """)
            .AddSkill(C, $""" "interruptSkills": [{A}] """).Start([A], [C]);
        bool isFirst = true;
        battle.Hero.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnLuaFreeSkill, (_, _) =>
        {
            if (isFirst)
            {
                isFirst = false;
                battle.TapSlot(2);
            }
        });
        battle.TapSlot();
        Assert.Equal($"{C}", battle.CurrentTimelineName);
        battle.Arena.RunSteps(60);
        battle.TapSlot();
        Assert.Equal($"{A}", battle.CurrentTimelineName);
    }

    [Fact]
    public void SlotStaysUsableIfQteIsAddedDuringCast()
    {
        var battle = new SkillSlotTestBattle().AddTimeline("Sing").AddSkill(A, """ "singTime": 300, "singSkillAction": "Sing" """)
            .AddSkill(B, """ "isQteSkill": true """)
            .AddSkill(C, $""" "qteSkillId": {B} """).Start([A]);
        battle.TapSlot();
        battle.Hero.ChangeSkillActiveId(A, C, out _);
        battle.Arena.RunSteps(60);
        Assert.Equal("", battle.CurrentTimelineName);
        battle.TapSlot();
        Assert.Equal($"{C}", battle.CurrentTimelineName);
    }

    [Fact]
    public void QteEndsIfItsScriptIsNotRunning()
    {
        var battle = new SkillSlotTestBattle().AddSkill(A, $""" "qteSkillId": {B} """).AddSkill(B, """ "isQteSkill": true, "qtePandoraId": 1 """).Start([A]);
        battle.TapSlot();
        battle.Arena.RunSteps(3);
        Assert.True(battle.GetSlot().GetAllSkills()[0].IsInQtePhase);
        battle.Hero.ChangeSkillRealLevel(A, 1, out _);
        battle.GetSlot().ApplySkillRealLevelChange();

        battle.Arena.RunSteps(60);
        battle.TapSlot();
        Assert.Equal($"{A}", battle.CurrentTimelineName);
        Assert.Equal(A + 2, battle.GetSlot().GetAllSkills()[0].RealSkillId);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void EnabledQteCanBeCastRegardlessOfCooldown(bool isCoolingDown)
    {
        var battle = new SkillSlotTestBattle().AddSkill(A, $""" "qteSkillId": {B}, "isImpactCd": true, "cdTime": 4000 """)
            .AddSkill(B, """ "isQteSkill": true, "qtePandoraId": 1 """).Start([A]);
        var followUp = battle.Hero.GetSkillWithId(B, true, false)!;
        battle.TapSlot();
        if (isCoolingDown)
            followUp.QteExit();
        battle.Arena.RunSteps(20);
        followUp.ShowQteSkill(true);
        followUp.SetQteEnableFree(true);
        battle.Arena.RunSteps(20);
        Assert.Equal(isCoolingDown, battle.GetSlot().m_IsCoolDown);

        battle.TapSlot();
        Assert.Equal($"{B}", battle.CurrentTimelineName);
        battle.Arena.RunSteps(40);
        Assert.Equal((true, -1), (battle.GetSlot().m_IsCoolDown, battle.GetSlot().FreePhase));
    }

    [Fact]
    public void SlotCooldownStartsAfterQteExit()
    {
        var battle = new SkillSlotTestBattle().AddSkill(A, $""" "qteSkillId": {B}, "isImpactCd": true, "cdTime": 4000 """)
            .AddSkill(B, """ "isQteSkill": true """)
            .Start([A]);
        var qte = battle.Hero.GetSkillWithId(B, true, false)!;
        battle.TapSlot();
        battle.Arena.RunSteps(30);
        Assert.Equal((qte, false), (battle.GetSlot().GetSkillByPhase(0), battle.GetSlot().m_IsCoolDown));
        Assert.Same(qte, battle.Hero.GetSkillWithHash(qte.m_HashCode));

        qte.SetQteEnableFree(true);
        battle.TapSlot();
        Assert.Equal(($"{B}", false), (battle.CurrentTimelineName, battle.GetSlot().m_IsCoolDown));

        qte.QteExit();
        Assert.Equal(4000, battle.GetSlot().m_RealCdTime);
    }

    [Fact]
    public void InterruptedQteDoesNotRestartCooldown()
    {
        var battle = new SkillSlotTestBattle().AddSkill(A, $""" "qteSkillId": {B}, "isImpactCd": true, "cdTime": 4000 """)
            .AddSkill(B, """ "isQteSkill": true """)
            .Start([A]);
        var qte = battle.Hero.GetSkillWithId(B, true, false)!;
        battle.TapSlot();
        battle.Arena.RunSteps(30);
        qte.SetQteEnableFree(true);
        battle.TapSlot();
        battle.Arena.RunSteps(5);
        var heard = RecordEvents(LOGICEVENT_TYPE.Skill_CDEnter, LOGICEVENT_TYPE.Skill_CDUpdate, LOGICEVENT_TYPE.Skill_CDFinish);
        qte.QteExit();
        battle.Hero.SkillController.ForceBreak();
        Assert.Equal(["Skill_CDEnter 1 4000"], heard);
    }

    [Fact]
    public void QteExitStartsCooldownOfAllWaitingSlots()
    {
        var battle = new SkillSlotTestBattle().AddSkill(A, $""" "qteSkillId": {B}, "isImpactCd": true, "cdTime": 4000 """)
            .AddSkill(B, """ "isQteSkill": true """)
            .Start([A], [A]);
        foreach (int slot in (int[])[1, 2])
        {
            battle.TapSlot(slot);
            battle.Arena.RunSteps(30);
        }
        PandoraSystem.QteExit(battle.Hero.EntityIndex, B + 1);
        Assert.Equal((true, true), (battle.GetSlot(1).m_IsCoolDown, battle.GetSlot(2).m_IsCoolDown));
    }

    [Fact]
    public void EndingSharedQteStartsSlotCooldown()
    {
        var battle = new SkillSlotTestBattle().AddSkill(A, $""" {ComboWindowFields} "qteSkillId": {B} """).AddSkill(B, """ "isQteSkill": true """)
            .AddSkill(C, $""" "qteSkillId": {B}, "isImpactCd": true, "cdTime": 4000 """).Start([A, C]);
        battle.TapSlot();
        battle.Arena.RunSteps(22);
        battle.TapSlot();
        Assert.Equal($"{C}", battle.CurrentTimelineName);
        battle.Arena.RunSteps(30);
        PandoraSystem.QteExit(battle.Hero.EntityIndex, B + 1);
        Assert.True(battle.GetSlot().m_IsCoolDown);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(40)]
    public void ComboWindowOpensAndExpiresAfterMidChainQte(int stepsToExit)
    {
        var battle = new SkillSlotTestBattle().AddSkill(A, $""" {ComboWindowFields} "qteSkillId": {C} """).AddSkill(B)
            .AddSkill(C, $""" {ComboWindowFields} "isQteSkill": true """).Start([A, B]);
        var followUp = battle.Hero.GetSkillWithId(C, true, false)!;
        battle.TapSlot();
        followUp.SetQteEnableFree(true);
        battle.StepToFrame(18);
        battle.TapSlot();
        Assert.Equal($"{C}", battle.CurrentTimelineName);
        battle.Arena.RunSteps(stepsToExit);
        followUp.QteExit();

        Assert.True(battle.Arena.RunStepsUntil(() => battle.GetSlot().m_ComboChecking, 30));
        battle.Arena.RunSteps(20);
        battle.TapSlot();
        Assert.Equal($"{A}", battle.CurrentTimelineName);
    }

    [Fact]
    public void QteEventsDoNotAffectUnusedSlot()
    {
        var battle = new SkillSlotTestBattle().AddSkill(A, $""" "qteSkillId": {B}, "isImpactCd": true, "cdTime": 4000 """)
            .AddSkill(B, """ "isQteSkill": true """)
            .Start([A], [A]);
        battle.TapSlot(2);
        battle.Arena.RunSteps(30);
        PandoraSystem.QteExit(battle.Hero.EntityIndex, B + 1);
        PandoraSystem.SetQteVisible(battle.Hero.EntityIndex, B + 1, true);
        Assert.Equal((false, true), (battle.GetSlot(1).GetAllSkills()[0].IsInQtePhase, PandoraSystem.IsQteVisible(battle.Hero.EntityIndex, B + 1)));
    }

    [Fact]
    public void DeathResetsCooldownsUnlessDisabledForSkill()
    {
        var battle = new SkillSlotTestBattle().AddSkill(A, """ "cdTime": 1000 """).AddSkill(B, """ "cdTime": 7000 """)
            .AddSkill(C, """ "cdTime": 5000, "notRefreshCD": true """)
            .Start([A, B], [C]);

        battle.Hero.ForceEnterSkillCD(C + 1);
        Assert.Equal((0, 5000), (battle.GetSlot(1).m_RealCdTime, battle.GetSlot(2).m_RealCdTime));
        battle.Hero.ForceEnterSkillCD(0);
        Assert.Equal((7000, 5000), (battle.GetSlot(1).m_RealCdTime, battle.GetSlot(2).m_RealCdTime));

        battle.Hero.Dead(false);
        battle.Arena.RunSteps(10);
        Assert.Equal((false, 5000 - 320), (battle.GetSlot(1).m_IsCoolDown, battle.GetSlot(2).GetCdLeftTime()));
    }

    [Fact]
    public void CursorDeterminesCastPosition()
    {
        var battle = new SkillSlotTestBattle().AddSkill(A, AimedSkillFields, CursorElement).Start([A]);

        battle.PressSlot();
        battle.DragSlotButton(90, new JoyVec(0, 1));
        battle.Arena.RunSteps();
        Assert.Equal(("", new FVector3(80_000, 0, 3200)), (battle.CurrentTimelineName, battle.GetSlot().CursorPosition));
        Assert.False(battle.Hero.StateController.CanChangeDirection());

        battle.Arena.RunSteps(20);
        battle.ReleaseSlotButton();
        Assert.Equal(($"{A}", new FVector3(80_000, 0, 20_000)), (battle.CurrentTimelineName, battle.Hero.GetCursorSkillFreePos()));
        battle.TapSlot(); // moves the cursor for the next cast
        Assert.Equal(new FVector3(80_000, 0, 20_000), battle.Hero.GetCursorSkillFreePos());
        battle.Arena.RunSteps(30);
        Assert.Equal((FVector3.up, JoyVec.zero), (battle.Hero.GetCursorSkillFreePos(), battle.Hero.SkillJoyMoveDir));
        Assert.True(battle.Hero.StateController.CanChangeDirection());
        Assert.Empty(battle.Arena.Errors);
    }

    [Fact]
    public void MonsterSummonedAtCursorOfFallingHeroStandsOnGround()
    {
        const int wispSummonId = 202; // from the sample content
        string summon = $$"""
            { "type": "Summon", "endFrame": 5, "data": { "2": { "entityType": "MONSTER", "entityId": {{wispSummonId}}, "offsetType": "JoyAppointPos" } } }
            """;
        var battle = new SkillSlotTestBattle().AddSkill(A, AimedSkillFields, CursorElement + "," + summon).Start([A]);
        battle.Hero.ForceSetPosition(battle.Hero.GetPosition() + new FVector3(0f, 3, 0), true);
        battle.PressSlot();
        battle.DragSlotButton(90, new JoyVec(0, 1));
        battle.Arena.RunSteps(5);
        battle.ReleaseSlotButton();
        Assert.True(battle.Hero.GetCursorSkillFreePos().y < 0); // the cursor falls with the hero
        battle.Arena.RunSteps(5);
        Assert.Equal(0, battle.Arena.Scene.GetAllMonster().Single().GetPosition().y);
    }

    [Fact]
    public void HeroCannotTurnWhileAimingOrCasting()
    {
        var battle = new SkillSlotTestBattle().AddSkill(A, AimedSkillFields, CursorElement).AddSkill(B).Start([A], [B]);

        battle.PressSlot();
        battle.TapSlot(2);
        battle.ReleaseSlotButton();
        Assert.Equal(($"{B}", false), (battle.CurrentTimelineName, battle.Hero.StateController.CanChangeDirection()));

        battle.PressSlot();
        Assert.True(battle.Arena.RunStepsUntil(() => battle.CurrentTimelineName == ""));
        Assert.False(battle.Hero.StateController.CanChangeDirection());
        battle.ReleaseSlotButton();
        Assert.True(battle.Arena.RunStepsUntil(() => battle.CurrentTimelineName == ""));
        Assert.True(battle.Hero.StateController.CanChangeDirection());
    }

    [Fact]
    public void HeroCanTurnAfterCastEvenIfButtonIsStillHeld()
    {
        var battle = new SkillSlotTestBattle().AddSkill(A, """ "isJoystick": true, "singTime": 300, "singSkillAction": "Sing" """)
            .AddTimeline("Sing", CursorElement)
            .Start([A]);

        battle.TapSlot();
        battle.PressSlot();
        Assert.True(battle.GetSlot().IsMovingJoyCursorSkill);
        Assert.True(battle.Arena.RunStepsUntil(() => battle.CurrentTimelineName == $"{A}")
            && battle.Arena.RunStepsUntil(() => battle.CurrentTimelineName == ""));
        RunLeft(battle);
        Assert.Equal((ACTION_STATE.Run, -1), (battle.Hero.GetCurActionStateId(), battle.Hero.GetFaceDirection()));
    }

    [Fact]
    public void RunningHeroTurnsAfterAimingWithoutCasting()
    {
        var battle = new SkillSlotTestBattle().AddSkill(A, AimedSkillFields, CursorElement).Start([A]);
        battle.GetSlot().StartCoolDown(9000);

        battle.PressSlot();
        RunLeft(battle);
        Assert.Equal((ACTION_STATE.Run, 1), (battle.Hero.GetCurActionStateId(), battle.Hero.GetFaceDirection()));
        battle.ReleaseSlotButton();
        battle.Arena.RunSteps();
        Assert.Equal((ACTION_STATE.Run, -1), (battle.Hero.GetCurActionStateId(), battle.Hero.GetFaceDirection()));
    }

    [Fact]
    public void HeroPetrifiedWhileAimingCanTurnAgainAfterwards()
    {
        const int Stone = 1012; // from the sample content
        var battle = new SkillSlotTestBattle().AddSkill(A, AimedSkillFields, CursorElement).Start();
        battle.Hero.PlayerData!.ComboSkills = [new ComboSkillData((int)SKILL_SLOT.Normal) { Skills = [new SkillData(A + 1)] }];
        battle.Hero.ResetSkills(true);

        battle.PressSlot(0);
        Assert.False(battle.Hero.StateController.CanChangeDirection());
        BuffControl.TryAddBuff(Stone, 0, 0, battle.Hero, battle.Hero, false, null);
        battle.ReleaseSlotButton(0);
        Assert.Equal("", battle.CurrentTimelineName);
        Assert.True(battle.Arena.RunStepsUntil(() => battle.Hero.BuffController.BuffCount == 0));
        Assert.True(battle.Hero.StateController.CanChangeDirection());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void CursorIsResetAfterDeathWhileAiming(bool isCastByRelease)
    {
        var battle = new SkillSlotTestBattle().AddSkill(A, AimedSkillFields, CursorElement).Start([A]);
        battle.PressSlot();
        battle.DragSlotButton(90, new JoyVec(0, 1));
        battle.Arena.RunSteps(20);

        battle.Hero.ForceKill();
        battle.Arena.RunSteps();
        battle.Hero.Rebirth();
        if (isCastByRelease)
            battle.ReleaseSlotButton();
        else
            battle.Hero.FreeSkillBySlotId(1, 0, null);
        Assert.Equal(battle.GetSlot().GetInitPos(), battle.Hero.GetCursorSkillFreePos());
    }

    [Fact]
    public void AimingCanEndDuringRoomTransition()
    {
        var battle = new SkillSlotTestBattle().AddSkill(A, AimedSkillFields, CursorElement).Start([A]);
        battle.PressSlot();
        BattleMain.Instance.Battle!.SetBattleFlow(BATTLE_FLOW_TYPE.Transition);
        InputManager.Instance.Active = false;
        BattleManager.Instance.FreeSkill(SKILL_SLOT.Slot1, InputStatus.Up, 0);
        battle.Arena.RunSteps(3);
        BattleMain.Instance.Battle.SetBattleFlow(BATTLE_FLOW_TYPE.Battle);
        battle.Arena.RunSteps();
        Assert.Equal(("", true), (battle.CurrentTimelineName, battle.Hero.StateController.CanChangeDirection()));
    }

    [Theory]
    [InlineData(0, true)]
    [InlineData(1, false)]
    public void QteSkillIsCastOnConfiguredButtonEvent(int onRelease, bool isCastByPress)
    {
        var battle = new SkillSlotTestBattle().AddSkill(A, $""" {AimedSkillFields}, "qteSkillId": {B} """, CursorElement)
            .AddSkill(B, $""" "isQteSkill": true, "skillFreeBtnState": {onRelease} """).Start([A]);
        battle.TapSlot();
        battle.Arena.RunSteps(30);
        battle.Hero.GetSkillWithId(B, true, false)!.SetQteEnableFree(true);

        battle.PressSlot();
        Assert.Equal(isCastByPress ? $"{B}" : "", battle.CurrentTimelineName);
        battle.ReleaseSlotButton();
        Assert.Equal($"{B}", battle.CurrentTimelineName);
    }

    [Fact]
    public void PressingButtonContinuesAimedSkillCombo()
    {
        var battle = new SkillSlotTestBattle().AddTimeline("Next").AddSkill(A, AimedSkillFields,
            $$"""{{CursorElement}}, { "type": "Combo", "startFrame": 2, "endFrame": 9, "comboAction": "Next" }""").Start([A]);
        battle.TapSlot();
        battle.Arena.RunSteps(4);
        battle.PressSlot();
        Assert.Equal("Next", battle.CurrentTimelineName);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void UnaimedCastTargetsInitialCursorPosition(bool isCastByScript)
    {
        var battle = new SkillSlotTestBattle().AddSkill(A, AimedSkillFields, CursorElement).Start([A]);
        if (isCastByScript)
            PandoraSystem.HeroFreeSkillByInitialId(battle.Hero.EntityIndex, A);
        else
            battle.Hero.FreeSkillBySlotId(1, 0, null);
        Assert.Equal(($"{A}", new FVector3(80_000, 0, 0)), (battle.CurrentTimelineName, battle.Hero.GetCursorSkillFreePos()));
        battle.Arena.RunSteps(30);
        Assert.True(battle.Hero.StateController.CanChangeDirection());
    }

    [Fact]
    public void AiSelectsReadySlotsByWeight()
    {
        var battle = new SkillSlotTestBattle().AddSkill(A).AddSkill(B, """ "aiWeight": 10, "cdTime": 900 """).AddSkill(C, """ "aiWeight": 30, "cdTime": 900 """)
            .Start([A], [B], [C]);

        var drawn = Enumerable.Range(0, 200).Select(_ => battle.Hero.GetCanFreeComboSkillSlotId(true)).CountBy(slot => slot).ToDictionary();
        Assert.Equal([2, 3], drawn.Keys.Order());
        Assert.InRange(drawn[3], 125, 175);

        battle.Hero.ForceEnterSkillCD(0);
        Assert.Equal(0, battle.Hero.GetCanFreeComboSkillSlotId(false));
    }

    [Theory]
    [InlineData(""" "cost": { "hp": 99999 } """)]
    [InlineData(""" "costItem": { "itemId": 77, "num": 1 } """)]
    [InlineData(""" "summonMaxCount": 1 """)]
    public void AiSkipsSkillsWhoseCostOrSummonLimitPreventsCast(string fields)
    {
        var battle = new SkillSlotTestBattle().AddSkill(A, """ "aiWeight": 10, """ + fields, """
            { "type": "Summon", "data": { "2": { "entityType": "MONSTER", "entityId": 202, "offset": [1, 0, 0] } }, "startFrame": 2, "endFrame": 2 }
            """).Start([A]);
        battle.TapSlot();
        battle.Arena.RunSteps(60);
        Assert.False(battle.GetSlot().m_IsCoolDown);
        Assert.Equal(0, battle.Hero.GetCanFreeComboSkillSlotId(true));
    }

    [Theory]
    [InlineData("", 18)]
    [InlineData(ChannelFields, 30)]
    public void ConfiguredFollowUpSkillIsCastAutomatically(string fields, int steps)
    {
        var battle = new SkillSlotTestBattle().AddSkill(A, ComboWindowFields + fields).AddSkill(B).AddSkill(C).Start([A], [B], [C]);
        battle.Hero.SetAutoContinueSkillPair(A, C);
        battle.Hero.SetAutoContinueFreeSkill(true);
        battle.TapSlot();
        for (int step = 1; step <= steps; step++)
        {
            Assert.False(battle.Hero.SkillController.IsHighlight); // until then, the other buttons are greyed out
            battle.Arena.RunSteps();
        }
        battle.Arena.RunSteps(4);
        Assert.Equal($"{C}", battle.CurrentTimelineName);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ButtonShowsNextSkillAfterChannel(bool isInterrupted)
    {
        var battle = new SkillSlotTestBattle().AddSkill(A, ComboWindowFields + ChannelFields).AddSkill(B).Start([A, B]);
        battle.TapSlot();
        battle.Arena.RunSteps(10);
        var updates = RecordEvents(LOGICEVENT_TYPE.Skill_UpdatePhase);
        if (isInterrupted)
            battle.Hero.SkillController.ActiveBreak(false);
        else
            battle.Arena.RunSteps(24);
        Assert.Equal(["Skill_UpdatePhase 1 1 320"], updates);
    }

    [Fact]
    public void LastStandDoesNotStartAgainDuringItsSkill()
    {
        var files = new SkillSlotTestBattle().AddTimeline("Next")
            .AddTimeline("Blade_Daybreak", """{ "type": "Combo", "startFrame": 12, "endFrame": 15, "comboAction": "Next" }""").BuildFiles();
        var arena = new Arena(new ArenaSetup { Files = files });
        var (hero, attacker) = (arena.Hero, TestHit.CreateDummy(arena, 6));
        int line = hero.Attr.GetMaxHp() / 10;
        hero.Attr.SetHp(line + 500);
        new TestHit(600).Apply(attacker, hero);
        arena.RunSteps(3);
        Assert.Equal(("Blade_Daybreak", line), (hero.SkillController.GetSkillActionName(), hero.Attr.HP));
        new TestHit(line).Apply(attacker, hero);
        Assert.Equal((false, 0), (hero.IsGuiXi, hero.Attr.HP));
    }

    [Fact]
    public void SoftCancelWhoseWindowNeverOpensIsForgottenWhenSkillEnds()
    {
        var battle = new SkillSlotTestBattle().AddSkill(A, $""" "softEnterPreIdss": [{B}], "softPreInputDetectTime": 600 """).AddSkill(B)
            .AddFile($"Config/SkillAction/{A}.json", $$"""{ "name": "{{A}}", "logicTotalFrame": 20, "totalFrame": 20 }""").Start([A], [B]);
        battle.Hero.SkillController.SetSoftCount(1, 1);
        battle.TapSlot();
        battle.Arena.RunSteps(5);
        battle.TapSlot(2);
        battle.Arena.RunSteps(20);
        battle.TapSlot();
        battle.Arena.RunSteps(25);
        Assert.Null(battle.GetSlot(2).m_CurFreeSkill);
    }

    [Fact]
    public void ChainEndsWithoutCooldownIfCastTimeIsInterrupted()
    {
        var battle = new SkillSlotTestBattle().AddSkill(A, ComboWindowFields + """ "cdTime": 5000 """).AddSkill(B, """ "singTime": 900, "cdTime": 9000 """)
            .Start([A, B]);
        battle.TapSlot();
        battle.Arena.RunSteps(22);
        battle.TapSlot();
        battle.Arena.RunSteps(2);
        battle.Hero.SkillController.ForceBreak();
        Assert.Equal((false, -1), (battle.GetSlot().m_IsCoolDown, battle.GetSlot().FreePhase));
    }

    [Fact]
    public void SkillChangeAppliesToFirstMatchingSlotOrSkillBag()
    {
        var battle = new SkillSlotTestBattle().AddSkill(A).AddSkill(B).AddSkill(C).Start([A], [A]);
        battle.Hero.m_SkillBag!.Create([new(A, Page(A + 1)), new(C, Page(C + 1))]);

        battle.Hero.AddSkillLevel(A, 5, out bool inSlot);
        battle.Hero.ChangeSkillActiveId(A, B, out _);
        battle.Hero.AddSkillLevel(C, 1, out bool inBag);

        Assert.Equal((true, B + 3, A + 1), (inSlot, battle.GetSlot(1).GetFirstSkillId(), battle.GetSlot(2).GetFirstSkillId()));
        Assert.Equal((false, 1, 2), (inBag, battle.Hero.GetBagRealLevelWithSourceId(A), battle.Hero.GetBagRealLevelWithSourceId(C)));

        static BattleSkillData Page(int id) => new(DataManager.GetContainer<SkillsConfig>().GetData(id)!);
    }

    [Fact]
    public void SkillReplacementWaitsForCastAndCooldown()
    {
        var battle = new SkillSlotTestBattle().AddSkill(A, """ "cdTime": 2000 """).AddSkill(B).Start([A]);
        var skill = battle.GetSlot().GetAllSkills()[0];
        battle.TapSlot();
        battle.Arena.RunSteps();

        battle.Hero.ChangeSkillRealId(A, B, out _);
        Assert.Equal(A + 1, skill.RealSkillId);
        battle.Arena.RunSteps(70);
        Assert.Equal((A + 1, B + 1), (skill.ActiveSkillId, skill.RealSkillId));
    }

    [Theory]
    [InlineData(""" "singTime": 300, "singSkillAction": "Prepare" """)]
    [InlineData(""" "isCharge": true, "chargingSA": "Prepare", "maxChargeFreeTime": 300, "chargeStages": [{ "time": 9000 }] """)]
    public void SkillReplacementWaitsForPreparedCast(string fields)
    {
        var battle = new SkillSlotTestBattle().AddSkill(A, fields).AddSkill(B).AddTimeline("Prepare").Start([A]);
        battle.PressSlot();
        battle.Arena.RunSteps(2);
        Assert.Equal("Prepare", battle.CurrentTimelineName);
        battle.Hero.ChangeSkillRealId(A, B, out _);
        Assert.True(battle.Arena.RunStepsUntil(() => battle.CurrentTimelineName != "Prepare", 30));
        Assert.Equal($"{A}", battle.CurrentTimelineName);
        battle.Arena.RunSteps(60);
        Assert.Equal(B + 1, battle.GetSlot().GetFirstSkillId());
    }

    [Theory]
    [InlineData(""" "singTime": 900, "singSkillAction": "Prepare" """)]
    [InlineData(""" "isCharge": true, "chargingSA": "Prepare", "maxChargeFreeTime": 900, "chargeStages": [{ "time": 9000 }] """)]
    public void PreparedCastDoesNotDelayReplacementInOtherSlot(string fields)
    {
        var battle = new SkillSlotTestBattle().AddSkill(A, fields).AddSkill(B).AddSkill(C).AddTimeline("Prepare").Start([A], [B]);
        battle.PressSlot();
        battle.Arena.RunSteps(2);
        Assert.Equal("Prepare", battle.CurrentTimelineName);
        battle.Hero.ChangeSkillRealId(B, C, out _);
        Assert.Equal(C + 1, battle.GetSlot(2).GetFirstSkillId());
    }

    [Fact]
    public void RunningCooldownCanBeReducedAfterLevelChange()
    {
        var battle = new SkillSlotTestBattle().AddSkill(A, """ "cdTime": 5000 """).Start([A]);
        battle.TapSlot();
        battle.Arena.RunSteps(40);
        battle.Hero.AddSkillLevel(A, 1, out _);
        battle.GetSlot().GetAllSkills()[0].ReduceCD(0, false, true, 4000);
        Assert.False(battle.GetSlot().m_IsCoolDown);
    }

    [Fact]
    public void ButtonShowsFirstSkillAfterInterruptedChain()
    {
        var battle = new SkillSlotTestBattle().AddSkill(A, ComboWindowFields).AddSkill(B, """ "singTime": 900, "singSkillAction": "Sing" """).AddTimeline("Sing")
            .Start([A, B]);
        battle.TapSlot();
        battle.Arena.RunSteps(22);
        var updates = RecordEvents(LOGICEVENT_TYPE.Skill_UpdatePhase);
        battle.TapSlot();
        battle.Arena.RunSteps(2);
        Assert.Equal("Sing", battle.CurrentTimelineName);
        battle.Hero.SkillController.ForceBreak();
        Assert.Equal((false, "Skill_UpdatePhase 1 0 0"), (battle.GetSlot().m_IsCoolDown, updates.LastOrDefault()));
    }

    [Fact]
    public void SkillLevelChangesAreClamped()
    {
        var battle = new SkillSlotTestBattle().AddSkill(A).AddSkill(B).Start([A]);
        var skill = battle.GetSlot().GetAllSkills()[0];
        battle.Hero.ChangeSkillRealId(A, B, out _);
        foreach (var (change, level) in ((int, int)[])[(1, 2), (-7, 1), (9, 3)])
        {
            battle.Hero.ChangeSkillRealLevel(A, change, out _);
            battle.GetSlot().ApplySkillRealLevelChange();
            Assert.Equal((B + level, 0), (skill.RealSkillId, skill.m_SkillBaseData.extraRealSkillLevelAdd));
        }
    }

    [Fact]
    public void LastSkillChangeDuringCastTakesEffect()
    {
        var battle = new SkillSlotTestBattle().AddSkill(A, ComboWindowFields).AddSkill(B).AddSkill(C).Start([A, A], [B], [C]);
        void ReplaceSkill() => battle.Hero.ChangeSkillRealId(C, B, out _);
        void RevertSkill() => battle.Hero.ResetSkillToActiveId(B, out _);

        battle.TapSlot();
        ReplaceSkill();
        RevertSkill();
        ReplaceSkill();
        Assert.Equal(C + 1, battle.GetSlot(3).GetFirstSkillId());
        battle.Arena.RunSteps(22);
        battle.TapSlot(); // the next cast follows without a pause
        battle.Arena.RunSteps();
        Assert.Equal(($"{A}", B + 1), (battle.CurrentTimelineName, battle.GetSlot(3).GetFirstSkillId()));

        battle.Arena.RunSteps(40);
        RevertSkill();
        battle.TapSlot();
        ReplaceSkill();
        RevertSkill();
        battle.Arena.RunSteps(60);
        Assert.Equal((B + 1, C + 1), (battle.GetSlot(2).GetFirstSkillId(), battle.GetSlot(3).GetFirstSkillId()));
    }

    [Fact]
    public void SkillResetSkipsSlotWithPendingReset()
    {
        var battle = new SkillSlotTestBattle().AddSkill(A).AddSkill(B).AddSkill(C).Start([A], [C]);
        battle.Hero.ChangeSkillRealId(A, B, out _);
        battle.Hero.ChangeSkillRealId(C, A, out _);
        battle.TapSlot();
        battle.Hero.ResetSkillToActiveId(B, out _);
        battle.Hero.ResetSkillToActiveId(A, out _);
        battle.Arena.RunSteps(60);
        Assert.Equal((A + 1, C + 1), (battle.GetSlot(1).GetFirstSkillId(), battle.GetSlot(2).GetFirstSkillId()));
    }

    [Fact]
    public void InvalidSkillReplacementLogsWarning()
    {
        var battle = new SkillSlotTestBattle().AddSkill(A).AddSkill(B).Start([A]);
        var warnings = new List<string>();
        void RecordWarning(LogLine line) => warnings.Add(line.Text);
        Log.Received += RecordWarning;
        battle.Hero.ResetSkillToActiveId(A, out _);
        battle.Hero.ChangeSkillRealId(A + 1, B, out _);
        battle.Hero.ChangeSkillRealId(A, B, out _);
        battle.Hero.ResetSkillToActiveId(A, out _);
        battle.Hero.ResetSkillToActiveId(B, out _);
        Log.Received -= RecordWarning;
        Assert.Equal([$"Skill change ignored: {A + 1} is a single level of skill {A}. Use the id {A} instead",
            $"Skill {A} is still replaced by {B}: ResetSkillToActiveId needs the id of the replacement"], warnings);
    }

    [Fact]
    public void ButtonShowsReplacementAndRestoredSkill()
    {
        var battle = new SkillSlotTestBattle().AddSkill(A).AddSkill(B).Start([A]);
        var shown = new List<int>();
        LogicEventDispatcher.Instance.AddViewListener(LOGICEVENT_TYPE.Skill_UpdatePhase,
            (_, args) => shown.Add(battle.GetSlot().GetSkillByPhase(args[1].Int)!.RealSkillId));

        battle.Hero.ChangeSkillRealId(A, B, out _);
        battle.Hero.ResetSkillToActiveId(B, out _);

        Assert.Equal([B + 1, A + 1], shown);
    }

    [Theory]
    [InlineData(1, 3, true, 1)]
    [InlineData(0, 3, true, 3)]
    [InlineData(0, -1, true, 2)]
    [InlineData(1, 3, false, 2)]
    public void SkillLevelDependsOnGameMode(int cap, int fixedLevel, bool isMatchingLevelType, int expected)
    {
        var battle = new SkillSlotTestBattle().AddSkill(A).Start([A]);
        var jobSkill = DataManager.GetContainer<JobSkillsConfig>().getData(1, A)!;
        (jobSkill.skillMaxLv2, jobSkill.skillDefaultLv1) = (cap, fixedLevel);
        int type = (int)BattleMain.Instance.GetLevelType() + (isMatchingLevelType ? 0 : 1);
        var global = DataManager.GetContainer<BattleGlobalsConfig>().Global;
        (global.commDiscount2s, global.commDiscount4s) = ([new() { type = type, index = 1 }], [type]);
        battle.Hero.AddSkillLevel(A, 1, out _);

        battle.Hero.ApplyLevelSkill();

        Assert.Equal(A + expected, battle.GetSlot().GetFirstSkillId());
    }

    [Fact]
    public void RepeatedCastsDoNotAllocate()
    {
        var battle = new SkillSlotTestBattle().AddSkill(A, ComboWindowFields + """ "aiWeight": 1 """).AddTimeline("Next").AddSkill(B, """ "cdTime": 300 """, """
            { "type": "Combo", "startFrame": 2, "endFrame": 9, "comboAction": "Next", "triggerCondition": "AttackBoxNoTarget" },
            { "type": "Combo", "startFrame": 2, "endFrame": 9, "comboAction": "Next" }, { "type": "FrameBreak", "BreakFrames": { "0": 16 } },
            { "type": "Animation", "res": "attack1", "clipPath": "humanoid" }, { "type": "Effect" }, { "type": "Warn" }, { "type": "ScreenShake" }
            """).Start([A, B]);
        PressSlotRepeatedly();

        int followUps = 0;
        Assert.Equal(0, AllocationCounter.CountAllocatedBytes(() => followUps = PressSlotRepeatedly()));
        Assert.True(followUps > 0);

        int PressSlotRepeatedly()
        {
            int steps = 0;
            for (int i = 0; i < 150; i++)
            {
                battle.Hero.OnFreeSkillCommand(1, default, i % 2 == 0 ? FREE_SKILL_ACTION.Press : FREE_SKILL_ACTION.Up, 0);
                battle.Hero.ChangeSkillPlaySpeed(A, 100, i % 2 == 0);
                battle.Hero.ReduceCD(0, 10, true, true, 0);
                battle.Hero.GetCanFreeComboSkillSlotId(true);
                battle.Arena.Scene.UpdateLogic(Arena.StepMs);
                steps += battle.CurrentTimelineName == "Next" ? 1 : 0;
            }
            return steps;
        }
    }

    [Fact]
    public void SlotRejectsSkillsBeyondItsCapacity()
    {
        var battle = new SkillSlotTestBattle().AddSkill(A, """ "useGridNum": 2 """).AddSkill(B, """ "useGridNum": 1 """).Start();
        var record = new ComboSkillData(3, A + 1);

        Assert.True(record.AddSkill(new SkillData(B + 1)));
        Assert.False(record.AddSkill(new SkillData(A + 2)));
        Assert.Equal(["Slot: 3 can't add skill, left grid is 1, add skill grid is 2"], battle.Arena.Errors);
    }

    private static void RunLeft(SkillSlotTestBattle battle)
    {
        battle.Arena.SendCommand(0, new MoveFrame { Degree = -90_000, IsRun = true });
        battle.Arena.RunSteps(2);
    }
}
