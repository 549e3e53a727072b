using static Frameward.Game.Tests.Battle.Slots.SlotTestBattle;

namespace Frameward.Game.Tests.Battle.Slots;

public sealed class SlotTests
{
    private const string ComboWindowFields = """ "comboPreDetectTime": 99, "comboAftDetectTime": 221, """;
    private const string AimedSkillFields = """ "isJoystick": true, "skillFreeBtnState": 1 """;
    private const string CursorElement =
        """{ "type": "Joystick", "joystickType": "Cursor", "moveSpeed": 10, "moveRang": 2, "initDistance": 3, "isMovingDontTurn": true }""";

    [Fact]
    public void SkillIsCastWhenFrameCommandExecutes()
    {
        var room = new SlotTestBattle().AddSkill(A).Start([A]);

        InputManager.Instance.Active = false;
        BattleManager.Instance.FreeSkill(SKILL_SLOT.Slot1, InputStatus.Down, 0);
        InputManager.Instance.Active = true;
        BattleManager.Instance.FreeSkill(SKILL_SLOT.Slot1, InputStatus.LongPress, 0);
        room.Arena.RunSteps(3);
        BattleManager.Instance.FreeSkill(SKILL_SLOT.Slot1, InputStatus.Down, 45);
        Assert.Equal("", room.PlayingTimeline);

        room.Arena.RunSteps(2);
        Assert.Equal(($"{A}", 45), (room.PlayingTimeline, room.Hero.SkillController.CurFreeAngle));
    }

    [Fact]
    public void ChainSkipsEmptyEntriesAndUsesLongestCooldown()
    {
        var room = new SlotTestBattle().AddSkill(A, ComboWindowFields + """ "cdTime": 3200 """).AddSkill(B, """ "cdTime": 1000 """).Start([A, 0, B]);
        var heard = RecordEvents(LOGICEVENT_TYPE.Skill_CDEnter, LOGICEVENT_TYPE.Skill_CDUpdate, LOGICEVENT_TYPE.Skill_CDFinish);

        room.TapSlot();
        room.TapSlot();
        Assert.Equal(0, room.GetSlot().FreePhase);
        room.StepToFrame(17);
        room.TapSlot();
        Assert.Equal(($"{B}", A + 1), (room.PlayingTimeline, room.GetSlot().CurCdSkill));

        room.Hero.ReduceCD(B, 0, true, true, 500);
        room.Hero.ReduceCD(A, 0, true, true, 1600);
        room.Arena.RunSteps(49);
        Assert.True(room.GetSlot().m_IsCoolDown);
        room.Arena.RunSteps();
        Assert.Equal(["Skill_CDEnter 1 3200", "Skill_CDUpdate 1 3200 1600", "Skill_CDFinish 1"], heard);
        Assert.Empty(room.Arena.Errors);
    }

    [Fact]
    public void ExpiredComboWindowUsesCooldownOfCastPhases()
    {
        var room = new SlotTestBattle().AddSkill(A, ComboWindowFields + """ "cdTime": 1000 """).AddSkill(B, """ "cdTime": 9000 """).Start([A, B]);
        room.TapSlot();
        room.StepToFrame(17);

        room.Arena.RunSteps(8);
        Assert.True(room.GetSlot().m_ComboChecking);
        room.Arena.RunSteps();

        Assert.Equal((true, -1, 1000 - 32), (room.GetSlot().m_IsCoolDown, room.GetSlot().FreePhase, room.GetSlot().GetCdLeftTime()));
    }

    [Theory]
    [InlineData("true", true)]
    [InlineData("false", false)]
    public void BrokenSingStartsCooldownOnlyWhenConfigured(string startsCooldown, bool isCoolingDown)
    {
        var room = new SlotTestBattle().AddSkill(A, $""" "singTime": 900, "singSkillAction": "Sing", "cdTime": 5000, "isBreakSingCd": {startsCooldown} """)
            .AddTimeline("Sing").Start([A]);
        room.TapSlot();
        room.Arena.RunSteps(3);

        room.Hero.SkillController.ForceBreak();

        Assert.Equal((isCoolingDown, -1), (room.GetSlot().m_IsCoolDown, room.GetSlot().FreePhase));
    }

    [Theory]
    [InlineData("moves", true)]
    [InlineData("breaks", true)]
    [InlineData("casts", true)]
    [InlineData("dies", false)]
    public void ChainCoolsDownHoweverLastCastEnds(string interruption, bool isCoolingDown)
    {
        // The end frame is after the end of the timeline, so the combo element never ends the chain.
        const string Window = """{ "type": "Combo", "comboAction": "930000", "startFrame": 2, "endFrame": 99 }""";
        var room = new SlotTestBattle().AddSkill(A, """ "comboPreDetectTime": 900 """).AddSkill(B, """ "cdTime": 4000 """, Window)
            .AddSkill(C, $""" "interruptSkills": [{B}] """).Start([A, B], [C]);
        room.TapSlot();
        room.Arena.RunSteps(3);
        room.TapSlot();
        Assert.Equal(($"{B}", 1), (room.PlayingTimeline, room.GetSlot().FreePhase));
        room.Arena.RunSteps(3);

        switch (interruption)
        {
            case "moves":
                room.Hero.BreakSkillAndResumeMovement();
                break;
            case "breaks":
                room.Hero.SkillController.Break(false);
                break;
            case "casts":
                room.TapSlot(2);
                break;
            default:
                room.Hero.ForceKill();
                break;
        }
        Assert.Equal((isCoolingDown, -1), (room.GetSlot().m_IsCoolDown, room.GetSlot().FreePhase));
    }

    [Theory]
    [InlineData(""" "singTime": 300 """)]
    [InlineData(""" "singTime": 300, "breakSingConditions": [6] """)] // can be interrupted by other skills
    [InlineData("")]
    public void RepeatedPressesCastChainInOrder(string first)
    {
        const string TimingFields = """ "comboPreDetectTime": 300, "comboAftDetectTime": 300, "cdTime": 4000 """;
        var room = new SlotTestBattle().AddSkill(A, $"{TimingFields}, {first}").AddSkill(B, $""" "interruptSkills": [{A}], {TimingFields} """).Start([A, B]);
        var casts = new List<int>();
        room.Hero.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnLuaFreeSkill, (_, args) => casts.Add(args[0].Int - 1));
        for (int i = 0; i < 30 && !room.GetSlot().m_IsCoolDown; i++)
        {
            room.TapSlot();
            room.Arena.RunSteps(2);
        }
        Assert.Equal([A, B], casts);
    }

    [Fact]
    public void CastBrokenByOwnSlotSendsBreakEvent()
    {
        var room = new SlotTestBattle().AddSkill(A, $""" {ComboWindowFields} "interruptSkills": [{B}] """).AddSkill(B).Start([A, B]);
        var broken = new List<int>();
        room.Hero.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnLuaSkillBreak, (_, args) => broken.Add(args[0].Int));
        foreach (int steps in (int[])[22, 5, 0])
        {
            room.TapSlot();
            room.Arena.RunSteps(steps);
        }
        Assert.Equal($"{A}", room.PlayingTimeline);
        Assert.Equal([B + 1], broken);
    }

    [Fact]
    public void CastStartedByFinishListenerReplacesPress()
    {
        var room = new SlotTestBattle().AddTimeline("Sing").AddSkill(A)
            .AddSkill(B, $""" "singTime": 300, "singSkillAction": "Sing", "interruptSkills": [{A}] """).Start([A], [B]);
        room.Hero.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnLuaSkillFreeFinish, (_, args) =>
        {
            if (args[2].Int == A + 1)
                room.Hero.FreeSkillBySlotId(2, 0, null);
        });
        room.TapSlot();
        room.Arena.RunSteps(3);
        room.TapSlot(2);
        Assert.Equal((ACTION_STATE.SingSkill, "Sing"), (room.Hero.GetCurActionStateId(), room.PlayingTimeline));
        room.Arena.RunSteps(60);
        Assert.Equal(("", true), (room.PlayingTimeline, room.Hero.StateController.CanChangeDirection()));
    }

    [Fact]
    public void SingStartedByListenerDuringPressEnds()
    {
        const string singFields = """ "singTime": 300, "singSkillAction": "Sing", "breakSingConditions": [6] """;
        var room = new SlotTestBattle().AddTimeline("Sing").AddSkill(A, singFields).AddSkill(B, singFields).AddSkill(C).Start([A], [B, C]);
        bool hasAnswered = false;
        List<int> cast = [];
        room.Hero.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnLuaFreeSkill, (_, args) => cast.Add(args[0].Int));
        room.Hero.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnLuaSkillSingEnd, (_, _) =>
        {
            if (hasAnswered)
                return;
            hasAnswered = true;
            room.Hero.FreeSkillBySlotId(2, 0, null);
        });
        room.TapSlot();
        room.Arena.RunSteps(3);
        room.TapSlot(2);
        room.Arena.RunSteps(60);
        Assert.Equal([A + 1, B + 1], cast);
        Assert.Equal(("", true), (room.PlayingTimeline, room.Hero.StateController.CanChangeDirection()));
    }

    [Fact]
    public void SlotStaysUsableAfterQteSourceIsInterruptedAtStart()
    {
        var room = new SlotTestBattle().AddSkill(A, $""" "qteSkillId": {B} """).AddSkill(B, """ "isQteSkill": true """)
            .AddSkill(C, $""" "interruptSkills": [{A}] """).Start([A], [C]);
        bool isFirst = true;
        room.Hero.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnLuaFreeSkill, (_, _) =>
        {
            if (isFirst)
            {
                isFirst = false;
                room.TapSlot(2);
            }
        });
        room.TapSlot();
        Assert.Equal($"{C}", room.PlayingTimeline);
        room.Arena.RunSteps(60);
        room.TapSlot();
        Assert.Equal($"{A}", room.PlayingTimeline);
    }

    [Fact]
    public void SlotStaysUsableAfterSkillGainsQteDuringSing()
    {
        var room = new SlotTestBattle().AddTimeline("Sing").AddSkill(A, """ "singTime": 300, "singSkillAction": "Sing" """)
            .AddSkill(B, """ "isQteSkill": true """)
            .AddSkill(C, $""" "qteSkillId": {B} """).Start([A]);
        room.TapSlot();
        room.Hero.ChangeSkillActiveId(A, C, out _);
        room.Arena.RunSteps(60);
        Assert.Equal("", room.PlayingTimeline);
        room.TapSlot();
        Assert.Equal($"{C}", room.PlayingTimeline);
    }

    [Fact]
    public void QteEndsWhenItsScriptIsClosed()
    {
        var room = new SlotTestBattle().AddSkill(A, $""" "qteSkillId": {B} """).AddSkill(B, """ "isQteSkill": true, "qtePandoraId": 1 """).Start([A]);
        room.TapSlot();
        room.Arena.RunSteps(3);
        Assert.True(room.GetSlot().GetAllSkills()[0].IsInQtePhase);
        room.Hero.ChangeSkillRealLevel(A, 1, out _);
        room.GetSlot().ApplySkillRealLevelChange();

        room.Arena.RunSteps(60);
        room.TapSlot();
        Assert.Equal($"{A}", room.PlayingTimeline);
        Assert.Equal(A + 2, room.GetSlot().GetAllSkills()[0].RealSkillId);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void OfferedQteCanBeCastDuringCooldown(bool isCoolingDown)
    {
        var room = new SlotTestBattle().AddSkill(A, $""" "qteSkillId": {B}, "isImpactCd": true, "cdTime": 4000 """)
            .AddSkill(B, """ "isQteSkill": true, "qtePandoraId": 1 """).Start([A]);
        var followUp = room.Hero.GetSkillWithId(B, true, false)!;
        room.TapSlot();
        if (isCoolingDown)
            followUp.QteExit();
        room.Arena.RunSteps(20);
        followUp.ShowQteSkill(true);
        followUp.SetQteEnableFree(true);
        room.Arena.RunSteps(20);
        Assert.Equal(isCoolingDown, room.GetSlot().m_IsCoolDown);

        room.TapSlot();
        Assert.Equal($"{B}", room.PlayingTimeline);
        room.Arena.RunSteps(40);
        Assert.Equal((true, -1), (room.GetSlot().m_IsCoolDown, room.GetSlot().FreePhase));
    }

    [Fact]
    public void SlotCooldownStartsAfterQteExit()
    {
        var room = new SlotTestBattle().AddSkill(A, $""" "qteSkillId": {B}, "isImpactCd": true, "cdTime": 4000 """).AddSkill(B, """ "isQteSkill": true """)
            .Start([A]);
        var qte = room.Hero.GetSkillWithId(B, true, false)!;
        room.TapSlot();
        room.Arena.RunSteps(30);
        Assert.Equal((qte, false), (room.GetSlot().GetSkillByPhase(0), room.GetSlot().m_IsCoolDown));

        qte.SetQteEnableFree(true);
        room.TapSlot();
        Assert.Equal(($"{B}", false), (room.PlayingTimeline, room.GetSlot().m_IsCoolDown));

        qte.QteExit();
        Assert.Equal(4000, room.GetSlot().m_RealCdTime);
    }

    [Fact]
    public void BreakingQteAfterExitKeepsSlotCooldown()
    {
        var room = new SlotTestBattle().AddSkill(A, $""" "qteSkillId": {B}, "isImpactCd": true, "cdTime": 4000 """).AddSkill(B, """ "isQteSkill": true """)
            .Start([A]);
        var qte = room.Hero.GetSkillWithId(B, true, false)!;
        room.TapSlot();
        room.Arena.RunSteps(30);
        qte.SetQteEnableFree(true);
        room.TapSlot();
        room.Arena.RunSteps(5);
        var heard = RecordEvents(LOGICEVENT_TYPE.Skill_CDEnter, LOGICEVENT_TYPE.Skill_CDUpdate, LOGICEVENT_TYPE.Skill_CDFinish);
        qte.QteExit();
        room.Hero.SkillController.ForceBreak();
        Assert.Equal(["Skill_CDEnter 1 4000"], heard);
    }

    [Fact]
    public void QteExitEndsAllSlotsWaitingForIt()
    {
        var room = new SlotTestBattle().AddSkill(A, $""" "qteSkillId": {B}, "isImpactCd": true, "cdTime": 4000 """).AddSkill(B, """ "isQteSkill": true """)
            .Start([A], [A]);
        foreach (int slot in (int[])[1, 2])
        {
            room.TapSlot(slot);
            room.Arena.RunSteps(30);
        }
        PandoraSystem.QteExit(room.Hero.EntityIndex, B + 1);
        Assert.Equal((true, true), (room.GetSlot(1).m_IsCoolDown, room.GetSlot(2).m_IsCoolDown));
    }

    [Fact]
    public void QteExitEndsWaitingSkillOfSharedQte()
    {
        var room = new SlotTestBattle().AddSkill(A, $""" {ComboWindowFields} "qteSkillId": {B} """).AddSkill(B, """ "isQteSkill": true """)
            .AddSkill(C, $""" "qteSkillId": {B}, "isImpactCd": true, "cdTime": 4000 """).Start([A, C]);
        room.TapSlot();
        room.Arena.RunSteps(22);
        room.TapSlot();
        Assert.Equal($"{C}", room.PlayingTimeline);
        room.Arena.RunSteps(30);
        PandoraSystem.QteExit(room.Hero.EntityIndex, B + 1);
        Assert.True(room.GetSlot().m_IsCoolDown);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(40)]
    public void ComboWindowOpensAndExpiresAfterMidChainQte(int stepsToExit)
    {
        var room = new SlotTestBattle().AddSkill(A, $""" {ComboWindowFields} "qteSkillId": {C} """).AddSkill(B)
            .AddSkill(C, $""" {ComboWindowFields} "isQteSkill": true """).Start([A, B]);
        var followUp = room.Hero.GetSkillWithId(C, true, false)!;
        room.TapSlot();
        followUp.SetQteEnableFree(true);
        room.StepToFrame(18);
        room.TapSlot();
        Assert.Equal($"{C}", room.PlayingTimeline);
        room.Arena.RunSteps(stepsToExit);
        followUp.QteExit();

        Assert.True(room.Arena.RunStepsUntil(() => room.GetSlot().m_ComboChecking, 30));
        room.Arena.RunSteps(20);
        room.TapSlot();
        Assert.Equal($"{A}", room.PlayingTimeline);
    }

    [Fact]
    public void LateQteDoesNotAffectUnusedSlot()
    {
        var room = new SlotTestBattle().AddSkill(A, $""" "qteSkillId": {B}, "isImpactCd": true, "cdTime": 4000 """).AddSkill(B, """ "isQteSkill": true """)
            .Start([A], [A]);
        room.TapSlot(2);
        room.Arena.RunSteps(30);
        PandoraSystem.QteExit(room.Hero.EntityIndex, B + 1);
        PandoraSystem.SetQteVisible(room.Hero.EntityIndex, B + 1, true);
        Assert.False(room.GetSlot(1).GetAllSkills()[0].IsInQtePhase);
    }

    [Fact]
    public void ForcedCooldownsResetOnDeathUnlessConfigured()
    {
        var room = new SlotTestBattle().AddSkill(A, """ "cdTime": 1000 """).AddSkill(B, """ "cdTime": 7000 """)
            .AddSkill(C, """ "cdTime": 5000, "notRefreshCD": true """)
            .Start([A, B], [C]);

        room.Hero.ForceEnterSkillCD(C + 1);
        Assert.Equal((0, 5000), (room.GetSlot(1).m_RealCdTime, room.GetSlot(2).m_RealCdTime));
        room.Hero.ForceEnterSkillCD(0);
        Assert.Equal((7000, 5000), (room.GetSlot(1).m_RealCdTime, room.GetSlot(2).m_RealCdTime));

        room.Hero.Dead(false);
        room.Arena.RunSteps(10);
        Assert.Equal((false, 5000 - 320), (room.GetSlot(1).m_IsCoolDown, room.GetSlot(2).GetCdLeftTime()));
    }

    [Fact]
    public void CursorStaysInRangeAndKeepsCastPosition()
    {
        var room = new SlotTestBattle().AddSkill(A, AimedSkillFields, CursorElement).Start([A]);

        room.PressSlot();
        room.DragSlot(90, new JoyVec(0, 1));
        room.Arena.RunSteps();
        Assert.Equal(("", new FVector3(80_000, 0, 3200)), (room.PlayingTimeline, room.GetSlot().CursorPosition));
        Assert.False(room.Hero.StateController.CanChangeDirection());

        room.Arena.RunSteps(20);
        room.ReleaseSlot();
        Assert.Equal(($"{A}", new FVector3(80_000, 0, 20_000)), (room.PlayingTimeline, room.Hero.GetCursorSkillFreePos()));
        room.TapSlot(); // moves the cursor for the next cast
        Assert.Equal(new FVector3(80_000, 0, 20_000), room.Hero.GetCursorSkillFreePos());
        room.Arena.RunSteps(30);
        Assert.Equal((FVector3.up, JoyVec.zero), (room.Hero.GetCursorSkillFreePos(), room.Hero.SkillJoyMoveDir));
        Assert.True(room.Hero.StateController.CanChangeDirection());
        Assert.Empty(room.Arena.Errors);
    }

    [Fact]
    public void AimingAndCastingEachPreventTurning()
    {
        var room = new SlotTestBattle().AddSkill(A, AimedSkillFields, CursorElement).AddSkill(B).Start([A], [B]);

        room.PressSlot();
        room.TapSlot(2);
        room.ReleaseSlot();
        Assert.Equal(($"{B}", false), (room.PlayingTimeline, room.Hero.StateController.CanChangeDirection()));

        room.PressSlot();
        Assert.True(room.Arena.RunStepsUntil(() => room.PlayingTimeline == ""));
        Assert.False(room.Hero.StateController.CanChangeDirection());
        room.ReleaseSlot();
        Assert.True(room.Arena.RunStepsUntil(() => room.PlayingTimeline == ""));
        Assert.True(room.Hero.StateController.CanChangeDirection());
    }

    [Fact]
    public void HeroCanTurnAfterAimingWhileButtonIsHeld()
    {
        var room = new SlotTestBattle().AddSkill(A, """ "isJoystick": true, "singTime": 300, "singSkillAction": "Sing" """).AddTimeline("Sing", CursorElement)
            .Start([A]);

        room.TapSlot();
        room.PressSlot();
        Assert.True(room.GetSlot().IsMovingJoyCursorSkill);
        Assert.True(room.Arena.RunStepsUntil(() => room.PlayingTimeline == $"{A}") && room.Arena.RunStepsUntil(() => room.PlayingTimeline == ""));
        RunLeft(room);
        Assert.Equal((ACTION_STATE.Run, -1), (room.Hero.GetCurActionStateId(), room.Hero.GetFaceDirection()));
    }

    [Fact]
    public void RunningHeroTurnsAfterAimingWithoutCast()
    {
        var room = new SlotTestBattle().AddSkill(A, AimedSkillFields, CursorElement).Start([A]);
        room.GetSlot().StartCoolDown(9000);

        room.PressSlot();
        RunLeft(room);
        Assert.Equal((ACTION_STATE.Run, 1), (room.Hero.GetCurActionStateId(), room.Hero.GetFaceDirection()));
        room.ReleaseSlot();
        room.Arena.RunSteps();
        Assert.Equal((ACTION_STATE.Run, -1), (room.Hero.GetCurActionStateId(), room.Hero.GetFaceDirection()));
    }

    [Fact]
    public void PetrifiedHeroCanTurnAfterReleasingAimedAttack()
    {
        const int Stone = 1012; // of the sample content
        var room = new SlotTestBattle().AddSkill(A, AimedSkillFields, CursorElement).Start();
        room.Hero.PlayerData!.ComboSkills = [new ComboSkillData((int)SKILL_SLOT.Normal) { Skills = [new SkillData(A + 1)] }];
        room.Hero.ResetSkills(true);

        room.PressSlot(0);
        Assert.False(room.Hero.StateController.CanChangeDirection());
        BuffControl.TryAddBuff(Stone, 0, 0, room.Hero, room.Hero, false, null);
        room.ReleaseSlot(0);
        Assert.Equal("", room.PlayingTimeline);
        Assert.True(room.Arena.RunStepsUntil(() => room.Hero.BuffController.BuffCount == 0));
        Assert.True(room.Hero.StateController.CanChangeDirection());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void CursorIsResetAfterDeathWhileAiming(bool isButtonStillHeld)
    {
        var room = new SlotTestBattle().AddSkill(A, AimedSkillFields, CursorElement).Start([A]);
        room.PressSlot();
        room.DragSlot(90, new JoyVec(0, 1));
        room.Arena.RunSteps(20);

        room.Hero.ForceKill();
        room.Arena.RunSteps();
        room.Hero.Rebirth();
        if (isButtonStillHeld)
            room.ReleaseSlot();
        else
            room.Hero.FreeSkillBySlotId(1, 0, null);
        Assert.Equal(room.GetSlot().GetInitPos(), room.Hero.GetCursorSkillFreePos());
    }

    [Fact]
    public void HeroCanTurnAfterReleasingAimDuringRoomTransition()
    {
        var room = new SlotTestBattle().AddSkill(A, AimedSkillFields, CursorElement).Start([A]);
        room.PressSlot();
        BattleMain.Instance.Battle!.SetBattleFlow(BATTLE_FLOW_TYPE.Transition);
        InputManager.Instance.Active = false;
        BattleManager.Instance.FreeSkill(SKILL_SLOT.Slot1, InputStatus.Up, 0);
        room.Arena.RunSteps(3);
        BattleMain.Instance.Battle.SetBattleFlow(BATTLE_FLOW_TYPE.Battle);
        room.Arena.RunSteps();
        Assert.Equal(("", true), (room.PlayingTimeline, room.Hero.StateController.CanChangeDirection()));
    }

    [Theory]
    [InlineData(0, true)]
    [InlineData(1, false)]
    public void QteOfAimedSkillIsCastOnConfiguredButtonEvent(int onRelease, bool isCastByPress)
    {
        var room = new SlotTestBattle().AddSkill(A, $""" {AimedSkillFields}, "qteSkillId": {B} """, CursorElement)
            .AddSkill(B, $""" "isQteSkill": true, "skillFreeBtnState": {onRelease} """).Start([A]);
        room.TapSlot();
        room.Arena.RunSteps(30);
        room.Hero.GetSkillWithId(B, true, false)!.SetQteEnableFree(true);

        room.PressSlot();
        Assert.Equal(isCastByPress ? $"{B}" : "", room.PlayingTimeline);
        room.ReleaseSlot();
        Assert.Equal($"{B}", room.PlayingTimeline);
    }

    [Fact]
    public void PressContinuesComboOfAimedSkill()
    {
        var room = new SlotTestBattle().AddTimeline("Next").AddSkill(A, AimedSkillFields,
            $$"""{{CursorElement}}, { "type": "Combo", "startFrame": 2, "endFrame": 9, "comboAction": "Next" }""").Start([A]);
        room.TapSlot();
        room.Arena.RunSteps(4);
        room.PressSlot();
        Assert.Equal("Next", room.PlayingTimeline);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AimedSkillCastWithoutButtonUsesInitialPosition(bool isCastByScript)
    {
        var room = new SlotTestBattle().AddSkill(A, AimedSkillFields, CursorElement).Start([A]);
        if (isCastByScript)
            PandoraSystem.HeroFreeSkillByInitialId(room.Hero.EntityIndex, A);
        else
            room.Hero.FreeSkillBySlotId(1, 0, null);
        Assert.Equal(($"{A}", new FVector3(80_000, 0, 0)), (room.PlayingTimeline, room.Hero.GetCursorSkillFreePos()));
        room.Arena.RunSteps(30);
        Assert.True(room.Hero.StateController.CanChangeDirection());
    }

    [Fact]
    public void AiSelectsReadySlotsByWeight()
    {
        var room = new SlotTestBattle().AddSkill(A).AddSkill(B, """ "aiWeight": 10, "cdTime": 900 """).AddSkill(C, """ "aiWeight": 30, "cdTime": 900 """)
            .Start([A], [B], [C]);

        var drawn = Enumerable.Range(0, 200).Select(_ => room.Hero.GetCanFreeComboSkillSlotId(true)).CountBy(slot => slot).ToDictionary();
        Assert.Equal([2, 3], drawn.Keys.Order());
        Assert.InRange(drawn[3], 125, 175);

        room.Hero.ForceEnterSkillCD(0);
        Assert.Equal(0, room.Hero.GetCanFreeComboSkillSlotId(false));
    }

    [Fact]
    public void PairedSkillIsCastAutomatically()
    {
        var room = new SlotTestBattle().AddSkill(A, ComboWindowFields).AddSkill(B).AddSkill(C).Start([A], [B], [C]);
        room.Hero.SetAutoContinueSkillPair(A, C);
        room.Hero.SetAutoContinueFreeSkill(true);

        room.TapSlot();
        room.StepToFrame(16);
        room.Arena.RunSteps(2);

        Assert.Equal($"{C}", room.PlayingTimeline);
    }

    [Fact]
    public void SkillChangeAppliesToFirstMatchingSlotOrBag()
    {
        var room = new SlotTestBattle().AddSkill(A).AddSkill(B).AddSkill(C).Start([A], [A]);
        room.Hero.m_SkillBag!.Create([new(A, Page(A + 1)), new(C, Page(C + 1))]);

        room.Hero.AddSkillLevel(A, 5, out bool inSlot);
        room.Hero.ChangeSkillActiveId(A, B, out _);
        room.Hero.AddSkillLevel(C, 1, out bool inBag);

        Assert.Equal((true, B + 3, A + 1), (inSlot, room.GetSlot(1).GetFirstSkillId(), room.GetSlot(2).GetFirstSkillId()));
        Assert.Equal((false, 1, 2), (inBag, room.Hero.GetBagRealLevelWithSourceId(A), room.Hero.GetBagRealLevelWithSourceId(C)));

        static BattleSkillData Page(int id) => new(DataManager.GetContainer<SkillsConfig>().GetData(id)!);
    }

    [Fact]
    public void SkillReplacementWaitsForCastAndLevelsAreClamped()
    {
        var room = new SlotTestBattle().AddSkill(A, """ "cdTime": 2000 """).AddSkill(B).Start([A]);
        var skill = room.GetSlot().GetAllSkills()[0];
        room.TapSlot();
        room.Arena.RunSteps();

        room.Hero.ChangeSkillRealId(A, B, out _);
        Assert.Equal(A + 1, skill.RealSkillId);
        room.Arena.RunSteps(70);
        Assert.Equal((A + 1, B + 1), (skill.ActiveSkillId, skill.RealSkillId));

        foreach (var (change, level) in ((int, int)[])[(1, 2), (-7, 1), (9, 3)])
        {
            room.Hero.ChangeSkillRealLevel(A, change, out _);
            room.GetSlot().ApplySkillRealLevelChange();
            Assert.Equal((B + level, 0), (skill.RealSkillId, skill.m_SkillBaseData.extraRealSkillLevelAdd));
        }
    }

    [Fact]
    public void TemporarySkillIsAppliedAfterCurrentCastAndCanBeReverted()
    {
        var room = new SlotTestBattle().AddSkill(A, ComboWindowFields).AddSkill(B).AddSkill(C).Start([A, A], [B], [C]);
        void ReplaceSkill() => room.Hero.ChangeSkillRealId(C, B, out _);
        void RevertSkill() => room.Hero.ResetSkillToActiveId(B, out _);

        room.TapSlot();
        ReplaceSkill();
        RevertSkill();
        ReplaceSkill();
        Assert.Equal(C + 1, room.GetSlot(3).GetFirstSkillId());
        room.Arena.RunSteps(22);
        room.TapSlot(); // the next cast follows without a pause
        room.Arena.RunSteps();
        Assert.Equal(($"{A}", B + 1), (room.PlayingTimeline, room.GetSlot(3).GetFirstSkillId()));

        room.Arena.RunSteps(40);
        RevertSkill();
        room.TapSlot();
        ReplaceSkill();
        RevertSkill();
        room.Arena.RunSteps(60);
        Assert.Equal((B + 1, C + 1), (room.GetSlot(2).GetFirstSkillId(), room.GetSlot(3).GetFirstSkillId()));
    }

    [Fact]
    public void PendingSkillRevertIsNotTreatedAsReplacement()
    {
        var room = new SlotTestBattle().AddSkill(A).AddSkill(B).AddSkill(C).Start([A], [C]);
        room.Hero.ChangeSkillRealId(A, B, out _);
        room.Hero.ChangeSkillRealId(C, A, out _);
        room.TapSlot();
        room.Hero.ResetSkillToActiveId(B, out _);
        room.Hero.ResetSkillToActiveId(A, out _);
        room.Arena.RunSteps(60);
        Assert.Equal((A + 1, C + 1), (room.GetSlot(1).GetFirstSkillId(), room.GetSlot(2).GetFirstSkillId()));
    }

    [Fact]
    public void InvalidSkillReplacementLogsWarning()
    {
        var room = new SlotTestBattle().AddSkill(A).AddSkill(B).Start([A]);
        var warnings = new List<string>();
        void RecordWarning(LogLine line) => warnings.Add(line.Text);
        Log.Received += RecordWarning;
        room.Hero.ResetSkillToActiveId(A, out _);
        room.Hero.ChangeSkillRealId(A + 1, B, out _);
        room.Hero.ChangeSkillRealId(A, B, out _);
        room.Hero.ResetSkillToActiveId(A, out _);
        room.Hero.ResetSkillToActiveId(B, out _);
        Log.Received -= RecordWarning;
        Assert.Equal([$"Skill change ignored: {A + 1} is a single level of skill {A}. Use the id {A} instead",
            $"Skill {A} is still replaced by {B}: ResetSkillToActiveId needs the id of the replacement"], warnings);
    }

    [Fact]
    public void ButtonShowsReplacedAndRestoredSkill()
    {
        var room = new SlotTestBattle().AddSkill(A).AddSkill(B).Start([A]);
        var shown = new List<int>();
        LogicEventDispatcher.Instance.AddObserver(LOGICEVENT_TYPE.Skill_UpdatePhase,
            (_, args) => shown.Add(room.GetSlot().GetSkillByPhase(args[1].Int)!.RealSkillId));

        room.Hero.ChangeSkillRealId(A, B, out _);
        room.Hero.ResetSkillToActiveId(B, out _);

        Assert.Equal([B + 1, A + 1], shown);
    }

    [Theory]
    [InlineData(1, 3, true, 1)]
    [InlineData(0, 3, true, 3)]
    [InlineData(0, -1, true, 2)]
    [InlineData(1, 3, false, 2)]
    public void LevelTypeLimitsOrFixesSkillLevel(int cap, int fixedLevel, bool isMatchingLevelType, int expected)
    {
        var room = new SlotTestBattle().AddSkill(A).Start([A]);
        var jobSkill = DataManager.GetContainer<JobSkillsConfig>().getData(1, A)!;
        (jobSkill.skillMaxLv2, jobSkill.skillDefaultLv1) = (cap, fixedLevel);
        int type = (int)BattleMain.Instance.GetLevelType() + (isMatchingLevelType ? 0 : 1);
        var global = DataManager.GetContainer<BattleGlobalsConfig>().Global;
        (global.commDiscount2s, global.commDiscount4s) = ([new() { type = type, index = 1 }], [type]);
        room.Hero.AddSkillLevel(A, 1, out _);

        room.Hero.ApplyLevelSkill();

        Assert.Equal(A + expected, room.GetSlot().GetFirstSkillId());
    }

    [Fact]
    public void ChainsCombosAndSpeedChangesDoNotAllocate()
    {
        var room = new SlotTestBattle().AddSkill(A, ComboWindowFields + """ "aiWeight": 1 """).AddTimeline("Next").AddSkill(B, """ "cdTime": 300 """, """
            { "type": "Combo", "startFrame": 2, "endFrame": 9, "comboAction": "Next", "triggerCondition": "AttackBoxNoTarget" },
            { "type": "Combo", "startFrame": 2, "endFrame": 9, "comboAction": "Next" }, { "type": "FrameBreak", "BreakFrames": { "0": 16 } },
            { "type": "Animation", "res": "attack1", "clipPath": "humanoid" }, { "type": "Effect" }, { "type": "Warn" }, { "type": "ScreenShake" }
            """).Start([A, B]);
        PressSlotRepeatedly();

        int followUps = 0;
        Assert.Equal(0, AllocationCounter.CountBytes(() => followUps = PressSlotRepeatedly()));
        Assert.True(followUps > 0);

        int PressSlotRepeatedly()
        {
            int steps = 0;
            for (int i = 0; i < 150; i++)
            {
                room.Hero.OnFreeSkillCommand(1, default, i % 2 == 0 ? FREE_SKILL_ACTION.Press : FREE_SKILL_ACTION.Up, 0);
                room.Hero.ChangeSkillPlaySpeed(A, 100, i % 2 == 0);
                room.Hero.ReduceCD(0, 10, true, true, 0);
                room.Hero.GetCanFreeComboSkillSlotId(true);
                room.Arena.Scene.UpdateLogic(Arena.Step);
                steps += room.PlayingTimeline == "Next" ? 1 : 0;
            }
            return steps;
        }
    }

    [Fact]
    public void SlotAcceptsSkillsUpToFourGridCells()
    {
        var room = new SlotTestBattle().AddSkill(A, """ "useGridNum": 2 """).AddSkill(B, """ "useGridNum": 1 """).Start();
        var record = new ComboSkillData(3, A + 1);

        Assert.True(record.AddSkill(new SkillData(B + 1)));
        Assert.False(record.AddSkill(new SkillData(A + 2)));
        Assert.Equal(["Slot: 3 can't add skill, left grid is 1, add skill grid is 2"], room.Arena.Errors);
    }

    private static void RunLeft(SlotTestBattle room)
    {
        room.Arena.SendCommand(0, new MoveFrame { Degree = -90_000, IsRun = true });
        room.Arena.RunSteps(2);
    }
}
